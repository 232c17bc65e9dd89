import { use, useEffect, useState } from 'react';
import { createShared } from './bus';
import { RestingContext } from './resting';
import { requestScreenRefresh } from './screenRefresh';

export type Outcome = {
  /** The title of the page that people had left. */
  page: string;
  text: string;
  failed: boolean;
  /**
   * The ride that the text is about: "Your message wasn't sent" shows during that ride, and no longer. `true` shows at
   * once: a driver who accepted a ride too late reads why. Everything else waits until the ride is over.
   */
  ofRide?: string | true | undefined;
};

/** How things ended after people had left their page: "Your contact was not removed." The oldest comes first. */
export const outcomes = createShared<readonly Outcome[]>([]);

let person = {};
/** At a sign-out. The next person reads nothing of this one's, not even what ends only then. */
export function forgetOutcomes() {
  person = {};
  outcomes.set([]);
}

type Options = { open?: boolean | undefined; ofRide?: Outcome['ofRide'] };
/**
 * Gives a page the function that says how something ended. People who look at the page read it there. If they have left
 * it, or a ride has called them away, the app shows the last thing said above all pages. Without a title, nothing
 * shows. A hook that lives on after its page has closed says whether the page is `open`.
 */
export function useOutcome(page: string, { open = true, ofRide }: Options = {}) {
  const resting = use(RestingContext);
  const [speaker] = useState(() => createSpeaker(page, ofRide));
  useEffect(() => (resting || !open ? undefined : speaker.show()), [speaker, resting, open]);
  return speaker.say;
}

function createSpeaker(page: string, ofRide: Outcome['ofRide']) {
  const whose = person;
  let shows = false;
  let last: Outcome | null = null;
  const say = (text: string, { failed = false } = {}) => {
    if (!page || whose !== person || (!text && !last)) return;
    // It worked at the second try, and the page says so: the first failure needn't be read any more.
    const isOver = (each: Outcome) => shows && !failed && each.failed && each.page === page;
    const others = outcomes.get().filter((each) => each !== last && !isOver(each));
    last = text && !shows ? { page, text, failed, ofRide } : null;
    if (last || others.length < outcomes.get().length) outcomes.set(last ? [...others, last] : others);
    // They may have opened the page again before this ended: its lists now show the same as this text.
    if (last) requestScreenRefresh();
  };
  return {
    say,
    show() {
      say('');
      shows = true;
      return () => {
        shows = false;
      };
    },
  };
}

/** The line in which a page says what it has done. */
export function useNote(page: string) {
  const say = useOutcome(page);
  const [note, setNote] = useState('');
  const [write] = useState(() => (text: string, outcome?: { failed: boolean }) => {
    setNote(text);
    say(text, outcome);
  });
  return [note, write] as const;
}
