import * as v from 'valibot';
import { cents, number, readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { wasLost } from '../../core/apiError';
import { isAtPickup, nextStop } from '../../core/records/trip';
import type { PollingState } from '../../core/usePolling';
import { reportPosition } from '../../trip/reportPosition';
import type { JobDetail } from '../../trip/tripRecords';

const farePreviewSchema = v.looseObject({
  can_complete: v.optional(v.unknown()),
  final_total_cents: cents,
  waiting_fee_cents: number,
  stop_wait_fee_cents: number,
});
/** Whether the ride may be completed, and the fare that this would fix. */
export type FarePreview = v.InferOutput<typeof farePreviewSchema>;

export const readFarePreview = async (api: ApiClient, jobId: string): Promise<FarePreview> =>
  readAnswer(farePreviewSchema, await api.request(`/v1/jobs/${encodeURIComponent(jobId)}/fare-preview`));

type PreviewPoll = PollingState<FarePreview | null>;

export const mayComplete = ({ data, error, updatedAt }: ReturnType<PreviewPoll['peek']>, now: number) =>
  data?.can_complete === true && !error && now - updatedAt <= 20_000;

export const stepPath = (jobId: string, step: string) =>
  `/v1/driver/jobs/${encodeURIComponent(jobId)}/${step}`;

/** Completes the ride at the fare that the driver saw as they slid, and at no other. */
export async function completeRide(
  api: ApiClient,
  jobId: string,
  seen: FarePreview | null | undefined,
  refreshPreview: PreviewPoll['refresh'],
): Promise<void> {
  await reportPosition(api);
  const preview = await refreshPreview();
  if (preview?.can_complete !== true)
    throw new Error('The ride is not ready to complete. Review the updated trip.');
  if (preview.final_total_cents !== seen?.final_total_cents)
    throw new Error('The final fare changed. Check the updated amount and slide again.');
  await api.request(stepPath(jobId, 'complete'), 'POST', {});
}

/** Where the driver heads: for the pickup, then for each stop, then for the destination. */
export const headsFor = ({ job, stops }: Pick<JobDetail, 'job' | 'stops'>) =>
  job.job_status === 'IN_PROGRESS'
    ? (nextStop(stops) ?? { lat: job.dropoff_lat, lng: job.dropoff_lng, address: job.dropoff_address })
    : { lat: job.pickup_lat, lng: job.pickup_lng, address: job.pickup_address };

/** How far the driver has brought the ride. When the rider reveals the PIN, the status changes, but this doesn't. */
export const standing = ({ job, stops }: JobDetail) =>
  [
    isAtPickup(job) || job.job_status,
    Boolean(job.start_pin_verified_at),
    ...stops.map((stop) => stop.stop_status),
  ].join();

/** Whether a step that seemed to fail was carried out all the same: only its answer was lost. */
export const wentThrough = (failure: unknown, before: JobDetail, after: JobDetail | undefined) =>
  wasLost(failure) && Boolean(after && standing(after) !== standing(before));
