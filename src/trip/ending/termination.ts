import * as v from 'valibot';
import { cents, number, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { hasStatus, wasLost } from '../../core/apiError';
import type { Job } from '../../core/records/trip';
import { serviceNow } from '../../core/serviceTime';
import { money } from '../../ui/formats/money';
import { reportPosition } from '../reportPosition';
import { readJobDetail } from '../tripRecords';

export type TripRole = 'rider' | 'driver';

const cancellationSchema = v.looseObject({
  can_cancel: v.optional(v.unknown()),
  cancellation_fee_cents: cents,
});
/** What cancelling costs now. */
export type CancellationPreview = v.InferOutput<typeof cancellationSchema>;

const endingSchema = v.looseObject({
  preview: v.looseObject({
    id: v.string(),
    expires_at: text,
    /** REVIEW_PENDING when VURO has to work the fare out first */
    disposition: text,
    fare: v.fallback(
      v.nullish(
        v.looseObject({
          final_total_cents: cents,
          distance_meters: number,
          booking_fee_cents: number,
          priority_surcharge_cents: number,
          waiting_fee_cents: number,
          stop_wait_fee_cents: number,
          actual_tolls_cents: number,
        }),
      ),
      null,
    ),
  }),
});
/** What ending the ride here costs. */
export type EndingPreview = v.InferOutput<typeof endingSchema>['preview'];

export const calculatedFare = (fare: NonNullable<EndingPreview['fare']>) => {
  const way = fare.distance_meters;
  const kilometres = typeof way === 'number' ? ` · ${(way / 1000).toFixed(2)} km recorded` : '';
  return `Calculated fare: ${money(fare.final_total_cents)}${kilometres}`;
};

/** What a person reads before the ride ends; `until` by the service's time. */
export type TerminationPreview =
  | { cancellation: CancellationPreview; ending?: undefined }
  | { ending: EndingPreview; until: number; cancellation?: undefined };

const lifetime = 30_000;

/** A price holds for half a minute. A phone with a wrong clock counts that itself, or it could never end a ride. */
export function previewUntil(expiresAt: string | null | undefined, now: number): number {
  const left = Date.parse(expiresAt ?? '') - now;
  return now + (left > 0 && left <= lifetime ? left : lifetime);
}

type Ride = Pick<Job, 'id' | 'job_status'>;
type GivenReason = { reason_code: string; reason: string };

const path = (job: Ride) => `/v1/jobs/${encodeURIComponent(job.id)}`;
export const endsEarly = (job: Pick<Job, 'job_status'>) => job.job_status === 'IN_PROGRESS';

export async function previewTermination(
  api: ApiClient,
  job: Ride,
  role: TripRole,
  reason: GivenReason,
  reviewOnly = false,
): Promise<TerminationPreview> {
  if (endsEarly(job)) {
    // The fare depends on where the car is. Without a position, VURO works it out later.
    if (role === 'driver' && !reviewOnly) await reportPosition(api).catch(() => undefined);
    const body = { ...reason, review_only: reviewOnly };
    const answer = await api.request(`${path(job)}/ending-preview`, 'POST', body);
    const ending = readAnswer(endingSchema, answer).preview;
    return { ending, until: previewUntil(ending.expires_at, serviceNow()) };
  }
  if (role === 'driver') return { cancellation: { can_cancel: true, cancellation_fee_cents: 0 } };
  const answer = await api.request(`${path(job)}/cancellation-preview`);
  return { cancellation: readAnswer(cancellationSchema, answer) };
}

const unanswered =
  'Connection interrupted. If this went through, the page changes by itself. If it stays, review and confirm again.';

/** Ends the ride as previewed. True if the driver gave it up before it began: then it is no longer theirs. */
export async function confirmTermination(
  api: ApiClient,
  job: Ride,
  role: TripRole,
  reason: GivenReason,
  { ending, cancellation }: TerminationPreview,
): Promise<boolean> {
  const own = role === 'driver' ? path(job).replace('/v1/', '/v1/driver/') : path(job);
  const releases = role === 'driver' && !ending;
  try {
    await (ending
      ? api.request(`${path(job)}/end-early`, 'POST', { preview_id: ending.id })
      : api.request(`${own}/cancel`, 'POST', {
          ...reason,
          expected_fee_cents: cancellation.cancellation_fee_cents,
        }));
    return releases;
  } catch (error) {
    // If only the answer got lost, the ride has ended all the same.
    const end = wasLost(error) ? await endThatShows(api, own) : null;
    if (!end || (end === 'gone' && !releases)) throw wasLost(error) ? new Error(unanswered) : error;
    return end === 'gone';
  }
}

/**
 * Whether the ride has ended, asked after a lost answer. A driver who gave it up can't read it any more: it is `gone`.
 * If the rider had cancelled just before, the driver still can, and reads of the fee.
 */
const endThatShows = (api: ApiClient, own: string): Promise<'over' | 'gone' | null> =>
  api.request(own).then(
    (answer) => {
      const { job_status } = readJobDetail(answer).job;
      return job_status === 'CANCELLED' || job_status === 'ENDED_EARLY' ? 'over' : null;
    },
    (error) => (hasStatus(error, 403) || hasStatus(error, 404) ? 'gone' : null),
  );
