import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useForeground } from '../../core/useForeground';
import { useNewest } from '../../core/useNewest';
import { within } from '../../core/within';

/** Some phones never say that the camera is held by another app, or that a photo was lost. */
const longestWait = 20_000;

type Options<Photo> = {
  /** False while the camera isn't allowed yet. */
  on?: boolean;
  take: () => Promise<Photo | null | undefined>;
  onTaken: (photo: Photo) => void;
  onFail: (what: 'camera' | 'photo') => void;
};

/** The shutter of a live camera: one photo at a time, and no wait without an end. */
export function useShutter<Photo>({ on = true, take, onTaken, onFail }: Options<Photo>) {
  const taking = useRef(false);
  const [ready, setReady] = useState(false);
  const [away, setAway] = useState(false);
  const [busy, setBusy] = useState(false);
  const newest = useNewest();

  // An iPhone stops the camera meanwhile, never says that it is ready again, and ends an app that is too early.
  useForeground(
    () => setAway(false),
    () => {
      setAway(true);
      setReady(false);
    },
  );

  const live = on && !away;
  const giveUp = useEffectEvent(() => onFail('camera'));
  useEffect(() => {
    if (ready || !live) return;
    const timer = setTimeout(giveUp, longestWait);
    return () => clearTimeout(timer);
  }, [ready, live]);

  async function press() {
    if (taking.current) return;
    taking.current = true;
    setBusy(true);
    // A page that was closed meanwhile has nothing to say any more.
    const still = newest.begin();
    const photo = await within(longestWait, take(), () => null).catch(() => null);
    taking.current = false;
    if (!still()) return;
    setBusy(false);
    if (photo) onTaken(photo);
    else onFail('photo');
  }

  return {
    /** The camera belongs on the page; whenever this turns true, it is a new one. */
    live,
    ready,
    busy,
    press,
    onReady: () => setReady(true),
  };
}
