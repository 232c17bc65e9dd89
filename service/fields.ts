import {
  check,
  custom,
  isoTimestamp,
  maxLength,
  maxValue,
  minLength,
  minValue,
  number,
  object,
  pipe,
  regex,
  string,
  toLowerCase,
  transform,
  trim,
} from 'valibot';
import { now } from './core/clock.ts';

// Readers of what people type, shared by the areas.

export const email = pipe(
  string(),
  trim(),
  toLowerCase(),
  maxLength(254),
  regex(/^[^\s@]+@[^\s@]+\.[^\s@]+$/),
);

/** "+27" and nine digits; a mobile number begins with 6, 7 or 8. */
export const mobile = pipe(string(), regex(/^\+27[678]\d{8}$/));

export const shortText = pipe(
  string(),
  transform((text) => text.trim().replace(/\s+/g, ' ')),
  check((text) => text.length > 0 && text.length <= 160 && !/\p{Cc}/u.test(text)),
);

const degrees = (most: number) => pipe(number(), minValue(-most), maxValue(most));

/** One without a zone would mean another time on every machine. */
export const instant = pipe(string(), isoTimestamp());

/** A place as people name it. */
export const point = object({
  lat: degrees(90),
  lng: degrees(180),
  address: pipe(string(), trim(), minLength(1), maxLength(500)),
});

const isDate = (value: unknown): value is string =>
  typeof value === 'string' &&
  /^\d{4}-\d\d-\d\d$/.test(value) &&
  new Date(`${value}T00:00Z`).toJSON()?.startsWith(value);

export const pastDate = custom<string>((value) => isDate(value) && Date.parse(value) < now());

/** The last day on which something holds, which may be today. */
export const expiry = custom<string>((value) => isDate(value) && Date.parse(value) > now() - 86_400_000);
