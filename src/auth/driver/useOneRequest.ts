import { useRef, useState } from 'react';
import { Keyboard } from 'react-native';

/** Runs one request of a page at a time. `busy` says which; a failure becomes the page's error. */
export function useOneRequest<Name extends string>(
  textOf: (failure: unknown) => string,
  onAttempt?: () => void,
) {
  const [busy, setBusy] = useState<Name | ''>('');
  const [error, setError] = useState('');
  const running = useRef(false);

  async function run(name: Name, work: () => Promise<void>) {
    if (running.current) return;
    running.current = true;
    Keyboard.dismiss();
    setBusy(name);
    setError('');
    onAttempt?.();
    try {
      await work();
    } catch (failure) {
      setError(textOf(failure));
    }
    running.current = false;
    setBusy('');
  }

  return { busy, setBusy, error, setError, run };
}
