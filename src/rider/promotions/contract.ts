import * as v from 'valibot';
import { uuid } from '../../core/answers';

// What the answers about codes are made of.

/** The ids in answers about codes are UUIDs of versions 1 to 5. */
export const id = v.pipe(uuid, v.regex(/^.{14}[1-5].{4}[89ab]/i));

export const words = (most: number) =>
  v.pipe(
    v.string(),
    v.maxLength(most),
    v.check((text) => text.trim() !== ''),
  );

/** At most a hundred, none of them twice. */
export const listed = <S extends v.GenericSchema<unknown, { id: string }>>(item: S) =>
  v.pipe(
    v.array(item),
    v.maxLength(100),
    v.check((items) => areDifferent(items)),
  );

export const areDifferent = (items: readonly { id: string }[]) =>
  new Set(items.map((item) => item.id)).size === items.length;

/** What every outcome says of the request that it belongs to. */
export const outcomeOf = (contract: string, { owner, requestId }: { owner: string; requestId: string }) => ({
  ok: v.literal(true),
  contract: v.literal(contract),
  user_id: v.literal(owner),
  request_id: v.literal(requestId),
});
