import { useState } from 'react';
import type { ActionState } from '../core/useAction';
import { saysTooFar } from './stepError';

type Spot = { lat?: number | null; lng?: number | null };

/** Backends take an arrival from within 250 metres. */
const near = 200;

/**
 * Whether the car has come to the address. It stays there while its driver looks for a place to park, or the phone loses
 * its position. "Too far away" leaves the page then: what it asks for has been done.
 */
export function useThere(car: Spot | null | undefined, address: Spot, { error, setError }: ActionState) {
  const place = `${address.lat} ${address.lng}`;
  const [reached, setReached] = useState('');
  const isNear = Boolean(car && metresBetween(car, address) < near);
  if (isNear && reached !== place) setReached(place);
  if (isNear && saysTooFar(error)) setError('');
  return isNear || reached === place;
}

/** Exact enough within a town; not a number where a position is missing. */
function metresBetween(a: Spot, b: Spot): number {
  const [north, east] = [
    Number(a.lat ?? NaN) - Number(b.lat ?? NaN),
    Number(a.lng ?? NaN) - Number(b.lng ?? NaN),
  ];
  return 111_320 * Math.hypot(north, east * Math.cos((Number(b.lat) * Math.PI) / 180));
}
