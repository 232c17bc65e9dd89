import type { ApiClient } from '../../core/apiClient';
import { createShared } from '../../core/bus';
import { keepEqual } from '../../core/keepEqual';
import { createResender } from '../../core/sending/resend';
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
};

const tripTopics = ['DRIVER_TRIP', 'DRIVER_EARNINGS'];

/**
 * A driver's cases of one subject: the list, the open conversation, and what is being written. They outlive their page,
 * as does a message on its way; `onUnsent` hears of one that may not have arrived.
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
  });
  const change = (next: Partial<State>) => set({ ...get(), ...next });
  const newest = createNewest();
  const creating = createResender();
  const tripPath = jobId && `/v1/driver/experience/trips/${encodeURIComponent(jobId)}`;

  /** Only what was asked for last counts, or a late answer would put one case in another's place. */
  async function read(failure: 'list' | 'open', load: () => Promise<Partial<State>>) {
    const still = newest.begin();
    change({ reading: true, failed: null });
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

  const make = (body: string) =>
    creating.post(
      api,
      tripPath && tripTopics.includes(topic) ? `${tripPath}/support` : casesPath,
      { topic, body },
      (answer) => readMadeCase(answer).case.id,
    );

  return {
    get,
    subscribe,
    list,
    show,

    /** A visit begins with the list. A message that may not have arrived is still there, where the driver wrote it. */
    enter(draft = '') {
      const { sending, failed } = get();
      if (sending || failed === 'send') return;
      creating.forget();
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
      creating.forget();
      change({ open: null, reading: false, failed: null });
    },

    async send() {
      const { open, draft, reading, sending } = get();
      const body = draft.trim();
      if (reading || sending || !body) return;
      const still = newest.begin();
      change({ sending: true, failed: null });
      let id = open?.case.id;
      try {
        if (id) await api.request(`${casePath(id)}/messages`, 'POST', { body });
        else id = await make(body);
      } catch {
        change({ sending: false, failed: 'send' });
        return onUnsent();
      }
      // What was typed meanwhile is the next message.
      change({ sending: false, draft: get().draft === draft ? '' : get().draft });
      if (still()) await show(id);
    },
  };
}
export type DriverCases = ReturnType<typeof createDriverCases>;
