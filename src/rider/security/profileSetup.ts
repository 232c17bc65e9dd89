import * as v from 'valibot';
import { uuid } from '../../core/answers';
import type { Answer, ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { appApi, hosts } from '../../core/build';
import { readDeviceCredential } from './deviceCredential';

const text = v.nullish(v.string());

const schema = v.pipe(
  v.looseObject({
    ok: v.literal(true),
    contract: v.literal('VURO_PROFILE_SETUP_1'),
    ready: v.literal(true),
    photo: v.looseObject({
      status: v.picklist(['MISSING', 'SAVED', 'REJECTED']),
      id: text,
      url: v.pipe(
        text,
        v.check((url) => !url || isOurs(url)),
      ),
      reason: text,
    }),
    device: v.pipe(
      v.looseObject({
        current_device_bound: v.boolean(),
        registered: v.boolean(),
        recovery_required: v.boolean(),
        recovery_status: v.nullable(v.picklist(['PENDING', 'APPROVED'])),
        recovery_id: text,
      }),
      v.check((device) => !device.current_device_bound || (device.registered && !device.recovery_required)),
    ),
    completed: v.boolean(),
  }),
  v.check(({ photo }) => photo.status !== 'SAVED' || Boolean(photo.url && v.is(uuid, photo.id))),
  v.check(
    ({ photo, device, completed }) => completed === (photo.status === 'SAVED' && device.current_device_bound),
  ),
);

/** How far a rider has come with the photo and the phone that every ride needs. */
export type ProfileSetup = v.InferOutput<typeof schema>;

function isOurs(url: string): boolean {
  const places = [new URL(appApi.base).origin, `https://${hosts.files}`];
  return places.some((place) => url.startsWith(`${place}/`));
}

export function validateProfileSetup(answer: Answer): ProfileSetup {
  const setup = v.safeParse(schema, answer);
  if (!setup.success) throw new ApiError('PROFILE_SETUP_UNAVAILABLE', 503);
  return setup.output;
}

export async function loadProfileSetup(api: Pick<ApiClient, 'request' | 'session'>): Promise<ProfileSetup> {
  const userId = api.session?.user.id;
  if (!userId) throw new ApiError('SIGN_IN_REQUIRED', 401);
  const credential = await readDeviceCredential(userId).catch(() => null);
  return validateProfileSetup(await api.request('/v1/rider/onboarding/status', 'POST', credential ?? {}));
}
