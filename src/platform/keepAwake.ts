import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

// In turn, so that a release never overtakes the request before it.
let turn: Promise<unknown> = Promise.resolve();
const next = (step: () => Promise<void>) => {
  turn = turn.then(step).catch(() => undefined);
};

/** One tag for all pages: Android acts only on the first that it is given, and keeps one released without a screen. */
const tag = 'vuro';
const letSleep = () => deactivateKeepAwake(tag);
let wanted = 0;

/**
 * Keeps the screen on until the returned function is called. A refusal of the phone is ignored. If Android has built the
 * app's screen anew meanwhile, the next call keeps that one on.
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
