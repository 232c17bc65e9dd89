import { useState } from 'react';
import { errorMessage } from './errorMessage';

export type ActionState = {
  busy: boolean;
  /** The text of the last action's failure, or one that the screen set. */
  error: string;
  /** Runs the action unless one is running; gives its result, or nothing when it failed or was refused. */
  run: <T>(action: () => Promise<T>) => Promise<T | undefined>;
  setError: (text: string) => void;
};

export function useAction(): ActionState {
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState('');
  const [run] = useState(() => singleFlight(setBusy, setError));
  return { busy, error, run, setError };
}

function singleFlight(
  setBusy: (busy: boolean) => void,
  setError: (text: string) => void,
): ActionState['run'] {
  // Set before anything is awaited, so that two presses in one moment act once.
  let running = false;
  return async (action) => {
    if (running) return undefined;
    running = true;
    setBusy(true);
    setError('');
    try {
      return await action();
    } catch (error) {
      setError(errorMessage(error));
      return undefined;
    } finally {
      running = false;
      setBusy(false);
    }
  };
}
