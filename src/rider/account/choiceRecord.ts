import * as v from 'valibot';
import { requestFor } from '../../core/act';
import { readAnswer, time } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';

/** What a rider has switched on and off, on whatever phone. */
export type Choices<K extends string> = {
  owner: string;
  /** Goes up with every change: one that was made on an older revision is refused. */
  revision: number;
  updatedAt: string | null;
  values: Record<K, boolean>;
};

export type ChoiceRecord<K extends string> = {
  read(api: ApiClient, owner: string): Promise<Choices<K>>;
  /** Changes one choice, and no other. */
  write(api: ApiClient, base: Choices<K>, key: K, value: boolean): Promise<Choices<K>>;
};

type Kind<K extends string> = {
  path: string;
  contract: string;
  keys: readonly K[];
  /** The error code for an answer that isn't this record. */
  failure: string;
  /** What the answer has to say beside the choices. */
  more?: v.ObjectEntries;
};

export function choiceRecord<const K extends string>({
  path,
  contract,
  keys,
  failure,
  more,
}: Kind<K>): ChoiceRecord<K> {
  const values = v.strictObject(Object.fromEntries(keys.map((key) => [key, v.boolean()])));

  function clean(answer: unknown, owner: string): Choices<K> {
    const schema = v.looseObject({
      ...more,
      ok: v.literal(true),
      contract: v.literal(contract),
      snapshot: v.looseObject({
        user_id: v.literal(owner),
        revision: v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(2147483647)),
        updated_at: v.nullable(time),
        values,
      }),
    });
    const { snapshot } = readAnswer(schema, answer, () => new ApiError(failure));
    const { revision, updated_at: updatedAt } = snapshot;
    return { owner, revision, updatedAt, values: snapshot.values as Record<K, boolean> };
  }

  return {
    read: async (api, owner) => clean(await requestFor(api, owner, path), owner),

    async write(api, base, key, value) {
      const body = { expected_revision: base.revision, changes: { [key]: value } };
      const saved = clean(await requestFor(api, base.owner, path, 'PATCH', body), base.owner);
      if (saved.revision < base.revision || saved.values[key] !== value) throw new ApiError(failure);
      return saved;
    },
  };
}
