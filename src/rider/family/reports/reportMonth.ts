const saOffset = 2 * 3_600_000;

/** The South African month of an instant, as "2027-03". */
export const monthOf = (instant: string) =>
  new Date(Date.parse(instant) + saOffset).toISOString().slice(0, 7);

/** From noon, so that no time zone leads into another month. */
export function monthBeside(month: string, step: 1 | -1): string {
  const day = new Date(`${month}-01T12:00:00Z`);
  day.setUTCMonth(day.getUTCMonth() + step);
  return day.toISOString().slice(0, 7);
}

export const monthName = (month: string) =>
  new Intl.DateTimeFormat('en-ZA', {
    month: 'long',
    year: 'numeric',
    timeZone: 'Africa/Johannesburg',
  }).format(Date.parse(`${month}-01T10:00:00Z`));

export const firstMonth = '2000-01';
