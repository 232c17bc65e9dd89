import { useClockValue } from '../core/useClock';
import { type RouteTime, routeAge, type TripTracking } from '../maps/tripTracking';

/** The seconds of driving left, counted down since the route was calculated; nothing once it is too old. */
export function remainingEstimate(route: RouteTime | null | undefined, now: number): number | undefined {
  const seconds = route?.estimated_seconds;
  const age = routeAge(route, now);
  if (age === null || typeof seconds !== 'number' || !(seconds >= 0 && seconds < Infinity)) return undefined;
  return Math.max(1, Math.ceil(seconds - age / 1000));
}

/** Whole minutes, begun ones too. */
export const minutes = (seconds: number) => Math.max(1, Math.ceil(seconds / 60));

/** The minutes of driving left, begun ones too; 0 in the last one, null when nothing is known. */
export const useMinutesLeft = ({ routeTime }: TripTracking): number | null =>
  useClockValue((now) => {
    const seconds = remainingEstimate(routeTime(), now);
    return seconds === undefined ? null : seconds < 60 ? 0 : minutes(seconds);
  });

/** The seconds waited from one instant to another, or until now. */
export function elapsedWait(
  start: string | null | undefined,
  end: string | null | undefined,
  now: number,
): number | undefined {
  const waited = (end ? Date.parse(end) : now) - Date.parse(start ?? '');
  return waited >= 0 ? Math.floor(waited / 1000) : undefined;
}

/** Seconds as minutes and seconds: 1:05 */
export const clockTime = (seconds: number) =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;

const clock = new Intl.DateTimeFormat(undefined, { hour: '2-digit', minute: '2-digit' });

/** The time of day as this phone writes it; nothing for what is no time. */
export function timeOfDay(instant: string | number | null | undefined): string {
  const time = instant ? new Date(instant) : null;
  return time && !Number.isNaN(time.getTime()) ? clock.format(time) : '';
}

/** How long a driver has waited at the pickup. */
export function waitingLabel(arrivedAt: string | null | undefined, now: number): string {
  const waited = elapsedWait(arrivedAt, null, now);
  return waited === undefined ? 'At pickup' : `${clockTime(waited)} at pickup`;
}
