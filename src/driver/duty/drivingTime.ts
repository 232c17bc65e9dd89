import type { DriverDuty } from '../../device/driverDuty';

/**
 * The backend keeps drivers within a time online and then has them rest. These rules count both on between its
 * answers: `receivedAt` is when the record came and `now` the current time, both by the phone's clock.
 */
type Duty = Pick<DriverDuty, 'runtime' | 'duty'>;
type Maybe<T> = T | null | undefined;

/** With this much left, the driver is warned. */
export const TWO_HOUR_ALERT_SECONDS = 7200;

export function remainingDrivingSeconds(record: Maybe<Duty>, receivedAt: number, now: number) {
  const { seconds_until_fatigue_limit: left, is_online } = record?.runtime ?? {};
  if (!isNumber(left) || left < 0 || !receivedAt) return null;
  const passed = is_online === true ? Math.max(0, Math.floor((now - receivedAt) / 1000)) : 0;
  return Math.max(0, Math.floor(left) - passed);
}

export const drivingLimitReached = (remaining: number | null) => remaining === 0;

/** The time online since the last long rest. */
export function onlineSinceQualifyingRest(record: Maybe<Duty>, receivedAt: number, now: number) {
  const hours = record?.runtime?.max_online_hours;
  if (!isNumber(hours) || hours <= 0 || hours > 48) return null;
  const limit = Math.floor(hours * 3600);
  const remaining = remainingDrivingSeconds(record, receivedAt, now);
  return remaining === null || remaining > limit ? null : limit - remaining;
}

export function restCountdownSeconds(record: Maybe<Duty>, now: number) {
  const { fatigue_locked_at, fatigue_unlock_at } = record?.duty ?? {};
  if (!fatigue_locked_at || !fatigue_unlock_at) return null;
  const unlock = Date.parse(fatigue_unlock_at);
  return isNumber(unlock) ? Math.max(0, Math.ceil((unlock - now) / 1000)) : null;
}

/** What a driver reads: the rest once it is due, else the driving time left. */
export function drivingStatus(remaining: number | null, rest: number | null) {
  const reached = drivingLimitReached(remaining);
  if (rest !== null && (rest > 0 || reached))
    return { label: rest > 0 ? 'Rest time left' : 'Rest period ended', seconds: rest, resting: true };
  return {
    label: reached ? 'Driving limit reached' : 'Driving time left',
    seconds: remaining,
    resting: false,
  };
}

/** Names the stretch between two long rests: in each, the driver is warned once. */
export function drivingAlertCycle(record: Maybe<Duty>) {
  if (!record) return null;
  return record.duty?.fatigue_cycle_started_at || record.duty?.last_qualifying_rest_at || 'first-cycle';
}

export const shouldShowDrivingAlert = (
  remaining: number | null,
  online: boolean,
  homeVisible: boolean,
  moving: boolean,
  acknowledged: boolean,
) =>
  remaining !== null &&
  remaining > 0 &&
  remaining <= TWO_HOUR_ALERT_SECONDS &&
  online &&
  homeVisible &&
  !moving &&
  !acknowledged;

/** 01:02:05 */
export function formatDrivingTime(seconds: number) {
  const whole = isNumber(seconds) ? Math.max(0, Math.floor(seconds)) : 0;
  return [Math.floor(whole / 3600), Math.floor(whole / 60) % 60, whole % 60].map(twoDigits).join(':');
}

/** 1h 02m */
export const onlineCycleLabel = (seconds: number | null) =>
  seconds === null ? '—' : `${Math.floor(seconds / 3600)}h ${twoDigits(Math.floor(seconds / 60) % 60)}m`;

const twoDigits = (value: number) => String(value).padStart(2, '0');
const isNumber = (value: unknown): value is number => Number.isFinite(value);
