import * as v from 'valibot';
import { saidTime } from '../core/answers';
import { serviceNow } from '../core/serviceTime';

const minute = 60_000;
const day = 86_400_000;
/** South African time all year. */
const serviceOffset = 120;

const wholeBetween = (least: number, most: number) =>
  v.pipe(v.number(), v.integer(), v.minValue(least), v.maxValue(most));

const policySchema = v.looseObject({
  enabled: v.boolean(),
  minimum_lead_minutes: wholeBetween(1, 1440),
  maximum_advance_days: wholeBetween(1, 365),
  service_timezone: v.optional(v.picklist(['', 'Africa/Johannesburg'])),
  utc_offset_minutes: v.nullish(v.literal(serviceOffset)),
  server_time: saidTime,
  maximum_reschedules: v.fallback(v.nullish(v.number()), null),
});
/** How far ahead rides can be booked. */
export type SchedulePolicy = v.InferOutput<typeof policySchema>;

export function validateSchedulePolicy(answer: unknown): SchedulePolicy {
  const read = v.safeParse(policySchema, answer);
  if (!read.success) throw new Error('The scheduling rules could not be confirmed. Refresh and try again.');
  return read.output;
}

/** A moment on South African clocks: YYYY-MM-DD and HH:MM. */
export type ServiceTime = { date: string; time: string };

/** Minutes by which service time is ahead of UTC. */
export function scheduleOffset(policy?: { utc_offset_minutes?: number | null } | null): number {
  const offset = policy?.utc_offset_minutes;
  return Number.isInteger(offset) && Math.abs(offset as number) <= 840 ? (offset as number) : serviceOffset;
}

export function serviceParts(at: number, policy?: SchedulePolicy | null): ServiceTime {
  const [date = '', clock = ''] = new Date(at + scheduleOffset(policy) * minute).toISOString().split('T');
  return { date, time: clock.slice(0, 5) };
}

/** The pickup's instant, if a ride can be booked for it. Callers pass the server's time as they estimate it. */
export function scheduleAt(date: string, time: string, policy: SchedulePolicy, now = serviceNow()): string {
  if (!policy.enabled) throw new Error('Scheduled rides are temporarily unavailable.');
  if (!/^\d{4}-\d\d-\d\d$/.test(date) || !/^\d\d:\d\d$/.test(time)) {
    throw new Error('Choose a pickup date and time.');
  }
  const at = Date.parse(`${date}T${time}:00.000Z`) - scheduleOffset(policy) * minute;
  // A day that the month doesn't have may come out as one of the next month.
  if (!(at >= 0) || date < '2000' || serviceParts(at, policy).date !== date) {
    throw new Error('Choose a valid pickup date and time.');
  }
  const { minimum_lead_minutes: lead, maximum_advance_days: days } = policy;
  if (!(lead >= 1 && days >= 1)) throw new Error('Refresh the scheduling rules before continuing.');
  if (at < now + lead * minute) throw new Error(`Choose a pickup at least ${lead} minutes ahead.`);
  if (at > now + days * day) throw new Error(`Choose a pickup within ${days} days.`);
  return new Date(at).toISOString();
}

/** The first time that can be chosen in steps of five minutes, with a minute to choose it. */
export function suggestedSchedule(policy: SchedulePolicy, now = serviceNow()): ServiceTime {
  const step = 5 * minute;
  const earliest = now + (policy.minimum_lead_minutes + 1) * minute;
  return serviceParts(Math.ceil(earliest / step) * step, policy);
}

export function serviceTimeLabel(instant: string, timeZone = 'Africa/Johannesburg'): string {
  const at = Date.parse(instant);
  if (Number.isNaN(at)) return 'Date unavailable';
  return new Intl.DateTimeFormat('en-ZA', {
    timeZone,
    weekday: 'short',
    day: 'numeric',
    month: 'short',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
  }).format(at);
}
