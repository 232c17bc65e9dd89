import * as v from 'valibot';
import { unclearAnswer } from './apiError';
import { freeze } from './freeze';

// Fields of answers that may be missing. An odd value costs its own field, not the record.
export const text = v.fallback(v.nullish(v.string()), undefined);
export const number = v.fallback(v.nullish(v.pipe(v.number(), v.check(isCounted))), undefined);
export const flag = v.fallback(v.nullish(v.boolean()), undefined);

/** Beyond this, numbers aren't exact any more: no real amount, distance or time gets there. */
function isCounted(value: number) {
  return Math.abs(value) <= Number.MAX_SAFE_INTEGER;
}

/** A distance or a duration. */
export const measure = v.pipe(v.number(), v.minValue(0), v.check(isCounted));

/** A latitude or longitude. */
export const degrees = v.pipe(v.number(), v.minValue(-180), v.maxValue(180));

/** Whole cents of something that is paid, not given back. */
export const cents = v.pipe(v.number(), v.safeInteger(), v.minValue(0));

/** Names one state of a record that changes: each change brings a greater one. */
export const revision = v.pipe(v.number(), v.safeInteger(), v.minValue(0));

/** A name, or an id of any form, that must say something. */
export const named = (most: number) =>
  v.pipe(
    v.string(),
    v.maxLength(most),
    v.check((text) => text.trim() !== ''),
  );

/** Texts none of which comes twice. */
export const areUnique = <T extends string>(texts: T[]) => new Set(texts).size === texts.length;

/** The backend's ids, of any version. */
export const uuid = v.pipe(v.string(), v.regex(/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i));

export const time = v.pipe(
  v.string(),
  v.check((text) => !Number.isNaN(Date.parse(text))),
);

/** The items of a list that read well: an odd one costs only itself. */
export const itemsOf = <S extends v.GenericSchema>(item: S) =>
  v.transform((items: unknown[]) =>
    items.flatMap((each): v.InferOutput<S>[] => {
      const read = v.safeParse(item, each);
      return read.success ? [read.output] : [];
    }),
  );
/** A list that may be missing. */
export const listOf = <S extends v.GenericSchema>(item: S) =>
  v.optional(v.pipe(v.fallback(v.array(v.unknown()), []), itemsOf(item)), []);

/**
 * The time at which the service answered. It is dropped, or no two answers would be equal, and each redraw the page.
 */
export const saidTime = v.optional(
  v.pipe(
    v.unknown(),
    v.transform(() => undefined),
  ),
);

/** What each schema made of an answer. While nothing changes, the client gives the same object, which is read once. */
const readings = new WeakMap<object, WeakMap<object, unknown>>();

/**
 * An answer as its schema reads it. One that doesn't fit fails, with the reader's own error if it has one. What was
 * asked for may have been done all the same.
 */
export function readAnswer<S extends v.GenericSchema>(
  schema: S,
  answer: unknown,
  failure: () => Error = () => unclearAnswer(),
): v.InferOutput<S> {
  const known = readings.get(schema) ?? new WeakMap();
  readings.set(schema, known);
  const before = known.get(Object(answer));
  if (before) return before;
  const read = v.safeParse(schema, answer);
  if (!read.success) throw failure();
  if (Object.isFrozen(answer)) known.set(Object(answer), freeze(read.output));
  return read.output;
}
