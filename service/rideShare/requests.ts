import { randomUUID } from 'node:crypto';
import { now, timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { tellRider } from '../riderNews.ts';
import { checkRider, isRiding } from '../trip/booking.ts';
import { shareMinutes } from '../trip/pricing.ts';
import { quoteOf } from '../trip/quotes.ts';
import type { User } from '../world.ts';
import { match } from './matching.ts';
import { requests, type ShareRequest } from './records.ts';

/** Begins to look for somebody who goes the same way. Asked again, it is still the same request. */
export function requestShare(rider: User, quoteId: unknown): ShareRequest {
  const quote = quoteOf(rider, quoteId);
  const known = quote && requests.values().find((each) => each.quote_id === quote.id);
  if (known) return known;
  if (!quote || Date.parse(quote.expires_at) <= now()) throw new Refusal(409, 'QUOTE_EXPIRED');
  if (!quote.ride_share) throw new Refusal(400, 'INVALID_REQUEST');
  // Somebody who is on a ride is refused, and gives the request up. A copy of it may still be on its way: ending the
  // price keeps that from booking a shared ride once the other one is over.
  if (isRiding(rider)) quote.expires_at = timestamp();
  checkRider(rider);
  const request: ShareRequest = {
    id: randomUUID(),
    quote_id: quote.id,
    rider_user_id: rider.id,
    status: 'WAITING',
    group_id: null,
    created_at: timestamp(),
    match_deadline_at: timestamp(now() + shareMinutes * 60_000),
    pickup_lat: quote.pickup_lat,
    pickup_lng: quote.pickup_lng,
    pickup_address: quote.pickup_address,
    dropoff_lat: quote.dropoff_lat,
    dropoff_lng: quote.dropoff_lng,
    dropoff_address: quote.dropoff_address,
    vehicle_tier_code: quote.vehicle_tier_code,
    passenger_count: quote.passenger_count,
    rider_total_cents: quote.standard_total_cents,
    original_standard_total_cents: quote.ride_share_original_standard_total_cents,
    discount_cents: quote.ride_share_discount_cents,
  };
  requests.set(request.id, request);
  match(request);
  return request;
}

export function ownRequest(rider: User, id: string): ShareRequest {
  const request = requests.get(id);
  if (request?.rider_user_id !== rider.id) throw new Refusal(404, 'RIDE_SHARE_REQUEST_NOT_FOUND');
  return request;
}

/** Only who still waits can leave: the others' route counts on everybody. */
export function cancelRequest(request: ShareRequest) {
  if (request.status === 'MATCHED') throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  if (request.status === 'WAITING') request.status = 'CANCELLED';
}

export const expire = (request: ShareRequest) => Object.assign(request, { status: 'EXPIRED' });

/** Nobody goes the same way. Who waits may have put the phone away meanwhile. */
export function findNoCompany(request: ShareRequest) {
  expire(request);
  tellRider('findNoCompany', request.rider_user_id, null);
}

/** Ends the wait of those whose time is over. */
export function passRequests(): boolean {
  const over = [...requests.values()].filter(
    ({ status, match_deadline_at }) => status === 'WAITING' && Date.parse(match_deadline_at) <= now(),
  );
  over.forEach(findNoCompany);
  return over.length > 0;
}
