import { createShared } from '../../core/bus';
import type { Job } from '../../core/records/trip';

export type HelpPage =
  'home' | 'form' | 'review' | 'cases' | 'conversation' | 'channel' | 'safety' | 'articles' | 'trips';

type State = {
  page: HelpPage;
  topic: string;
  /** What the topic "OTHER" is about. */
  subtopic: string | null;
  /** What was written, by topic. */
  drafts: Readonly<Record<string, string>>;
  /** The trip that goes with the next case. */
  trip: Job | null;
  /** The trip that the rider came with, or chose from all: it comes first among the recent ones. */
  asked: Job | null;
  /** The case whose conversation is open, and what was written to each. */
  caseId: string;
  replies: Readonly<Record<string, string>>;
  notice: string;
};
const first: State = {
  page: 'home',
  topic: 'OTHER',
  subtopic: null,
  drafts: {},
  trip: null,
  asked: null,
  caseId: '',
  replies: {},
  notice: '',
};

type SavedWords = { caseId?: string; body: { topic?: unknown; body: string } };

const parents: Partial<Record<HelpPage, HelpPage>> = { review: 'form', conversation: 'cases' };

const without = (texts: State['drafts'], key: string, sent: string) =>
  texts[key]?.trim() === sent.trim() ? { ...texts, [key]: '' } : texts;

function createHelpCentre(owner: string) {
  const { get, set, subscribe } = createShared(first);
  const change = (next: Partial<State>) => set({ ...get(), ...next });
  let open = false;
  /** The trip from which the help centre was opened last. */
  let from: string | undefined;
  let steps = 0;
  const go = (page: HelpPage, more: Partial<State> = {}) => {
    steps += 1;
    change({ notice: '', ...more, page });
  };
  return {
    owner,
    get,
    subscribe,
    change,
    go,

    /**
     * Begins with the first page, unless the ride's next screen has taken over while the rider was writing. Whoever asks
     * for help on a trip's page means that trip, and elsewhere none yet, whatever they chose before.
     */
    enter(job: Job | undefined) {
      const begins = !open || job?.id !== from;
      const trip = job?.rider_user_id === owner ? job : null;
      if (begins) go('home', { trip, asked: trip });
      open = true;
      from = job?.id;
    },
    leave(job: Job | undefined) {
      // Another place may have opened it since.
      if (job?.id !== from) return;
      open = false;
      steps += 1;
    },
    back: () => go(parents[get().page] ?? 'home'),

    /** The words of a saved request stand where they were typed, also after the app has ended: it may yet be refused. */
    recall({ caseId, body: { topic, body } }: SavedWords) {
      const { drafts, replies } = get();
      if (caseId !== undefined) change({ replies: { ...replies, [caseId]: replies[caseId] || body } });
      else change({ drafts: { ...drafts, [String(topic)]: drafts[String(topic)] || body } });
    },

    /** Clears the draft that was sent with a request; what the rider has typed since stays. */
    sent({ caseId, body: { topic, body } }: SavedWords) {
      const { drafts, replies } = get();
      if (caseId !== undefined) change({ replies: without(replies, caseId, body) });
      else change({ drafts: without(drafts, String(topic), body) });
    },

    /** Gives a function that tells later whether the rider is still on this page. */
    stays() {
      const step = steps;
      return () => open && step === steps;
    },
  };
}
export type HelpCentre = ReturnType<typeof createHelpCentre>;

let centre = createHelpCentre('');

/**
 * What a rider has written and chosen in the help centre, wherever it is opened: the screen of a trip may give way to
 * the next one in the midst of a sentence.
 */
export function helpCentreOf(owner: string): HelpCentre {
  if (centre.owner !== owner) centre = createHelpCentre(owner);
  return centre;
}
