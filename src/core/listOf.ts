import * as v from 'valibot';

/** A list in which one odd item costs only itself; anything that is no list reads as an empty one. */
export const listOf = <S extends v.GenericSchema>(item: S) =>
  v.pipe(
    v.fallback(v.array(v.unknown()), []),
    v.transform((items) =>
      items.flatMap((each): v.InferOutput<S>[] => {
        const read = v.safeParse(item, each);
        return read.success ? [read.output] : [];
      }),
    ),
  );
