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

  /** Only what was asked for last counts, or a late answer would put one case in another's place. */
  async function read(failure: 'list' | 'open', load: () => Promise<Partial<State>>) {
    const still = newest.begin();
    // What still goes out has failed as before, whatever the driver reads meanwhile.
    change({ reading: true, failed: get().failed === 'send' && call.isMeant() ? 'send' : null });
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

  /** What was sent last: the same text to the same case goes out under the same id, and nothing arrives twice. */
  let sent = { to: '', draft: '' };
  let refused = false;
  const call = createCallForHelp<string>({
    async send(request_id, timeout) {
      const { to } = sent;
      const body = sent.draft.trim();
      const path = to
        ? `${casePath(to)}/messages`
        : tripPath && tripTopics.includes(topic)
          ? `${tripPath}/support`
          : casesPath;
      try {
        const message = to ? { request_id, body } : { request_id, topic, body };
        const answer = await api.request(path, 'POST', message, { timeout });
        return to || readMadeCase(answer).case.id;
      } catch (error) {
        refused = isRefusal(error) || hasStatus(error, 401);
        return null;
      }
    },
    async arrived(id) {
      const { open, draft, reading, failed } = get();
      change({
        sending: false,
        failed: failed === 'send' ? null : failed,
        // What was typed meanwhile is the next message.
        draft: draft === sent.draft ? '' : draft,
      });
      if (!reading && (open?.case.id ?? '') === sent.to) await show(id);
    },
    failed(): boolean {
      const goesOn = !refused && call.isMeant();
      change({ sending: false, failed: 'send', goesOn });
      onUnsent();
      return goesOn;
    },
  });

  return {
    get,
    subscribe,
    list,
    show,

    /** For the page on which people call for help: it opens, it closes, or something wakes the app behind it. */
    help: {
      begin() {
        if (!call.show()) change({ goesOn: false });
      },
      end: call.hide,
      goOn: call.goOn,
    },
    /** Nobody is signed in any more who could be answered. */
    stop: call.stop,

    /** A visit begins with the list. A message that may not have arrived is still there, where the driver wrote it. */
    enter(draft = '') {
      const { sending, failed } = get();
      if (sending || failed === 'send') return;
      call.stop();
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
      if (!get().sending) call.stop();
      change({ open: null, reading: false, failed: null });
    },

    async send() {
      const { open, draft, reading, sending } = get();
      if (reading || sending || !draft.trim()) return;
      const to = open?.case.id ?? '';
      if (to !== sent.to || draft.trim() !== sent.draft.trim()) call.stop();
      sent = { to, draft };
      newest.drop();
      change({ sending: true, failed: null });
      await call.begin();
    },
  };
}
export type DriverCases = ReturnType<typeof createDriverCases>;
