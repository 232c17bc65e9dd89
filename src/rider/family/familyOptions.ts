import * as v from 'valibot';
import { beginActOf, requestFor } from '../../core/act';
import { cents, itemsOf, readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { exactTime, lowerUuid, uuid } from './familyBooking';

type Api = Pick<ApiClient, 'request' | 'epoch' | 'session'>;

export const label = v.pipe(
  v.string(),
  v.maxLength(60),
  v.check((text) => text.trim() !== ''),
);
const family = v.looseObject({ id: uuid, label, role: v.picklist(['OWNER', 'MEMBER']) });

const optionsSchema = v.looseObject({
  ok: v.literal(true),
  contract: v.literal('VURO_FAMILY_RIDES_1'),
  user_id: v.string(),
  booking_enabled: v.boolean(),
  billing_integrated: v.literal(false),
  live_location_shared: v.literal(false),
  has_more: v.boolean(),
  families: v.pipe(v.array(v.unknown()), v.maxLength(100), itemsOf(family)),
});

/** The families with which this rider may share a trip's history. */
export type FamilyRideOptions = {
  enabled: boolean;
  families: readonly v.InferOutput<typeof family>[];
  hasMore: boolean;
};

export async function readFamilyRideOptions(api: Api, owner: string): Promise<FamilyRideOptions> {
  const failure = () => new ApiError('FAMILY_RIDE_RESPONSE_INVALID');
  const act = beginActOf(api, owner);
  const answer = await api.request('/v1/me/family/ride-options');
  act.check();
  const options = readAnswer(optionsSchema, answer, failure);
  const { families } = options;
  if (options.user_id !== owner || new Set(families.map(({ id }) => id)).size < families.length)
    throw failure();
  return { enabled: options.booking_enabled, families, hasMore: options.has_more };
}

/** The priced trip for which a family's wallet would pay. */
export type FundingScope = {
  familyId: string;
  quoteId: string;
  queue: 'STANDARD' | 'PRIORITY';
  scheduledPickup: string | null;
  amountCents: number;
};

export const address = v.nullable(v.pipe(v.string(), v.maxLength(1000)));
/** What every answer about a priced trip repeats of it. */
export const tripAnswer = {
  ok: v.literal(true),
  user_id: v.string(),
  family_id: lowerUuid,
  quote_id: lowerUuid,
  queue_mode: v.string(),
  scheduled_pickup_at: v.nullable(exactTime),
  amount_cents: cents,
  currency: v.literal('ZAR'),
  server_time: exactTime,
};
type TripAnswer = v.InferOutput<v.ObjectSchema<typeof tripAnswer, undefined>>;

const reviewSchema = v.pipe(
  v.looseObject({
    ...tripAnswer,
    contract: v.literal('VURO_FAMILY_FUNDED_BOOKING_1'),
    pickup_address: address,
    dropoff_address: address,
    family_label: label,
    role: v.picklist(['OWNER', 'MEMBER']),
    quote_active: v.boolean(),
    quote_expires_at: exactTime,
    reservation_eligible: v.boolean(),
    approval_revision: v.nullable(v.pipe(v.number(), v.safeInteger(), v.minValue(1))),
    reservation_made: v.literal(false),
    creation_enabled: v.literal(false),
    settlement_integrated: v.literal(false),
    live_collection_integrated: v.literal(false),
  }),
  v.check((it) => it.reservation_eligible === (it.approval_revision !== null)),
);
export type FamilyFundingReview = v.InferOutput<typeof reviewSchema>;

/** Asks what holds for exactly this trip; an answer about another one fails. */
export async function readForTrip<R extends TripAnswer>(
  api: Api,
  owner: string,
  scope: FundingScope,
  asked: { path: string; schema: v.GenericSchema<unknown, R>; failure: string },
): Promise<R> {
  const { familyId, quoteId, queue, scheduledPickup, amountCents } = scope;
  const failure = () => new ApiError(asked.failure);
  if (!v.is(lowerUuid, familyId) || !v.is(lowerUuid, quoteId)) throw failure();
  const at = scheduledPickup ? `&scheduled_pickup_at=${encodeURIComponent(scheduledPickup)}` : '';
  const path = `/v1/me/family/${familyId}/${asked.path}?quote_id=${quoteId}&queue_mode=${queue}${at}`;
  const answer = readAnswer(asked.schema, await requestFor(api, owner, path), failure);
  const instant = (time: string | null) => time && Date.parse(time);
  const same =
    answer.user_id === owner &&
    answer.family_id === familyId &&
    answer.quote_id === quoteId &&
    answer.queue_mode === queue &&
    answer.amount_cents === amountCents &&
    instant(answer.scheduled_pickup_at) === instant(scheduledPickup);
  if (!same) throw failure();
  return answer;
}

/** What the family's owner has approved for exactly this trip. Nothing is reserved by reading it. */
export const readFamilyFundingReview = (api: Api, owner: string, scope: FundingScope) =>
  readForTrip(api, owner, scope, {
    ...{ path: 'funding-review', schema: reviewSchema, failure: 'FAMILY_FUNDING_RESPONSE_INVALID' },
  });
