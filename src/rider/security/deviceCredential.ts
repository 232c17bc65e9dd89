import * as v from 'valibot';
import { uuid } from '../../core/answers';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { newSecret } from '../../core/secret';
import { randomUUID } from '../../platform/crypto';

const schema = v.looseObject({
  device_id: uuid,
  /** 32 random bytes in hexadecimal digits. Whoever has them can act as this phone. */
  device_secret: v.pipe(v.string(), v.regex(/^[\da-f]{64}$/)),
});

/** By which the backend knows this installation as the phone that belongs to the rider's account. */
export type DeviceCredential = v.InferOutput<typeof schema>;

const key = (userId: string) => `vuro.rider.profile-device.v1.${userId}`;

export async function readDeviceCredential(userId: string): Promise<DeviceCredential | null> {
  const saved = await readLocalValue(key(userId));
  if (!saved) return null;
  const credential = v.safeParse(v.pipe(v.string(), v.parseJson(), schema), saved);
  if (credential.success) return credential.output;
  throw new Error('This phone’s saved security credential could not be read. Use device recovery.');
}

const preparing = new Map<string, Promise<DeviceCredential>>();

/**
 * The saved credential, or a new one. One that can't be read is replaced only where the caller says so: the
 * account may still be bound to it.
 */
export function prepareDeviceCredential(
  userId: string,
  { replaceUnreadable = false } = {},
): Promise<DeviceCredential> {
  const running = preparing.get(userId);
  if (running) return running;
  const made = prepare(userId, replaceUnreadable).finally(() => preparing.delete(userId));
  preparing.set(userId, made);
  return made;
}

async function prepare(userId: string, replaceUnreadable: boolean): Promise<DeviceCredential> {
  const saved = await readDeviceCredential(userId).catch((error) => {
    if (replaceUnreadable) return null;
    throw error;
  });
  if (saved) return saved;
  const credential = { device_id: randomUUID(), device_secret: newSecret() };
  await writeLocalValue(key(userId), JSON.stringify(credential));
  return credential;
}
