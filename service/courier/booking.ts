import { literal, object, pipe, string, uuid } from 'valibot';
import { read } from '../core/read.ts';
import { newJob } from '../trip/booking.ts';
import { search } from '../trip/dispatch.ts';
import { type Job, jobs, type User } from '../world.ts';
import { deliveries } from './deliveries.ts';
import { checkBookable, deliveryBookedWith, fixedPriceOf } from './quotes.ts';

const Wanted = object({
  fixed_quote_id: string(),
  request_id: pipe(string(), uuid()),
  consent_version: literal('VURO_COURIER_CASH_TEST_BOOKING_V1'),
});

/** Requests a courier for a fixed price. Asked again, also after the price ran out, it is still the same delivery. */
export function bookParcel(booker: User, json: Record<string, unknown>): Job {
  const { fixed_quote_id: id } = read(Wanted, json);
  const price = fixedPriceOf(booker, id);
  const known = deliveryBookedWith(id);
  if (known) return known;
  checkBookable(booker, price);
  const { parcel, fare } = price;
  const job: Job = {
    ...newJob(),
    rider_user_id: booker.id,
    service_code: 'SEND',
    courier_fixed_quote_id: id,
    vehicle_tier_code: parcel.vehicle_tier_code,
    passenger_count: parcel.accompanying_passengers,
    pickup_lat: parcel.pickup_lat,
    pickup_lng: parcel.pickup_lng,
    pickup_address: parcel.pickup_address,
    dropoff_lat: parcel.dropoff_lat,
    dropoff_lng: parcel.dropoff_lng,
    dropoff_address: parcel.dropoff_address,
    distance_meters: price.distance_meters,
    duration_seconds: price.duration_seconds,
    quoted_total_cents: fare.total_cents,
    booking_fee_cents: fare.booking_fee_cents,
  };
  jobs.set(job.id, job);
  deliveries.set(job.id, {
    parcel,
    fare,
    deliveredAt: null,
    failure: null,
    returnedAt: null,
    received: 0,
    unpaid: false,
    breakdown: null,
  });
  search(job);
  return job;
}
