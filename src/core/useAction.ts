import { useState } from 'react';
import { errorMessage } from './errorMessage';
import { useOutcome } from './outcomes';

export type ActionState = {
  busy: boolean;
  /** The text of the last action's failure, or one that the screen set. */
  error: string;
  /** Runs the action unless one is running; gives its result, or nothing when it failed or was refused. */
  run: <T>(action: () => Promise<T>) => Promise<T | undefined>;
  setError: (text: string) => void;
};

type Options = {
  /**
   * Gives whose page it is, where that can change: the next person can act while the previous one's action still runs,
   * and never reads how that one failed.
   */
  owner?: () => unknown;
  /** What a failure says. */
  text?: (error: unknown) => string;
  /** The title of a page that saves something: whoever has left it still learns of a failure. */
  page?: string;
  /** Whether that page is open, if this hook lives on after it has closed. */
  open?: boolean;
};

/** Runs one action at a time, as a button needs it. */
export function useAction({
  owner = () => undefined,
  text = errorMessage,
  page = '',
  open,
}: Options = {}): ActionState {
  const say = useOutcome(page, { open });
  const [busy, setBusy] = useState(false);
  const [error, setText] = useState('');
  const [act] = useState(() => {
    const setError = (failure: string) => {
      setText(failure);
      say(failure, { failed: true });
    };
    return { setError, run: singleFlight(setBusy, setError, owner, text) };
  });
  return { busy, error, ...act };
}

function singleFlight(
  setBusy: (busy: boolean) => void,
  setError: (text: string) => void,
  owner: () => unknown,
  text: (error: unknown) => string,
): ActionState['run'] {
  // Set before anything is awaited, so that two presses in one moment act once.
  let running: { owner: unknown } | null = null;
  return async (action) => {
    const mine = { owner: owner() };
    if (running && running.owner === mine.owner) return undefined;
    running = mine;
    setBusy(true);
    setError('');
    try {
      return await action();
    } catch (error) {
      if (running === mine) setError(text(error));
      return undefined;
    } finally {
      if (running === mine) {
        running = null;
        setBusy(false);
      }
    }
  };
}
