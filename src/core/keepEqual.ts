/**
 * The new value, in which every part that hasn't changed is still the old object: of a list of trips, only the one that
 * changed is drawn anew. `equals` remembers what was compared, for a caller that is given the same objects repeatedly.
 */
export function keepEqual<T>(old: unknown, fresh: T, equals?: WeakMap<object, unknown>): T {
  if (Object.is(old, fresh) || !isRecord(old) || !isRecord(fresh)) return fresh;
  if (equals?.get(fresh) === old) return old as T;
  if (Array.isArray(old) !== Array.isArray(fresh)) return fresh;
  const keys = Object.keys(fresh);
  let equal = keys.length === Object.keys(old).length;
  const kept: Record<string, unknown> = Array.isArray(fresh) ? ([] as never) : {};
  for (const key of keys) {
    kept[key] = keepEqual(old[key], fresh[key], equals);
    equal &&= key in old && Object.is(kept[key], old[key]);
  }
  if (equal) equals?.set(fresh, old);
  return (equal ? old : kept) as T;
}

/** Gives what it is told, and the same object again for as long as that stays equal. */
export function createKeeper<T>() {
  let last: T | undefined;
  return (fresh: T): T => {
    last = keepEqual(last, fresh);
    return last;
  };
}

/** Lists and plain records, as they come out of JSON; anything else is compared by identity. */
function isRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === Array.prototype;
}
