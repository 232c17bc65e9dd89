/*
 * Shows a driver the open offers and takes the answer to each. An offer carries only the id of its
 * job, so both views fetch the job first, then measure the way from the driver's last known
 * position. Accepting and declining are left to the dispatch code.
 */
import { timestamp } from '../../core/clock.ts';
import { Refusal } from '../../core/refusal.ts';
import { deliveries } from '../../courier/deliveries.ts';
import { suburbs } from '../../map/gazetteer.ts';
import { distance, toSpot } from '../../map/ground.ts';
import { asLine, route } from '../../map/route.ts';
import { forDrivers } from '../../sessions.ts';
import { accept, decline, type Offer, offerOf, offersOf } from '../../trip/dispatch.ts';
import { fixOf } from '../../trip/duty.ts';
import { driverShare } from '../../trip/fares.ts';
import { shownTo } from '../../trip/rides.ts';
import { type Job, jobs, type User } from '../../world.ts';

export const routes = [
  forDrivers('GET', '/v1/driver/offers', ({ user }) => ({
    offers: offersOf(user).map((offer) => show(offer, user)),
  })),
  forDrivers('GET', '/v1/driver/offers/:id/map', ({ user, params }) => map(offerOf(user, params.id), user)),
  forDrivers('POST', '/v1/driver/offers/:id/accept', ({ user, params }) => ({
    job: shownTo(user, accept(user, params.id)),
  })),
  forDrivers('POST', '/v1/driver/offers/:id/decline', ({ user, params }) => {
    decline(user, params.id);
    return {};
  }),
];

/** Before the driver accepts, of the destination only its area is told. */
function show(offer: Offer, driver: User) {
  const job = jobOf(offer);
  const pickup = { lat: job.pickup_lat, lng: job.pickup_lng };
  const fix = fixOf(driver);
  // Without a known position there is no way to measure, and the distance and time to the pickup
  // stay undefined.
  const way = fix && route([fix, pickup]);
  // For a parcel the earnings come from the delivery's own fare; any other job has the driver's
  // share worked out from the quoted total and the booking fee.
  return {
    id: offer.id,
    job_id: job.id,
    offered_at: offer.offered_at,
    expires_at: offer.expires_at,
    destination_area: areaOf(job),
    pickup: {
      ...pickup,
      address: job.pickup_address,
      distance_meters: way?.metres,
      estimated_seconds: way?.seconds,
    },
    route: { distance_meters: job.distance_meters, duration_seconds: job.duration_seconds },
    money: {
      passenger_fare_cents: job.quoted_total_cents,
      estimated_driver_earnings_cents:
        deliveries.get(job.id)?.fare.driver_gross_earnings_cents ??
        driverShare(job.quoted_total_cents, job.booking_fee_cents, driver.id),
      payment_method: job.payment_method,
    },
    trip: {
      service_code: job.service_code,
      vehicle_tier_code: job.vehicle_tier_code,
      passenger_count: job.passenger_count,
      scheduled_pickup_at: job.scheduled_pickup_at,
      stops: job.stops,
      conversation_preference: job.conversation_preference,
      audio_preference: job.audio_preference,
      music_request: job.music_request,
      luggage_assistance: job.luggage_assistance,
      assisted: job.assisted,
      assistance_notes: job.assistance_notes,
    },
  };
}

function map(offer: Offer, driver: User) {
  const job = jobOf(offer);
  const destination = { lat: job.dropoff_lat, lng: job.dropoff_lng };
  // Runs from the pickup through the stops in their order to the destination; the driver's own
  // approach is not part of the line.
  const { line } = route([{ lat: job.pickup_lat, lng: job.pickup_lng }, ...job.stops, destination]);
  const fix = fixOf(driver);
  // The driver's position expires thirty seconds after it was recorded, not after this answer: one
  // recorded at 12:00:00 lapses at 12:00:30. Without a position the field stays empty.
  return {
    offer_id: offer.id,
    job_id: job.id,
    expires_at: offer.expires_at,
    route: { geometry: asLine(line) },
    destination: { ...destination, address: job.dropoff_address },
    stops: job.stops,
    driver: fix && { ...fix, expires_at: timestamp(Date.parse(fix.recorded_at) + 30_000) },
  };
}

function jobOf({ job }: Offer): Job {
  const found = jobs.get(job);
  if (!found) throw new Refusal(404, 'JOB_NOT_FOUND');
  return found;
}

function areaOf({ dropoff_lat: lat, dropoff_lng: lng }: Job): string {
  const here = toSpot({ lat, lng });
  // The first two places of a suburb hold its name and city; its coordinates follow.
  const away = ([, , lat, lng]: (typeof suburbs)[number]) => distance(here, toSpot({ lat, lng }));
  // Keeps the nearest suburb, the earlier one on a tie. There is no starting value, so an empty
  // list would throw.
  const [name, city] = suburbs.reduce((best, each) => (away(each) < away(best) ? each : best));
  return `${name}, ${city}`;
}
