import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

// In turn, so that a release never overtakes the request before it.
let turn: Promise<unknown> = Promise.resolve();
const next = (step: () => Promise<void>) => {
  turn = turn.then(step).catch(() => undefined);
};

/** Keeps the screen on until the returned function is called. A phone that refuses is let be. */
export function keepAwake(tag: string): () => void {
  next(() => activateKeepAwakeAsync(tag));
  return () => next(() => deactivateKeepAwake(tag));
}
