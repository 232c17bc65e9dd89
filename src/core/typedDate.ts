/** A date typed as day, month and year: how it reads, and "YYYY-MM-DD" once it names a real day since 1900. */
export function parseDate(text: string): { display: string; iso: string } {
  const parts = text.split('/', 3).map((part) => part.replace(/[^0-9]/g, ''));
  // What the last part can't hold begins the next one; a digit that is corrected in an earlier part moves nothing.
  let rest = parts.pop() ?? '';
  for (const length of [2, 2, 4].slice(parts.length)) {
    parts.push(rest.slice(0, length));
    rest = rest.slice(length);
  }
  const [day = '', month = '', year = ''] = parts.map((part, at) => part.slice(0, at === 2 ? 4 : 2));
  const display = [day, month, year].join(' / ').replace(/( \/ )+$/, '');
  const date = `${year}-${month}-${day}`;
  const time = date.length === 10 && Number(year) >= 1900 ? Date.parse(`${date}T00:00:00Z`) : Number.NaN;
  // Some engines read 31 February as a day in March.
  const real = !Number.isNaN(time) && new Date(time).toISOString().startsWith(date);
  return { display, iso: real ? date : '' };
}

/** A stored "YYYY-MM-DD" as a date field shows it; anything else is empty. */
export function displayDate(iso: string | null | undefined): string {
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)$/.exec(iso ?? '') ?? [];
  return year ? `${day} / ${month} / ${year}` : '';
}
