import type { ActionState } from '../core/useAction';
import { saysTooFar } from './stepError';

type Spot = { lat?: number | null; lng?: number | null };

/** Backends take an arrival from within 250 metres. */
const near = 200;

/** Takes "too far away" off the page once the car is at the address: what it asks for has been done. */
export function useThere(car: Spot | null, address: Spot, { error, setError }: ActionState) {
  if (saysTooFar(error) && car && metresBetween(car, address) < near) setError('');
}

/** Exact enough within a town; not a number where a position is missing. */
function metresBetween(a: Spot, b: Spot): number {
  const [north, east] = [
    Number(a.lat ?? NaN) - Number(b.lat ?? NaN),
    Number(a.lng ?? NaN) - Number(b.lng ?? NaN),
  ];
  return 111_320 * Math.hypot(north, east * Math.cos((Number(b.lat) * Math.PI) / 180));
}
