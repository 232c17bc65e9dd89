import { useState } from 'react';
import type { ActionState } from '../core/useAction';
import { saysTooFar } from './stepError';

type Spot = { lat?: number | null; lng?: number | null };

/** Backends take an arrival from within 250 metres. */
const near = 200;

/**
 * Whether the car has come to the address. It stays there while its driver looks for a place to park, or the phone loses
 * its position. "Too far away" leaves the page then: what it asks for has been done. A car that was there already is too
 * far away for a reason that the map doesn't show, and its driver has to read so.
 */
export function useThere(car: Spot | null | undefined, address: Spot, { error, setError }: ActionState) {
  const place = `${address.lat} ${address.lng}`;
  const metres = car ? metresBetween(car, address) : Number.NaN;
  const [reached, setReached] = useState('');
  if (metres < near && reached !== place) setReached(place);
  const tooFar = saysTooFar(error);
  const [told, setTold] = useState({ tooFar: false, away: false });
  if (told.tooFar !== tooFar) setTold({ tooFar, away: !(metres < near) });
  else if (tooFar && told.away && metres < near) setError('');
  return metres < near || reached === place;
}

/** Exact enough within a town; not a number where a position is missing. */
function metresBetween(a: Spot, b: Spot): number {
  const [north, east] = [
    Number(a.lat ?? NaN) - Number(b.lat ?? NaN),
    Number(a.lng ?? NaN) - Number(b.lng ?? NaN),
  ];
  return 111_320 * Math.hypot(north, east * Math.cos((Number(b.lat) * Math.PI) / 180));
}
