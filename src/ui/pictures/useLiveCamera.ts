import { use, useEffect, useEffectEvent, useState } from 'react';
import { RestingContext } from '../../core/resting';
import { useForeground } from '../../core/useForeground';

/** Some phones never say that the camera is held by another app, or that a photo was lost. */
export const longestWait = 20_000;

type Options = {
  /** False while the camera isn't allowed or wanted yet. */
  on: boolean;
  /** It didn't open in any sensible time. */
  onFail: () => void;
};

/** When a live camera belongs on the page, and whether it shows its picture. */
export function useLiveCamera({ on, onFail }: Options) {
  const [ready, setReady] = useState(false);
  const [away, setAway] = useState(false);

  // While the app is away, an iPhone stops the camera, never says that it is ready again, and ends an app that is too
  // early. So the camera leaves the page with the app, and comes back as a new one.
  useForeground(
    () => setAway(false),
    () => setAway(true),
  );

  const resting = use(RestingContext);
  const live = on && !away && !resting;
  if (ready && !live) setReady(false);
  const giveUp = useEffectEvent(onFail);
  useEffect(() => {
    if (ready || !live) return;
    const timer = setTimeout(giveUp, longestWait);
    return () => clearTimeout(timer);
  }, [ready, live]);

  return {
    /** Whenever this turns true, the camera is a new one. */
    live,
    ready,
    onReady: () => setReady(true),
  };
}
