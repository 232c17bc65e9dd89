import { useRef, useState } from 'react';
import { useNewest } from '../../core/useNewest';
import { within } from '../../core/within';
import { longestWait, useLiveCamera } from './useLiveCamera';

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
  const [busy, setBusy] = useState(false);
  const newest = useNewest();

  const { live, ready, onReady } = useLiveCamera({ on, onFail: () => onFail('camera') });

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
    onReady,
  };
}
