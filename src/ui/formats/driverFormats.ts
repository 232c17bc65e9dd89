// Money and times as drivers read them: South African forms and South African time, wherever the phone is.
const rand = new Intl.NumberFormat('en-ZA', { minimumFractionDigits: 2, maximumFractionDigits: 2 });
const timeZone = 'Africa/Johannesburg';
const day = new Intl.DateTimeFormat('en-ZA', {
  timeZone,
  day: 'numeric',
  month: 'short',
  year: 'numeric',
});
const clock = new Intl.DateTimeFormat('en-ZA', {
  timeZone,
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
});

/** Whole cents, as answers carry them. */
export const zar = (cents: unknown) =>
  Number.isSafeInteger(cents) ? `R${rand.format((cents as number) / 100)}` : 'Unavailable';

export const dateZA = (instant: string | null | undefined) => at(instant, day) ?? 'Date unavailable';
export const timeZA = (instant: string | null | undefined) => at(instant, clock) ?? 'Time unavailable';

function at(instant: string | null | undefined, format: Intl.DateTimeFormat) {
  const time = Date.parse(instant ?? '');
  return Number.isFinite(time) ? format.format(time) : null;
}
