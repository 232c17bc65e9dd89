import * as v from 'valibot';
import { readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { isRefusal } from '../../core/apiError';
import { randomUUID } from '../../platform/crypto';

const filled = v.pipe(v.string(), v.nonEmpty());

const safetySchema = v.looseObject({
  /** When the rider found that driver and car are the ones that the app shows. */
  details_confirmed_at: text,
  /** The case that came of the rider's report of a wrong driver or car. */
  mismatch_case: v.fallback(v.nullish(v.looseObject({ reference: filled })), null),
});
export type PickupSafety = v.InferOutput<typeof safetySchema>;

const path = (jobId: string) => `/v1/jobs/${encodeURIComponent(jobId)}/pickup-safety`;

export const readPickupSafety = async (api: ApiClient, jobId: string): Promise<PickupSafety> =>
  readAnswer(safetySchema, await api.request(path(jobId)));

const confirmed = v.object({ ok: v.literal(true), details_confirmed_at: filled });

export async function confirmDetails(api: ApiClient, jobId: string): Promise<void> {
  if (!v.is(confirmed, await api.request(`${path(jobId)}/confirm-details`, 'POST', {})))
    throw new Error('The details confirmation was not saved. Try again before revealing the PIN.');
}

const reported = v.object({
  ok: v.literal(true),
  job_status: v.literal('CANCELLED'),
  investigation_opened: v.literal(true),
  reference: filled,
});

/** Cancels the ride and has it looked into. Nobody at a wrong car is told to refresh something first. */
export async function reportMismatch(api: ApiClient, jobId: string): Promise<void> {
  const report = { request_id: randomUUID() };
  const answer = await api.request(`${path(jobId)}/report-mismatch`, 'POST', report).catch((error) => {
    if (isRefusal(error)) throw error;
    return null;
  });
  if (!v.is(reported, answer))
    throw new Error(
      'The cancellation and safety report are not confirmed. Try again; do not enter the vehicle.',
    );
}
