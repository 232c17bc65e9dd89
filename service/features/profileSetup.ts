import { randomBytes, randomUUID } from 'node:crypto';
import { object, pipe, regex, string, uuid } from 'valibot';
import { button, type Desk, decisionButtons } from '../console.ts';
import { now, timestamp } from '../core/clock.ts';
import { html } from '../core/html.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { dropFile, keepFile, table } from '../core/store.ts';
import { fitsType } from '../core/uploads.ts';
import { reviewed } from '../reviews.ts';
import { devicesOf, digest, readDevice, refusedPhotos, refuseOthers, setupRecord } from '../riderDevices.ts';
import { forRiders } from '../sessions.ts';
import { photoAddress, users } from '../world.ts';

const mostBytes = 8_000_000;
const challengeSeconds = 300;

/** Who sent which photo: one that arrives again after a newer one changes nothing. */
const captures = table<string>('captures');
const challenges = table<{ user: string; device: string; digest: string; nonce: string; until: number }>(
  'device challenges',
);

const Photo = object({
  capture_id: pipe(string(), uuid()),
  image_base64: pipe(string(), regex(/^[A-Za-z0-9+/]+=*$/)),
});
const Asked = object({
  device_id: pipe(string(), uuid()),
  secret_hash: pipe(string(), regex(/^[\da-f]{64}$/)),
});

export const routes = [
  forRiders('POST', '/v1/rider/onboarding/status', ({ user, json, origin }) =>
    setupRecord(origin, user, json.device_id ? readDevice(json) : null),
  ),

  forRiders('POST', '/v1/rider/onboarding/photo', ({ user, json, origin }) => {
    const device = json.device_id ? readDevice(json) : null;
    refuseOthers(user, device);
    const { capture_id, image_base64 } = read(Photo, json, 'PROFILE_PHOTO_INVALID');
    if (captures.get(capture_id) && user.photo?.id !== capture_id)
      throw new Refusal(409, 'PROFILE_PHOTO_CHANGED');
    const file = { type: 'image/jpeg', bytes: Buffer.from(image_base64, 'base64') };
    if (file.bytes.length > mostBytes) throw new Refusal(413, 'PROFILE_PHOTO_TOO_LARGE');
    if (!fitsType(file)) throw new Refusal(400, 'PROFILE_PHOTO_INVALID');
    if (user.photo?.id !== capture_id) {
      if (user.photo) dropFile(user.photo.file);
      user.photo = { id: capture_id, file: keepFile(file), takenAt: timestamp() };
      captures.set(capture_id, user.id);
      refusedPhotos.delete(user.id);
    }
    return setupRecord(origin, user, device);
  }),

  forRiders('POST', '/v1/rider/onboarding/device/challenge', ({ user, json }) => {
    if (!user.photo) throw new Refusal(409, 'PROFILE_PHOTO_REQUIRED');
    const asked = read(Asked, json, 'PROFILE_DEVICE_PROOF_INVALID');
    refuseOthers(user, { id: asked.device_id, digest: asked.secret_hash });
    const id = randomUUID();
    const nonce = randomBytes(24).toString('base64url');
    const until = now() + challengeSeconds * 1000;
    challenges.set(id, { user: user.id, device: asked.device_id, digest: asked.secret_hash, nonce, until });
    return { challenge_id: id, nonce };
  }),

  forRiders('POST', '/v1/rider/onboarding/device/confirm', ({ user, json, origin }) => {
    const device = readDevice(json);
    const id = String(json.challenge_id);
    const challenge = challenges.get(id);
    challenges.delete(id);
    if (!challenge || challenge.until < now()) throw new Refusal(409, 'PROFILE_DEVICE_CHALLENGE_EXPIRED');
    const proved =
      challenge.user === user.id &&
      challenge.device === device.id &&
      challenge.digest === device.digest &&
      digest(challenge.nonce) === digest(String(json.nonce));
    if (!proved) throw new Refusal(403, 'PROFILE_DEVICE_PROOF_INVALID');
    refuseOthers(user, device);
    Object.assign(devicesOf(user), { bound: device, recovery: null });
    return setupRecord(origin, user, device);
  }),
];

reviewed('RIDER', 'photo', (user, approved, reason) => {
  if (!user.photo) throw new Refusal(404, 'PHOTO_NOT_FOUND');
  captures.delete(user.photo.id);
  if (approved) return;
  dropFile(user.photo.file);
  user.photo = null;
  refusedPhotos.set(user.id, reason);
});

export const desk: Desk = {
  decisions: () =>
    [...captures].flatMap(([capture, id]) => {
      const user = users.get(id);
      if (!user?.photo || user.photo.id !== capture) return [];
      const { email, createdAt } = user;
      const show = html`
        <b>Profile photo</b> <small>${email}</small>
        <p>
          <img src="${photoAddress('', user)}" alt="Profile photo" height="96" />
          ${decisionButtons('/local/reviews', { email, subject: 'photo' }, 'Take off your sunglasses.')}
        </p>`;
      return [{ id: capture, at: user.photo.takenAt ?? createdAt, show }];
    }),
  switches: ({ email, role, photo }) =>
    role === 'RIDER' && photo
      ? [
          button(
            'Ask for another profile photo…',
            '/local/reviews',
            { email, subject: 'photo', decision: 'reject' },
            {
              asks: {
                question: 'Why? They will read this.',
                as: 'reason',
                hint: 'Take off your sunglasses.',
              },
            },
          ),
        ]
      : [],
};
