import { type SchedulePolicy, scheduleAt, serviceParts, suggestedSchedule } from '../../trip/schedule';

const day = 86_400_000;
const two = (number: number) => String(number).padStart(2, '0');
const hoursOfDay = Array.from({ length: 24 }, (_, hour) => two(hour));
const minutesOfHour = Array.from({ length: 12 }, (_, step) => two(5 * step));

/** The pickup times that the rules allow, in steps of five minutes. */
export function scheduleSlots(policy: SchedulePolicy, now: number) {
  const allowed = (date: string, time: string) => {
    try {
      return Boolean(scheduleAt(date, time, policy, now));
    } catch {
      return false;
    }
  };
  const minutesOf = (date: string, hour: string) =>
    minutesOfHour.filter((minute) => allowed(date, `${hour}:${minute}`));
  const hoursOf = (date: string) => hoursOfDay.filter((hour) => minutesOf(date, hour).length > 0);

  function days(): string[] {
    const { date: first } = serviceParts(now + policy.minimum_lead_minutes * 60_000, policy);
    const noon = Date.parse(`${first}T12:00:00Z`);
    return Array.from({ length: policy.maximum_advance_days + 2 }, (_, at) =>
      new Date(noon + at * day).toISOString().slice(0, 10),
    ).filter((date) => hoursOfDay.some((hour) => minutesOf(date, hour).length > 0));
  }

  /** The same time on another day, or that day's first. */
  function onDay(date: string, time: string): string | undefined {
    if (allowed(date, time)) return time;
    const [hour] = hoursOf(date);
    return hour && `${hour}:${minutesOf(date, hour)[0]}`;
  }

  /** The same minute in another hour, or that hour's first. */
  function inHour(date: string, hour: string, minute: string): string | undefined {
    const minutes = minutesOf(date, hour);
    const kept = minutes.includes(minute) ? minute : minutes[0];
    return kept && `${hour}:${kept}`;
  }

  return { days, hoursOf, minutesOf, onDay, inHour };
}

export type ScheduleChoice = ReturnType<typeof chooseSchedule>;

/** What the wheels show for what is chosen so far; where that is nothing, the first time that leaves room to choose. */
export function chooseSchedule(policy: SchedulePolicy, now: number, chosenDate: string, chosenTime: string) {
  const suggested = suggestedSchedule(policy, now);
  const date = chosenDate || suggested.date;
  const time = chosenTime || suggested.time;
  const slots = scheduleSlots(policy, now);
  const [wantedHour = '', wantedMinute = ''] = time.split(':');
  const hours = slots.hoursOf(date);
  const hour = hours.includes(wantedHour) ? wantedHour : (hours[0] ?? '00');
  const minutes = slots.minutesOf(date, hour);
  const minute = minutes.includes(wantedMinute) ? wantedMinute : (minutes[0] ?? '00');
  return {
    date,
    time,
    slots,
    days: slots.days(),
    hours,
    hour,
    minutes,
    minute,
    /** Where the chosen time is no longer allowed, the one that takes its place. */
    moved: minutes.length > 0 && `${hour}:${minute}` !== time ? `${hour}:${minute}` : null,
  };
}
