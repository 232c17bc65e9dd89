import * as v from 'valibot';
import { requestFor } from '../../../core/act';
import { cents, readAnswer, time } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { steadyNow } from '../../../platform/steadyClock';
import { lowerUuid } from '../familyBooking';

type Reason = { reason_code: string; reason: string };
const lifetime = 30_000;
const some = v.pipe(cents, v.minValue(1));
const movesNothing = { creation_enabled: v.literal(false), live_collection_integrated: v.literal(false) };
const path = (jobId: string) => `/v1/jobs/${encodeURIComponent(jobId)}`;

const cancellation = (jobId: string) =>
  v.pipe(
    v.object({
      ok: v.literal(true),
      can_cancel: v.literal(true),
      payment_method: v.literal('FAMILY_WALLET'),
      currency: v.literal('ZAR'),
      cancellation_fee_cents: cents,
      driver_compensation_cents: cents,
      family_wallet: v.object({
        contract: v.literal('VURO_FAMILY_CANCELLATION_1'),
        job_id: v.literal(jobId),
        currency: v.literal('ZAR'),
        disposition: v.picklist(['RETURN_ALL', 'SETTLE_RESERVED', 'REVIEW_REQUIRED']),
        reserved_cents: some,
        cancellation_fee_cents: cents,
        driver_compensation_cents: cents,
        platform_retained_cents: cents,
        returned_cents: v.nullable(cents),
        reason: v.nullable(v.picklist(['ABOVE_RESERVED_LIMIT', 'FARE_AUTHORITY_REQUIRED', 'WALLET_REVIEW'])),
        read_only: v.literal(true),
        ...movesNothing,
      }),
    }),
    v.check(({ family_wallet: it, ...shown }) => {
      const { cancellation_fee_cents: fee, driver_compensation_cents: driver, returned_cents: back } = it;
      const isSame = fee === shown.cancellation_fee_cents && driver === shown.driver_compensation_cents;
      if (!isSame || fee !== driver + it.platform_retained_cents) return false;
      if (it.disposition === 'REVIEW_REQUIRED') return back === null && it.reason !== null;
      const adds = back !== null && it.reserved_cents === fee + back;
      return adds && it.reason === null && (it.disposition === 'RETURN_ALL') === (fee === 0);
    }),
    v.transform((answer) => answer.family_wallet),
  );
/** What cancelling costs the family now, and what comes back to its owner. */
export type FamilyCancellation = v.InferOutput<ReturnType<typeof cancellation>>;

const started = (jobId: string, { reason_code, reason }: Reason) =>
  v.object({
    ok: v.literal(true),
    preview: v.object({
      id: lowerUuid,
      job_id: v.literal(jobId),
      actor_role: v.literal('RIDER'),
      reason_code: v.literal(reason_code),
      reason_text: reason ? v.literal(reason) : v.null(),
      // VURO always reviews these fares first.
      disposition: v.literal('REVIEW_PENDING'),
      expires_at: time,
      fare: v.nullable(v.object({ final_total_cents: cents })),
    }),
  });

const ending = (owner: string, jobId: string, previewId: string) =>
  v.pipe(
    v.object({
      ok: v.literal(true),
      contract: v.literal('VURO_FAMILY_EARLY_ENDING_1'),
      user_id: v.literal(owner),
      job_id: v.literal(jobId),
      preview_id: v.literal(previewId),
      expires_at: time,
      server_time: time,
      recorded_cents: v.nullable(cents),
      reserved_cents: v.nullable(some),
      currency: v.literal('ZAR'),
      review_first: v.literal(true),
      payment_confirmed: v.literal(false),
      ...movesNothing,
    }),
    v.transform((answer) => ({
      ...answer,
      left: Date.parse(answer.expires_at) - Date.parse(answer.server_time),
    })),
    v.check(({ left }) => left > 0 && left <= lifetime),
  );
/** What is known of the fare before VURO has reviewed it. */
export type FamilyEnding = v.InferOutput<ReturnType<typeof ending>>;

/** `until` by the phone's steady clock. */
export type EndingReview = { until: number } & (
  | { cancellation: FamilyCancellation; ending?: undefined }
  | { ending: FamilyEnding; cancellation?: undefined }
);

type Asked = { api: Pick<ApiClient, 'request' | 'epoch' | 'session'>; owner: string; jobId: string };

export async function reviewCancellation({ api, owner, jobId }: Asked): Promise<EndingReview> {
  const answer = await requestFor(api, owner, `${path(jobId)}/family-cancellation-preview`);
  const failure = () => new ApiError('FAMILY_CANCELLATION_PREVIEW_INVALID');
  return { cancellation: readAnswer(cancellation(jobId), answer, failure), until: steadyNow() + lifetime };
}

export async function reviewEnding(
  { api, owner, jobId }: Asked,
  reason: Reason,
  reviewOnly = false,
): Promise<EndingReview> {
  const failure = () => new ApiError('FAMILY_ENDING_PREVIEW_INVALID');
  const body = { ...reason, review_only: reviewOnly };
  const begun = await requestFor(api, owner, `${path(jobId)}/ending-preview`, 'POST', body);
  const { id } = readAnswer(started(jobId, reason), begun, failure).preview;
  // Counted from before the question: a slow line leaves less time to decide, and a wrong clock changes nothing.
  const asked = steadyNow();
  const answer = await requestFor(api, owner, `${path(jobId)}/family-ending-previews/${id}`);
  const review = readAnswer(ending(owner, jobId, id), answer, failure);
  const until = asked + review.left;
  if (steadyNow() >= until) throw new ApiError('ENDING_PREVIEW_STALE');
  return { ending: review, until };
}
