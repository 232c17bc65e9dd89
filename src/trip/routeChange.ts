import * as v from 'valibot';
import { listOf, number, readAnswer, text } from '../core/answers';
import type { ApiClient } from '../core/apiClient';

const routeChangeSchema = v.looseObject({
  id: v.string(),
  job_id: text,
  /** PENDING while it waits for a decision */
  route_change_status: text,
  /** ADD_STOP for one more stop, else a new destination */
  change_kind: text,
  /** The stops as proposed; an added one is the last. */
  proposed_stops: listOf(v.looseObject({ lat: v.number(), lng: v.number(), address: v.string() })),
  new_dropoff_lat: number,
  new_dropoff_lng: number,
  new_dropoff_address: text,
  quoted_total_before_cents: number,
  quoted_total_after_cents: number,
  transport_fare_delta_cents: number,
  expires_at: text,
  requested_by_user_id: text,
  /** When the person who asks agreed to the fare and sent the request on. */
  requester_confirmed_at: text,
});
/** A stop or a new destination that one person asks for and the other has to accept. */
export type RouteChange = v.InferOutput<typeof routeChangeSchema>;

const answerSchema = v.looseObject({
  ok: v.literal(true),
  job_id: text,
  route_changes: listOf(routeChangeSchema),
});
export type RouteChanges = v.InferOutput<typeof answerSchema>;

export const readRouteChanges = async (api: ApiClient, jobId: string): Promise<RouteChanges> =>
  readAnswer(answerSchema, await api.request(`/v1/jobs/${encodeURIComponent(jobId)}/route-changes`));
