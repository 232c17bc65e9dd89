import type { ApiClient } from '../../core/apiClient';
import { hasStatus, isRefusal } from '../../core/apiError';
import { createShared } from '../../core/bus';
import { keepEqual } from '../../core/keepEqual';
import { createCallForHelp } from '../../core/sending/callForHelp';
import { createNewest } from '../../core/useNewest';
import { randomUUID } from '../../platform/crypto';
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
  /** Another conversation is being opened. */
  opening: boolean;
  /** What the driver sent last, while it is on its way. */
  sending: string;
  /** What failed last; the screen has the words for it. */
  failed: 'list' | 'open' | 'send' | null;
  /** What failed goes out again by itself. */
  goesOn: boolean;
};

export type UnsentMessage = {
  /** Its case. What is written to a new conversation has none until the first message has begun it. */
  to: string;
  text: string;
  request_id: string;
  /** The same words, where the driver had said them before. */
  before: readonly string[];
};
type Message = UnsentMessage & { tried: boolean; refused: boolean };

/** Where the phone keeps what hasn't arrived, so that an app that was ended goes on with it. */
export type UnsentStore = {
  read: () => Promise<{ messages: readonly UnsentMessage[]; begunAt: number } | null>;
  save: (messages: readonly UnsentMessage[]) => unknown;
};

/** Whether it can be read in its conversation by now. */
const shows = ({ messages }: DriverConversation, { text, before }: Message) =>
  messages.some(
    ({ id, author_role, body }) => author_role === 'DRIVER' && body.trim() === text && !before.includes(id),
  );

const first: State = {
  cases: [],
  open: null,
  draft: '',
  reading: false,
  opening: false,
  sending: '',
  failed: null,
  goesOn: false,
};

/** Until another conversation is open, nobody can tell where a message would go. Others may follow one on its way. */
export const maySend = ({ draft, opening, sending }: Pick<State, 'draft' | 'opening' | 'sending'>) =>
  !opening && !['', sending].includes(draft.trim());

const tripTopics = ['DRIVER_TRIP', 'DRIVER_EARNINGS'];

/**
 * A driver's cases of one subject: the list, the open conversation, and what is being written. They outlive their page,
 * as does a message on its way; `onUnsent` hears of one that may not have arrived. On the page on which people call for
 * help, and for a while after, such a message goes out again by itself.
 */
export function createDriverCases(
  api: Pick<ApiClient, 'request'>,
  { topic, jobId, store }: Subject & { store?: UnsentStore },
  onUnsent: () => void = () => undefined,
) {
  const { get, set, subscribe } = createShared(first);
  const change = (next: Partial<State>) => set({ ...get(), ...next });
  const newest = createNewest();
  const tripPath = jobId && `/v1/driver/experience/trips/${encodeURIComponent(jobId)}`;

  /** What still goes out has failed as before, whatever the driver does meanwhile. */
  const stillFailed = () => (get().failed === 'send' && call.isMeant() ? 'send' : null);

  /** Only what was asked for last counts, or a late answer would put one case in another's place. */
  async function read(failure: 'list' | 'open', load: () => Promise<Partial<State>>, opening = false) {
    const still = newest.begin();
    change({ reading: true, opening, failed: stillFailed() });
    // A message that failed meanwhile matters more.
    const next = await load().catch(() => ({ failed: get().failed ?? failure }));
    if (still()) change({ ...next, reading: false, opening: false });
  }

  const loadList = async () => {
    const cases = readCases(await api.request(tripPath ? `${tripPath}/support-cases` : casesPath));
    return { cases: cases.filter((each) => each.topic === topic && (!jobId || each.job_id === jobId)) };
  };
  const list = () => read('list', loadList);

  const load = async (id: string) => ({ open: readConversation(await api.request(casePath(id))) });
  const show = (id: string) => read('open', () => load(id), get().open?.case.id !== id);

  /** What has not arrived, in the order in which it was written. The latest stands in the field. */
  let unsent: readonly Message[] = [];
  const keep = (messages: readonly Message[]) => {
    if (messages.length + unsent.length > 0) store?.save(messages);
    unsent = messages;
  };
  /** How many tries are under way for it. Once all has arrived, one that still hangs belongs to what was. */
  let run = { tries: 0 };

  async function post(message: Message, options?: { timeout: number }): Promise<DriverSupportCase> {
    const { to, text: body, request_id, tried } = message;
    if (!to) {
      const path = tripPath && tripTopics.includes(topic) ? `${tripPath}/support` : casesPath;
      return readMadeCase(await api.request(path, 'POST', { request_id, topic, body }, options)).case;
    }
    // Not every service knows a reply by its id, but all of them show it.
    if (tried) {
      const said = readConversation(await api.request(casePath(to), 'GET', undefined, options));
      if (shows(said, message)) return said.case;
    }
    message.tried = true;
    await api.request(`${casePath(to)}/messages`, 'POST', { request_id, body }, options);
    return { id: to };
  }

  function arrive(message: Message, about: DriverSupportCase) {
    // Another try has brought it through.
    if (!unsent.includes(message)) return;
    const left = unsent.filter((each) => each !== message);
    // What was written after it belongs to the same conversation.
    if (!message.to) for (const each of left) each.to ||= about.id;
    keep(left);
    const { open, draft, opening } = get();
    // What was typed meanwhile is the next message.
    if (draft.trim() === message.text) change({ draft: unsent.at(-1)?.text ?? '' });
    if (opening || (open?.case.id ?? '') !== message.to) return;
    // Over a slow line, the conversation takes long to come.
    const now = open ?? { case: about, messages: [] };
    const own = { id: message.request_id, author_role: 'DRIVER', body: message.text };
    if (!shows(now, message)) change({ open: { ...now, messages: [...now.messages, own] } });
    void show(about.id);
  }

  /** Sends what waits, one after the other. What fails holds up the rest of its conversation, and no other one. */
  async function deliver(timeout: number, isCurrent: () => boolean) {
    const stuck = new Set<string>();
    for (;;) {
      if (!isCurrent()) return false;
      const next = unsent.find(({ to, refused }) => !refused && !stuck.has(to));
      if (!next) return unsent.length === 0;
      try {
        // Only where another try follows is it worth giving up a slow one.
        arrive(next, await post(next, call.isMeant() ? { timeout } : undefined));
      } catch (error) {
        next.refused = isRefusal(error) || hasStatus(error, 401);
        if (!next.refused) stuck.add(next.to);
      }
    }
  }

  const call = createCallForHelp<true>({
    async send(_, timeout) {
      const own = run;
      own.tries += 1;
      const all = await deliver(timeout, () => own === run);
      own.tries -= 1;
      return all || null;
    },
    arrived() {
      run = { tries: 0 };
      const { failed } = get();
      change({ sending: '', failed: failed === 'send' ? null : failed, goesOn: false });
    },
    failed(): boolean {
      const goesOn = call.isMeant() && unsent.some(({ refused }) => !refused);
      change({ sending: '', failed: 'send', goesOn });
      onUnsent();
      return goesOn;
    },
  });

  function forget() {
    keep([]);
    run = { tries: 0 };
    call.stop();
  }

  return {
    get,
    subscribe,
    list,
    show,

    /** For the page on which people call for help: it opens, it closes, or something wakes the app behind it. */
    help: {
      begin: () => change({ goesOn: call.show() }),
      end: call.hide,
      goOn: call.goOn,
    },
    /** What hadn't arrived as the app ended, or as the service signed its driver out, goes on now that they are back. */
    async resume() {
      const saved = await store?.read();
      if (!saved || unsent.length > 0) return;
      const { messages, begunAt } = saved;
      // Any of them may have arrived all the same.
      unsent = messages.map((each) => ({ ...each, tried: true, refused: false }));
      const { text = '', request_id = '' } = messages.at(-1) ?? {};
      if (call.resume({ id: request_id, begunAt }))
        return change({ draft: text, sending: text, failed: null });
      // By now it might mislead the safety team. Its driver reads once that it may not have arrived, and what it was.
      keep([]);
      change({ draft: messages.map((each) => each.text).join('\n'), failed: 'send' });
    },

    /** The app closes, or the service has signed its driver out: whoever holds the phone then reads nothing of theirs. */
    stop() {
      const failed = unsent.length > 0 ? 'send' : null;
      unsent = [];
      forget();
      newest.drop();
      set({ ...first, failed });
    },

    /** A visit begins with the list. A message that may not have arrived is still there, where the driver wrote it. */
    enter(draft = '') {
      const { sending, failed } = get();
      if (sending || (failed === 'send' && unsent.length > 0)) return;
      if (!call.isMeant()) forget();
      change({ open: null, draft });
      void list();
    },

    /** Brings what support has answered, and what arrived late, to whoever waits on the page. */
    async renew() {
      const { open, reading } = get();
      if (reading) return;
      const still = newest.begin();
      const now = await (open ? load(open.case.id) : loadList());
      if (!still()) return;
      const { failed } = get();
      const mended = failed === (open ? 'open' : 'list');
      set(keepEqual(get(), { ...get(), ...now, failed: mended ? null : failed }));
    },

    write: (draft: string) => change({ draft }),

    startNew() {
      newest.drop();
      change({ open: null, reading: false, opening: false, failed: stillFailed() });
    },

    async send() {
      const { open, draft } = get();
      if (!maySend(get())) return;
      const text = draft.trim();
      const to = open?.case.id ?? '';
      const goesOn = run.tries > 0 || call.isMeant();
      // What still goes out isn't sent a second time, whatever case it is for by now.
      const waits = unsent.some((each) => !each.refused && each.text === text && (goesOn || each.to === to));
      if (!waits) {
        const last = unsent.at(-1);
        // What lies still in the field was changed into this one.
        const changed = goesOn && !last?.refused ? null : last;
        const same = open?.messages.filter(({ body }) => body.trim() === text) ?? [];
        const before = same.map(({ id }) => id);
        unsent = [
          ...unsent.filter((each) => each !== changed && each.text !== text),
          { to, text, request_id: randomUUID(), before, tried: false, refused: false },
        ];
      }
      keep(unsent);
      change({ sending: text, failed: null });
      // The try that is under way takes a new message with it; whoever sends one again wants it to go out now.
      if (run.tries === 0 || (waits && call.isMeant())) await call.begin();
    },
  };
}
export type DriverCases = ReturnType<typeof createDriverCases>;
