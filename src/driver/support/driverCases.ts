import type { ApiClient } from '../../core/apiClient';
import { hasStatus, isRefusal } from '../../core/apiError';
import { createShared } from '../../core/bus';
import { keepEqual } from '../../core/keepEqual';
import { createCallForHelp } from '../../core/sending/callForHelp';
import { createNewest } from '../../core/useNewest';
import {
  casePath,
  casesPath,
  type DriverConversation,
  type DriverSupportCase,
  type DriverSupportMessage,
  readCases,
  readConversation,
  readMadeCase,
} from './driverCase';

/** What the cases are about; with a trip, only those of that trip. */
export type Subject = { topic: string; jobId?: string };

type State = {
  cases: readonly DriverSupportCase[];
  open: DriverConversation | null;
  draft: string;
  reading: boolean;
  sending: boolean;
  /** What failed last; the screen has the words for it. */
  failed: 'list' | 'open' | 'send' | null;
  /** The message that failed goes out again by itself. */
  goesOn: boolean;
};

/** Without a case to go to, it begins one. */
type Message = { to: string; text: string; call: ReturnType<typeof createCallForHelp> };

const tripTopics = ['DRIVER_TRIP', 'DRIVER_EARNINGS'];

/**
 * A driver's cases of one subject: the list, the open conversation, and what is being written. They outlive their page,
 * as does a message on its way; `onUnsent` hears of one that may not have arrived. On the page on which people call for
 * help, and for a while after, such a message goes out again by itself.
 */
export function createDriverCases(
  api: Pick<ApiClient, 'request'>,
  { topic, jobId }: Subject,
  onUnsent: () => void = () => undefined,
) {
  const { get, set, subscribe } = createShared<State>({
    cases: [],
    open: null,
    draft: '',
    reading: false,
    sending: false,
    failed: null,
    goesOn: false,
  });
  const change = (next: Partial<State>) => set({ ...get(), ...next });
  const newest = createNewest();
  const tripPath = jobId && `/v1/driver/experience/trips/${encodeURIComponent(jobId)}`;

  /** What still goes out has failed as before, whatever the driver does meanwhile. */
  const stillFailed = () => (get().failed === 'send' && goesOn() ? 'send' : null);

  /** Only what was asked for last counts, or a late answer would put one case in another's place. */
  async function read(failure: 'list' | 'open', load: () => Promise<Partial<State>>) {
    const still = newest.begin();
    change({ reading: true, failed: stillFailed() });
    const next = await load().catch(() => ({ failed: failure }));
    if (still()) change({ ...next, reading: false });
  }

  const loadList = async () => {
    const cases = readCases(await api.request(tripPath ? `${tripPath}/support-cases` : casesPath));
    return { cases: cases.filter((each) => each.topic === topic && (!jobId || each.job_id === jobId)) };
  };
  const list = () => read('list', loadList);

  const load = async (id: string) => ({ open: readConversation(await api.request(casePath(id))) });
  const show = (id: string) => read('open', () => load(id));

  /**
   * What has not arrived, the latest last. Each message has a call of its own, so that none stops another. The latest
   * stands in the field; once it has arrived, the one before comes back there.
   */
  let unsent: readonly Message[] = [];
  /** Whether the page on which people call for help is open. */
  let calling = false;
  const goesOn = () => unsent.at(-1)?.call.isMeant() ?? false;

  function createMessage(to: string, text: string): Message {
    const before = new Set(get().open?.messages.map(({ id }) => id));
    let tried = false;
    let refused = false;

    async function reply(request_id: string, options?: { timeout: number }) {
      // Not every service knows a reply by its id, but all of them show it.
      if (tried) {
        const { messages } = readConversation(await api.request(casePath(to), 'GET', undefined, options));
        const isIt = ({ id, author_role, body }: DriverSupportMessage) =>
          author_role === 'DRIVER' && body.trim() === text && !before.has(id);
        if (messages.some(isIt)) return;
      }
      tried = true;
      await api.request(`${casePath(to)}/messages`, 'POST', { request_id, body: text }, options);
    }

    async function begin(request_id: string, options?: { timeout: number }) {
      const path = tripPath && tripTopics.includes(topic) ? `${tripPath}/support` : casesPath;
      const answer = await api.request(path, 'POST', { request_id, topic, body: text }, options);
      return readMadeCase(answer).case.id;
    }

    const call: Message['call'] = createCallForHelp<string>({
      async send(id, timeout): Promise<string | null> {
        // Only where another try follows is it worth giving up a slow one.
        const options = call.isMeant() ? { timeout } : undefined;
        try {
          if (!to) return await begin(id, options);
          await reply(id, options);
          return to;
        } catch (error) {
          refused = isRefusal(error) || hasStatus(error, 401);
          return null;
        }
      },
      async arrived(id) {
        const isLatest = unsent.at(-1) === message;
        unsent = unsent.filter((each) => each !== message);
        const { open, draft, reading, failed } = get();
        const next = unsent.at(-1);
        if (isLatest)
          change({
            sending: false,
            failed: next ? 'send' : failed === 'send' ? null : failed,
            goesOn: goesOn(),
            // What was typed meanwhile is the next message.
            draft: draft.trim() === text ? (next?.text ?? '') : draft,
          });
        if (!reading && (open?.case.id ?? '') === to) await show(id);
      },
      failed(): boolean {
        const isMeant = !refused && call.isMeant();
        if (unsent.at(-1) === message) {
          change({ sending: false, failed: 'send', goesOn: isMeant });
          onUnsent();
        }
        return isMeant;
      },
    });
    if (calling) call.show();
    const message = { to, text, call };
    return message;
  }

  return {
    get,
    subscribe,
    list,
    show,

    /** For the page on which people call for help: it opens, it closes, or something wakes the app behind it. */
    help: {
      begin() {
        calling = true;
        for (const { call } of unsent) call.show();
        change({ goesOn: goesOn() });
      },
      end() {
        calling = false;
        for (const { call } of unsent) call.hide();
      },
      goOn(how?: { leaving: boolean }) {
        for (const { call } of unsent) call.goOn(how);
      },
    },
    /** Nobody is signed in any more who could be answered. */
    stop() {
      for (const { call } of unsent) call.stop();
    },

    /** A visit begins with the list. A message that may not have arrived is still there, where the driver wrote it. */
    enter(draft = '') {
      const { sending, failed } = get();
      if (sending || failed === 'send') return;
      unsent = unsent.filter(({ call }) => call.isMeant());
      change({ open: null, draft });
      void list();
    },

    /** Brings what support has answered, and what arrived late, to whoever waits on the page. */
    async renew() {
      const { open, reading, sending, failed } = get();
      if (reading || sending) return;
      const still = newest.begin();
      const now = await (open ? load(open.case.id) : loadList());
      if (!still()) return;
      const mended = failed === (open ? 'open' : 'list');
      set(keepEqual(get(), { ...get(), ...now, failed: mended ? null : failed }));
    },

    write: (draft: string) => change({ draft }),

    startNew() {
      newest.drop();
      change({ open: null, reading: false, failed: stillFailed() });
    },

    async send() {
      const { open, draft, reading, sending } = get();
      const text = draft.trim();
      if (reading || sending || !text) return;
      const to = open?.case.id ?? '';
      // The same text to the same case goes out under the same id, and nothing arrives twice.
      const message = unsent.find((each) => each.to === to && each.text === text) ?? createMessage(to, text);
      // What doesn't go out by itself was changed into this one.
      const changed = goesOn() ? null : unsent.at(-1);
      unsent = [...unsent.filter((each) => each !== message && each !== changed), message];
      newest.drop();
      change({ sending: true, failed: null });
      await message.call.begin();
    },
  };
}
export type DriverCases = ReturnType<typeof createDriverCases>;
