import * as v from 'valibot';
import type { Answer, ApiClient } from './apiClient';
import { ApiError } from './apiError';

// An odd value costs its own field, not the whole account.
const text = v.fallback(v.nullish(v.string()), undefined);
const any = v.optional(v.unknown());

const schema = v.looseObject({
  roles: v.array(v.unknown()),
  user: v.fallback(v.looseObject({ id: text, email: text }), {}),
  profile: v.fallback(
    v.looseObject({
      display_name: text,
      first_name: text,
      last_name: text,
      phone_e164: text,
      verification_level: text,
      profile_photo_url: text,
      profile_photo_path: text,
      profile_photo_added: any,
    }),
    {},
  ),
  verification: v.fallback(v.looseObject({ profile_photo_verified: any, overall_status: text }), {}),
  onboarding: v.fallback(v.looseObject({ contact_phone_required: any }), {}),
  reputation: v.fallback(v.looseObject({ completed_jobs: any, public_rating: any }), {}),
});

/** The signed-in account. */
export type MeProfile = v.InferOutput<typeof schema>;

export function meProfile(answer: Answer): MeProfile {
  const account = v.safeParse(schema, answer);
  if (!account.success) throw new ApiError('INVALID_SERVER_RESPONSE', 200);
  return account.output;
}

export const readMe = async (api: ApiClient): Promise<MeProfile> => meProfile(await api.request('/v1/me'));
