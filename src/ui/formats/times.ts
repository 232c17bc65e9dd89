// Times as people read them: South African forms and South African time, wherever the phone is.
export const southAfrican = (parts: Intl.DateTimeFormatOptions) =>
  new Intl.DateTimeFormat('en-ZA', { timeZone: 'Africa/Johannesburg', ...parts });

const day = southAfrican({ day: 'numeric', month: 'short', year: 'numeric' });
const clock = southAfrican({ hour: '2-digit', minute: '2-digit', hourCycle: 'h23' });

export const dateZA = (instant: string | null | undefined) => at(instant, day) ?? 'Date unavailable';
export const timeZA = (instant: string | null | undefined) => at(instant, clock) ?? 'Time unavailable';

function at(instant: string | null | undefined, format: Intl.DateTimeFormat) {
  const time = Date.parse(instant ?? '');
  return Number.isFinite(time) ? format.format(time) : null;
}
