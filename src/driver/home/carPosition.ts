import type { DutyLocation } from '../../device/driverDuty';

const freshFor = 30_000;

/** When a position no longer shows where the car is; absent when that can't be told. */
const oldAt = (car: DutyLocation | null | undefined) => Date.parse(car?.recorded_at ?? '') + freshFor;

export const isFresh = (car: DutyLocation | null | undefined, now: number) => oldAt(car) > now;

/** Below walking pace. Without a fresh speed nobody can tell. */
export const isStanding = (car: DutyLocation | null | undefined, now: number) =>
  isFresh(car, now) && typeof car?.speed_mps === 'number' && car.speed_mps < 1.5;

/** The car on the map, which takes it away by itself once its position is old. */
export const carMarkers = (car: DutyLocation | null | undefined) =>
  car && Number.isFinite(oldAt(car))
    ? [
        {
          ...car,
          label: 'Your car',
          kind: 'driver' as const,
          expires_at: new Date(oldAt(car)).toISOString(),
        },
      ]
    : [];
