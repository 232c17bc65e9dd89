import * as v from 'valibot';
import { isOwnPhoto } from '../../core/photoAddress';
import { ratingText } from '../../ui/formats/rating';

export type RiderMenuRating =
  | { state: 'RATED'; score: number; count?: number }
  | { state: 'UNRATED'; count: 0 }
  | { state: 'UNAVAILABLE' };

export type RiderMenuProfile = {
  /** The id of the user whom this describes. */
  owner: string;
  name: string;
  photo: string | null;
  rating: RiderMenuRating;
};

export type LoadState = 'loading' | 'ready' | 'error';

// To valibot a list is an object too.
const record = v.pipe(
  v.unknown(),
  v.check((value) => !Array.isArray(value)),
);
const name = v.fallback(
  v.pipe(
    v.string(),
    v.transform((text) => text.trim().slice(0, 160)),
  ),
  '',
);

const schema = (owner: string) =>
  v.looseObject({
    ok: v.literal(true),
    user: v.pipe(record, v.looseObject({ id: v.literal(owner) })),
    roles: v.pipe(v.array(v.unknown()), v.includes('RIDER')),
    profile: v.pipe(
      record,
      v.looseObject({
        display_name: name,
        first_name: name,
        profile_photo_url: v.fallback(v.pipe(v.string(), v.maxLength(8192), v.trim()), ''),
        profile_photo_added: v.optional(v.unknown()),
      }),
    ),
    verification: v.fallback(v.pipe(record, v.looseObject({ profile_photo_verified: v.unknown() })), {
      profile_photo_verified: false,
    }),
    reputation: v.optional(v.unknown()),
  });

/** What the side menu shows of the signed-in account; an answer about anybody else fails. */
export function cleanRiderMenuProfile(account: unknown, owner: string): RiderMenuProfile {
  const read = v.safeParse(schema(owner), account);
  if (!read.success) throw new Error('Account could not be confirmed');
  const { profile, verification, reputation } = read.output;
  const shown = profile.profile_photo_added === true || verification.profile_photo_verified === true;
  const photo = profile.profile_photo_url;
  return {
    owner,
    name: profile.display_name || profile.first_name || 'Your account',
    photo: shown && isOwnPhoto(photo) ? photo : null,
    rating: riderMenuRating(reputation),
  };
}

export function riderMenuRating(reputation: unknown): RiderMenuRating {
  if (typeof reputation !== 'object' || reputation === null || Array.isArray(reputation))
    return { state: 'UNAVAILABLE' };
  const { rating_count, public_rating } = reputation as Record<string, unknown>;
  const count = numeric(rating_count);
  if (count === 0) return { state: 'UNRATED', count };
  const known = Number.isSafeInteger(count) && (count as number) > 0;
  if (rating_count != null && !known) return { state: 'UNAVAILABLE' };
  const score = numeric(public_rating);
  if (score === undefined || score < 1 || score > 5) return { state: 'UNAVAILABLE' };
  return known ? { state: 'RATED', score, count } : { state: 'RATED', score };
}

/** Numbers also come as texts with a decimal point. */
function numeric(value: unknown): number | undefined {
  if (typeof value === 'string' && /^\d+(\.\d+)?$/.test(value)) return Number(value);
  return Number.isFinite(value) ? (value as number) : undefined;
}

export function menuRatingLabel(rating: RiderMenuRating | null | undefined, loading = false): string {
  if (rating?.state === 'RATED') return `${ratingText(rating.score)} / 5`;
  if (rating?.state === 'UNRATED') return 'Not rated yet';
  return loading ? 'Checking rating…' : 'Rating unavailable';
}
