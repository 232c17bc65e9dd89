import * as v from 'valibot';
import { listOf, number, readAnswer, text } from '../core/answers';
import type { ApiClient } from '../core/apiClient';
import { type Point, validPoint } from '../core/records/trip';
import { money } from '../ui/formats/money';

const routeChangeSchema = v.looseObject({
  id: v.string(),
  job_id: text,
  /** PENDING while it waits for a decision */
  route_change_status: text,
  /** ADD_STOP for one more stop, else a new destination */
  change_kind: text,
  /** The stops as proposed, a new one last. Faulty ones stay, too, or the stop before it would pass for the new one. */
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

/** The person who asks agrees to the new fare. Only now does the other one hear of the request. */
export const sendRouteChange = (api: ApiClient, jobId: string, id: string) =>
  api.request(path(jobId, `route-changes/${encodeURIComponent(id)}/submit`), 'POST', {});

/** Accepts a change at its fare, or ends it: rejected, or withdrawn by whoever asked. */
export const answerRouteChange = (api: ApiClient, jobId: string, id: string, accept: boolean) =>
  api.request(path(jobId, `route-changes/${encodeURIComponent(id)}/resolve`), 'POST', { accept });

export const mostStops = 3;

/** Stands where the answer to a request got lost. */
export const inDoubt =
  'A previous preview result is uncertain. Checking status does not create another request.';

export const addsStop = (change: RouteChange) => change.change_kind === 'ADD_STOP';

/** Where the change leads: the added stop or the new destination, as far as it is told. */
export function proposedPlace(change: RouteChange) {
  const stop = addsStop(change) ? change.proposed_stops.at(-1) : undefined;
  const { new_dropoff_lat: lat, new_dropoff_lng: lng, new_dropoff_address: address } = change;
  return stop ?? (addsStop(change) ? null : { lat, lng, address });
}

/** What may be asked for: one more stop, or another end. */
export type Wanted = { stop: Point; destination?: undefined } | { destination: Point; stop?: undefined };

export const wantedBody = ({ stop, destination }: Wanted) =>
  stop
    ? { add_stop: stop }
    : {
        dropoff_lat: destination.lat,
        dropoff_lng: destination.lng,
        dropoff_address: destination.address,
      };

/** Whether it is this very place that the change leads to. */
export function leadsTo(change: RouteChange, { stop, destination }: Wanted): boolean {
  const { lat, lng, address } = stop ?? destination;
  const place = addsStop(change) === Boolean(stop) ? proposedPlace(change) : null;
  return place?.lat === lat && place.lng === lng && place.address === address;
}

/** Nobody agrees to a route that isn't told in full. */
export function isToldInFull(change: RouteChange): boolean {
  const places = addsStop(change) ? change.proposed_stops : [proposedPlace(change)];
  return places.length > 0 && places.every((place) => validPoint(place as Point | null));
}

/** The backend may list the request no longer. That the ride now has its fare shows that it was accepted. */
export const wasAgreed = (
  change: RouteChange,
  answered: boolean | undefined,
  price: number | null | undefined,
) =>
  change.route_change_status === 'ACCEPTED' ||
  answered === true ||
  (change.quoted_total_after_cents !== change.quoted_total_before_cents &&
    change.quoted_total_after_cents === price);

type Reader = { role: 'rider' | 'driver'; mine: boolean; price: number | null | undefined };

/**
 * Tells rider or driver how a request ended, such as "Your driver declined the stop". Empty for somebody who said no
 * themselves, and as long as nobody knows.
 */
export function endingOf(change: RouteChange, answered: boolean | undefined, reader: Reader, now: number) {
  const [what, asked] = addsStop(change) ? ['stop', 'a stop'] : ['new destination', 'a new destination'];
  if (wasAgreed(change, answered, reader.price))
    return `The ${what} is agreed. The new fare is ${money(change.quoted_total_after_cents)}.`;
  if (answered === false || !change.requester_confirmed_at) return '';
  const other = reader.role === 'driver' ? 'rider' : 'driver';
  const stays = 'Route and fare stay as they were.';
  if (change.route_change_status !== 'PENDING')
    return reader.mine
      ? `Your ${other} declined the ${what}. ${stays}`
      : `Your ${other} withdrew the request for ${asked}. ${stays}`;
  return Date.parse(change.expires_at ?? '') <= now
    ? `The request for ${asked} was not answered in time. ${stays}`
    : '';
}
