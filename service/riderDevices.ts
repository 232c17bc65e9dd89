import { createHash } from 'node:crypto';
import { object, pipe, regex, string, uuid } from 'valibot';
import { read } from './core/read.ts';
import { Refusal } from './core/refusal.ts';
import { table } from './core/store.ts';
import { photoAddress, type User } from './world.ts';

// Which phone belongs to a rider's account. The secrets of phones are kept as digests.

export type Device = { id: string; digest: string };

type Held = {
  bound: Device | null;
  /** A new phone whose owner reads the account's e-mails, on the way to taking the old one's place. */
  recovery: (Device & { request: string; until: number; verified: boolean }) | null;
};

const held = table<Held>('rider devices');
export const devicesOf = (user: User) => held.of(user.id, () => ({ bound: null, recovery: null }));

/** Why the last photo was refused, if the reviewer said so. */
export const refusedPhotos = table<string | null>('refused photos');

const Credential = object({
  device_id: pipe(string(), uuid()),
  device_secret: pipe(string(), regex(/^[\da-f]{64}$/)),
});

export const digest = (secret: string) => createHash('sha256').update(secret).digest('hex');

export function readDevice(json: Record<string, unknown>): Device {
  const sent = read(Credential, json, 'PROFILE_DEVICE_PROOF_INVALID');
  return { id: sent.device_id, digest: digest(sent.device_secret) };
}

export const isSame = (one: Device | null | undefined, other: Device | null) =>
  Boolean(one && other) && one?.id === other?.id && one?.digest === other?.digest;

/** The one phone that may change this account's photo or be linked to it. */
export function mayAct(user: User, device: Device | null): boolean {
  const { bound, recovery } = devicesOf(user);
  if (user.anyDevice || !bound || isSame(bound, device)) return true;
  return recovery?.verified === true && isSame(recovery, device);
}

export function refuseOthers(user: User, device: Device | null) {
  if (!mayAct(user, device)) throw new Refusal(409, 'PROFILE_DEVICE_RECOVERY_REQUIRED');
}

/** How far this rider has come, as the phone that asks sees it. */
export function setupRecord(origin: string, user: User, device: Device | null) {
  const { bound, recovery } = devicesOf(user);
  const isBound = user.anyDevice || isSame(bound, device);
  const asked = isSame(recovery, device) ? recovery : null;
  const reason = refusedPhotos.get(user.id);
  return {
    contract: 'VURO_PROFILE_SETUP_1',
    ready: true,
    photo: user.photo
      ? { status: 'SAVED', id: user.photo.id, url: photoAddress(origin, user) }
      : { status: reason === undefined ? 'MISSING' : 'REJECTED', reason },
    device: {
      current_device_bound: isBound,
      registered: user.anyDevice || bound !== null,
      recovery_required: !mayAct(user, device),
      recovery_status: isBound || !asked ? null : asked.verified ? 'APPROVED' : 'PENDING',
      recovery_id: asked?.request,
    },
    completed: user.photo !== null && isBound,
  };
}
