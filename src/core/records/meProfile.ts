import * as v from 'valibot';
import { readAnswer, text } from '../answers';
import type { Answer, ApiClient } from '../apiClient';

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

export const meProfile = (answer: Answer): MeProfile => readAnswer(schema, answer);

export const readMe = async (api: Pick<ApiClient, 'request'>): Promise<MeProfile> =>
  meProfile(await api.request('/v1/me'));
