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
  /** The stops as proposed; an added one is the last. None may drop out, however odd: another would pass for it. */
  proposed_stops: listOf(v.looseObject({ lat: number, lng: number, address: text })),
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
  readAnswer(answerSchema, await api.request(path(jobId, 'route-changes')));

const path = (jobId: string, rest: string) => `/v1/jobs/${encodeURIComponent(jobId)}/${rest}`;

/** Asks what another stop or destination would cost. The answer's change waits until its sender agrees. */
export const previewRouteChange = (api: ApiClient, jobId: string, wanted: object) =>
  api.request(path(jobId, 'route-change-preview'), 'POST', wanted);

/** Agrees to the fare of one's own change, which then goes to the other person. */
export const sendRouteChange = (api: ApiClient, jobId: string, id: string) =>
  api.request(path(jobId, `route-changes/${encodeURIComponent(id)}/submit`), 'POST', {});

/** Accepts a change at its fare, or ends it: rejected, or withdrawn by whoever asked. */
export const answerRouteChange = (api: ApiClient, jobId: string, id: string, accept: boolean) =>
  api.request(path(jobId, `route-changes/${encodeURIComponent(id)}/resolve`), 'POST', { accept });

export const mostStops = 3;

export const addsStop = (change: RouteChange) => change.change_kind === 'ADD_STOP';

/** Where the change leads: the added stop or the new destination, as far as it is told. */
export function proposedPlace(change: RouteChange) {
  const stop = addsStop(change) ? change.proposed_stops.at(-1) : undefined;
  const { new_dropoff_lat: lat, new_dropoff_lng: lng, new_dropoff_address: address } = change;
  return stop ?? (addsStop(change) ? null : { lat, lng, address });
}

/** What came of it shows in what is read afterwards, also when the answer was a failure or got lost. */
export async function andThen(send: () => Promise<unknown>, refresh: () => Promise<unknown>) {
  try {
    await send();
  } finally {
    await refresh();
  }
}
