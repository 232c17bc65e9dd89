import { use, useEffect, useState } from 'react';
import { createShared } from './bus';
import { RestingContext } from './resting';
import { requestScreenRefresh } from './screenRefresh';

export type Outcome = {
  /** The page that would have said it, by its title. */
  page: string;
  text: string;
  failed: boolean;
  /** The ride that it is about, which doesn't outlive it; or true for one that was only wanted. Neither waits for an end. */
  ofRide?: string | true | undefined;
};

/** What people have sent and not heard the end of, since they had left its page by then; the oldest comes first. */
export const outcomes = createShared<readonly Outcome[]>([]);

let person = {};
/** Nothing of it is for whoever signs in next, nor is what still comes. */
export function forgetOutcomes() {
  person = {};
  outcomes.set([]);
}

type Options = { open?: boolean | undefined; ofRide?: Outcome['ofRide'] };
/**
 * Gives the function that says how something ended. While the page shows, it speaks for itself; to whoever has left it,
 * or was called away to a ride, the app tells its last word. Without a title it says nothing. What outlives its page
 * tells whether that is `open`.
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
  const say = (text: string, failed = false) => {
    if (!page || whose !== person || (!text && !last)) return;
    // Whoever reads on the page that it's done has no use for how it had failed.
    const isOver = (each: Outcome) => shows && !failed && each.failed && each.page === page;
    const others = outcomes.get().filter((each) => each !== last && !isOver(each));
    last = text && !shows ? { page, text, failed, ofRide } : null;
    if (last || others.length < outcomes.get().length) outcomes.set(last ? [...others, last] : others);
    // Whoever has come back meanwhile sees there what they read here.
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
  const [write] = useState(() => (text: string, failed = false) => {
    setNote(text);
    say(text, failed);
  });
  return [note, write] as const;
}
