/*
 * Changes the way of a running ride in three steps. A preview prices the new stop or destination
 * and stores it as a pending change; submitting records that whoever asked accepts the price;
 * resolving takes the answer and, on a yes, writes the change into the job. All steps share the
 * one stored change and update it in place. As the car moves on meanwhile, submitting and
 * accepting both check first that the ride and the price still hold.
 */
import { randomUUID } from 'node:crypto';
import { boolean, object } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { point } from '../fields.ts';
import type { Place } from '../map/ground.ts';
import { route } from '../map/route.ts';
import { push } from '../pushes.ts';
import { isActive, type Job, type User, users } from '../world.ts';
import { freshFix } from './duty.ts';
import { note } from './machine.ts';
import { price } from './pricing.ts';
import { changesOf, pendingChange, propose, type RouteChange, waits } from './proposals.ts';
import { rideTier } from './tiers.ts';

const mostStops = 3;
/** To read a price and to answer it, each. */
const answerSeconds = 180;
/** A car that rolled on a little changes the price by less; it is then charged as agreed. */
const toleranceCents = 200;

/**
 * Exactly one of the two is set, so testing `stop` is enough to tell them apart.
 */
type Wanted = { stop: Point; destination?: never } | { stop?: never; destination: Point };
type Point = Place & { address: string };

/** Reckons what another way would cost. The ride changes only once both have agreed to it. */
export function previewChange(by: User, job: Job, json: Record<string, unknown>) {
  const wanted = readWanted(json);
  checkRunning(job);
  // A preview that was never sent on blocks the next one too, until it is declined or its time
  // runs out.
  if (pendingChange(job)) throw new Refusal(409, 'ROUTE_CHANGE_AWAITING_RESPONSE');
  // Stops already visited stay in and count towards the limit; removed ones don't.
  const stops = job.stops.filter(({ stop_status }) => stop_status !== 'REMOVED');
  if (wanted.stop && stops.length >= mostStops) throw new Refusal(409, 'STOP_LIMIT_REACHED');
  if (wanted.destination && stops.some(({ stop_status }) => stop_status === 'ARRIVED'))
    throw new Refusal(409, 'STOPS_NOT_COMPLETED');

  // What remains of the way is told to the phone but not stored with the change.
  const { remaining, ...cost } = reckon(job, wanted);
  const change: RouteChange = {
    id: randomUUID(),
    job_id: job.id,
    route_change_status: 'PENDING',
    change_kind: wanted.stop ? 'ADD_STOP' : 'CHANGE_DESTINATION',
    proposed_stops: wanted.stop ? [...stops, wanted.stop].map(pointOf) : [],
    new_dropoff_lat: wanted.destination?.lat ?? null,
    new_dropoff_lng: wanted.destination?.lng ?? null,
    new_dropoff_address: wanted.destination?.address ?? null,
    ...cost,
    expires_at: deadline(),
    requested_by_user_id: by.id,
    requester_confirmed_at: null,
    driver_user_id: job.driver_user_id,
    started: hasStarted(job),
  };
  propose(change);
  // The car stops for it right here: a phone without a road moves when it is looked at.
  if (change.started) carOf(job);
  return { route_change: change, route_comparison: { new_remaining: remaining } };
}

/** Whoever asked agrees to the price, and the other one is asked. */
export function submitChange(by: User, job: Job, id: string): RouteChange {
  const change = changeOf(job, id);
  if (change.requested_by_user_id !== by.id) throw new Refusal(409, 'ROUTE_CHANGE_NOT_SENT');
  // Sending it twice neither pushes again nor prolongs the time to answer.
  if (change.requester_confirmed_at) return change;
  checkStanding(job, change);
  const rider = users.get(job.rider_user_id);
  // They may look at another app while the minutes run out.
  if (rider && rider.id !== by.id)
    push(
      rider,
      'Your driver requested a change',
      'Open VURO to see the new fare and answer.',
      { job_id: job.id },
      answerSeconds,
    );
  // The other side gets the full 180 seconds from here, not what the preview has left.
  return Object.assign(change, { requester_confirmed_at: timestamp(), expires_at: deadline() });
}

export function resolveChange(by: User, job: Job, id: string, json: unknown): RouteChange {
  const { accept: accepted } = read(object({ accept: boolean() }), json);
  const change = changeOf(job, id);
  const done = accepted ? 'ACCEPTED' : 'DECLINED';
  // The answer may have got lost, and the phone asks again.
  if (change.route_change_status === done) return change;
  // A no needs none of these checks. Either side may give it, so whoever asked can withdraw the
  // request this way, and one that ran out can still be declined.
  if (accepted) {
    if (change.requested_by_user_id === by.id) throw new Refusal(409, 'OTHER_PARTY_CONFIRMATION_REQUIRED');
    checkStanding(job, change);
    if (!change.requester_confirmed_at) throw new Refusal(409, 'ROUTE_CHANGE_NOT_SENT');
    apply(job, change);
  } else if (change.route_change_status === 'ACCEPTED') {
    // The other one was quicker: the ride goes there now.
    throw new Refusal(409, 'ROUTE_CHANGE_PREVIEW_STALE');
  }
  // The status follows `apply`, so a change that could not be applied isn't marked as accepted.
  return Object.assign(change, { route_change_status: done });
}

function apply(job: Job, change: RouteChange) {
  // These are the figures of the preview, which both have seen, not those that `checkStanding` has
  // just reckoned anew.
  const { distance_meters, duration_seconds, quoted_total_after_cents } = change;
  // Only the last proposed stop is new. It is appended to the job's own list, so that the others
  // keep their status and times. Removed stops count for its position: after three entries, one of
  // them removed, it becomes number 4.
  const stop = change.change_kind === 'ADD_STOP' ? change.proposed_stops.at(-1) : undefined;
  note(job, {
    distance_meters,
    duration_seconds,
    quoted_total_cents: quoted_total_after_cents,
    ...(stop
      ? { stops: [...job.stops, newStop(stop, job.stops.length + 1)] }
      : {
          dropoff_lat: change.new_dropoff_lat ?? job.dropoff_lat,
          dropoff_lng: change.new_dropoff_lng ?? job.dropoff_lng,
          dropoff_address: change.new_dropoff_address ?? job.dropoff_address,
        }),
  });
}

const newStop = (stop: Point, position: number): Job['stops'][number] => ({
  id: randomUUID(),
  position,
  ...stop,
  stop_status: 'PENDING',
  arrived_at: null,
  departed_at: null,
});

function readWanted(json: Record<string, unknown>): Wanted {
  // If both are sent, the stop wins and the destination is ignored.
  if (json.add_stop !== undefined) return { stop: read(point, json.add_stop) };
  const { dropoff_lat: lat, dropoff_lng: lng, dropoff_address: address } = json;
  return { destination: read(object(point.entries), { lat, lng, address }) };
}

function checkRunning(job: Job) {
  if (job.job_status === 'SEARCHING') throw new Refusal(409, 'DRIVER_NOT_ASSIGNED');
  if (!isActive(job)) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
}

/** What was agreed to must still be true: the ride, its price, and what the change costs from where the car is. */
function checkStanding(job: Job, change: RouteChange) {
  checkRunning(job);
  // This also fails once another driver has taken over, not just when time is up.
  if (!waits(change, job)) throw new Refusal(409, 'ROUTE_CHANGE_PREVIEW_EXPIRED');
  // Before the start the way is reckoned from the pickup, afterwards from the car, so the two
  // prices can't be compared.
  if (change.started !== hasStarted(job)) throw new Refusal(409, 'ROUTE_CHANGE_PHASE_CHANGED');
  if (change.quoted_total_before_cents !== job.quoted_total_cents)
    throw new Refusal(409, 'ROUTE_CHANGE_PREVIEW_STALE');
  const { transport_fare_delta_cents: delta } = reckon(job, wantedBy(change));
  // With 1500 cents agreed, 1700 now still passes and 1500 is charged; 1710 is refused.
  if (Math.abs(delta - change.transport_fare_delta_cents) > toleranceCents)
    throw new Refusal(409, 'ROUTE_CHANGE_LOCATION_CHANGED');
}

/**
 * Rebuilds the request from the stored change, so that `reckon` can price it again from where the
 * car is now.
 */
function wantedBy(change: RouteChange): Wanted {
  const stop = change.proposed_stops.at(-1);
  if (change.change_kind === 'ADD_STOP' && stop) return { stop };
  const { new_dropoff_lat: lat, new_dropoff_lng: lng, new_dropoff_address: address } = change;
  return { destination: { lat: lat ?? 0, lng: lng ?? 0, address: address ?? '' } };
}

/** The whole ride as it was sold, with the old rest of the way exchanged for the new one. */
function reckon(job: Job, { stop, destination }: Wanted) {
  const start = hasStarted(job) ? carOf(job) : { lat: job.pickup_lat, lng: job.pickup_lng };
  // A stop where the car stands now is no longer ahead of it and is left out of both ways.
  const ahead = job.stops.filter(({ stop_status }) => stop_status === 'PENDING');
  const goal = { lat: job.dropoff_lat, lng: job.dropoff_lng };
  const before = route([start, ...ahead, goal]);
  const after = route([start, ...ahead, ...(stop ? [stop] : []), destination ?? goal]);
  // Sold as 10,000 m, with 4,000 m left that become 6,500 m, the ride now counts 12,500 m.
  const distance_meters = Math.max(0, job.distance_meters + after.metres - before.metres);
  const duration_seconds = Math.max(0, job.duration_seconds + after.seconds - before.seconds);

  const fare = (metres: number, seconds: number) =>
    price(rideTier(job.vehicle_tier_code), metres, seconds, job.pet_friendly).transport_fare_cents;
  // Two fares for the whole ride are compared rather than the extra metres priced, so the minimum
  // fare and the rounding take part. In ECONOMY, going from 2,000 m to 2,200 m at 300 s costs
  // nothing more, as both stay at the minimum of 3500. A shorter way gives a negative delta and
  // lowers the total.
  const delta = fare(distance_meters, duration_seconds) - fare(job.distance_meters, job.duration_seconds);
  return {
    quoted_total_before_cents: job.quoted_total_cents,
    quoted_total_after_cents: job.quoted_total_cents + delta,
    transport_fare_delta_cents: delta,
    distance_meters,
    duration_seconds,
    remaining: { distance_meters: after.metres, duration_seconds: after.seconds },
  };
}

function carOf(job: Job): Place {
  const driver = users.get(job.driver_user_id ?? '');
  if (!driver) throw new Refusal(409, 'DRIVER_NOT_ASSIGNED');
  return freshFix(driver);
}

/**
 * Looks among the changes of this ride alone, so an id from another ride is answered with 404.
 */
function changeOf(job: Job, id: string): RouteChange {
  const change = changesOf(job).find((each) => each.id === id);
  if (!change) throw new Refusal(404, 'ROUTE_CHANGE_PREVIEW_EXPIRED');
  return change;
}

const hasStarted = (job: Job) => job.job_status === 'IN_PROGRESS';
const pointOf = ({ lat, lng, address }: Point): Point => ({ lat, lng, address });
const deadline = () => timestamp(now() + answerSeconds * 1000);
