import { useEffect, useState } from 'react';
import { useForeground } from '../../core/useForeground';
import { inForeground } from '../../device/foreground';
import { ring } from '../../platform/ringer';

/** Rings while the app is in front: in the background, the notification does. */
export function useRing(on: boolean) {
  const [inFront, setInFront] = useState(inForeground);
  useForeground(
    () => setInFront(true),
    () => setInFront(false),
  );
  const rings = on && inFront;
  useEffect(() => (rings ? ring() : undefined), [rings]);
}
