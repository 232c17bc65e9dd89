import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

// In turn, so that a release never overtakes the request before it.
let turn: Promise<unknown> = Promise.resolve();
const next = (step: () => Promise<void>) => {
  turn = turn.then(step).catch(() => undefined);
};

/** One for all who want it: Android acts only on the first, and keeps one that was let go while it had no screen. */
const tag = 'vuro';
const letSleep = () => deactivateKeepAwake(tag);
let wanted = 0;

/**
 * Keeps the screen on until the returned function is called. A phone that refuses is let be; one that has built its
 * screen anew does it again at the next call.
 */
export function keepAwake(): () => void {
  wanted += 1;
  next(letSleep);
  next(() => activateKeepAwakeAsync(tag));
  return () => {
    wanted -= 1;
    if (wanted === 0) next(letSleep);
  };
}
