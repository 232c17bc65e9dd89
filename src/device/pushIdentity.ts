import * as v from 'valibot';
import { appRole } from '../core/build';
import { readLocalValue, writeLocalValue } from '../core/localStore';
import { randomUUID } from '../platform/crypto';

const key = `vuro.${appRole}.push.identity.v1`;
const text = v.pipe(v.string(), v.nonEmpty());
const schema = v.object({ installationId: text, installationSecret: text });

/** By which the backend knows this phone, whoever is signed in. */
export type PushIdentity = v.InferOutput<typeof schema>;

/** Nothing when the phone was never registered; fails when what was saved can't be read. */
export async function savedPushIdentity(): Promise<PushIdentity | null> {
  const saved = await readLocalValue(key);
  return saved === null ? null : v.parse(v.pipe(v.string(), v.parseJson(), schema), saved);
}

export async function pushIdentity(): Promise<PushIdentity> {
  const saved = await savedPushIdentity().catch((error) => {
    // A damaged record is of no use to anyone; a store that can't be read now may be readable later.
    if (v.isValiError(error)) return null;
    throw error;
  });
  if (saved) return saved;
  const made = { installationId: randomUUID(), installationSecret: `${randomUUID()}-${randomUUID()}` };
  await writeLocalValue(key, JSON.stringify(made));
  return made;
}
