import { randomUUID } from 'node:crypto';
import { now, timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { tellLeftOut, tellRider } from '../riderNews.ts';
import { makeJob } from '../trip/booking.ts';
import { beAt } from '../trip/driving.ts';
import { startBreak } from '../trip/duty.ts';
import { finalFare } from '../trip/fares.ts';
import { take } from '../trip/machine.ts';
import { quoteOf } from '../trip/quotes.ts';
import { vehicleOf } from '../trip/vehicles.ts';
import { type Job, jobs, type User, users } from '../world.ts';
import { findNobody, offerStands, searchEnds } from './offers.ts';
import {
  type Group,
  groups,
  isDroppedOff,
  type Journey,
  journeys,
  nextShareStop,
  requests,
  requestsOf,
  type ShareRequest,
  type ShareStop,
} from './records.ts';

/** The journey of a group that has its driver, made when it is first asked for. */
export function journeyFor(group: Group): Journey {
  const driver = users.get(group.reserved_driver_user_id ?? '');
  if (!driver) throw new Refusal(409, 'NO_ELIGIBLE_RIDE_SHARE_DRIVER');
  return journeys.of(group.id, () => ({
    id: randomUUID(),
    group_id: group.id,
    driver_user_id: driver.id,
    vehicle_passenger_capacity: vehicleOf(driver).passenger_capacity,
    stops: group.stops,
    route_revision: 1,
    updated_at: timestamp(),
    locked_at: null,
  }));
}

export function ownJourney(driver: User, id: string): Journey {
  const journey = journeys.values().find((each) => each.id === id);
  if (journey?.driver_user_id !== driver.id) throw new Refusal(404, 'JOB_NOT_FOUND');
  return journey;
}

/** A repeated step changes nothing, and none is taken before its turn. */
function step(journey: Journey, id: string, act: (stop: ShareStop) => void): Journey {
  const stop = journey.stops.find((each) => each.id === id);
  if (!stop) throw new Refusal(404, 'STOP_NOT_FOUND');
  if (stop.stop_status === 'COMPLETED') return journey;
  if (journey.locked_at) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  if (stop !== nextShareStop(journey)) throw new Refusal(409, 'STOPS_NOT_COMPLETED');
  act(stop);
  journey.updated_at = timestamp();
  return journey;
}

export const arriveAtShareStop = (driver: User, journey: Journey, id: string) =>
  step(journey, id, (stop) => {
    if (stop.stop_status === 'ARRIVED') return;
    beAt(driver, stop);
    stop.stop_status = 'ARRIVED';
    const rider = stop.stop_type === 'PICKUP' && requests.get(stop.request_id)?.rider_user_id;
    if (rider) tellRider('arrive', rider, driver.id);
  });

export const completeShareStop = (journey: Journey, id: string) =>
  step(journey, id, (stop) => {
    if (stop.stop_status !== 'ARRIVED') throw new Refusal(409, 'STOPS_NOT_COMPLETED');
    stop.stop_status = 'COMPLETED';
    stop.completed_at = timestamp();
    // Somebody who has got out may miss a bag at once, and finds the ride among the past ones while the others ride on.
    if (stop.stop_type === 'DROPOFF') recordRide(journey, stop.request_id);
    // The driver is free at once, whatever becomes of the phone's next call.
    if (!nextShareStop(journey)) endJourney(journey);
  });

/** What everybody pays, fixed for good with the last drop-off. */
export function lockFares(journey: Journey) {
  if (nextShareStop(journey)) throw new Refusal(409, 'STOPS_NOT_COMPLETED');
  return settlementOf(journey);
}

/** Everybody is free, wherever the car stands. Whoever wasn't brought to where they go pays nothing. */
export function endJourney(journey: Journey) {
  if (journey.locked_at) return;
  journey.locked_at = timestamp();
  for (const request of membersOf(journey)) {
    if (isDroppedOff(request.id, journey)) continue;
    if (statusOf(journey, request) === 'WAITING_FOR_PICKUP')
      tellRider('release', request.rider_user_id, journey.driver_user_id);
    recordRide(journey, request.id);
    request.status = 'CANCELLED';
  }
  const driver = users.get(journey.driver_user_id);
  if (driver) startBreak(driver);
}

/** The car has broken down, or nobody could be found to drive. */
export function endGroup(group: Group) {
  if (group.reserved_driver_user_id) endJourney(journeyFor(group));
  else findNobody(group);
}

/** Support takes out somebody who doesn't come, or can't go on: the car drives on to the others' stops. */
export function takeOut(request: ShareRequest) {
  const group = groups.get(request.group_id ?? '');
  const journey = group?.reserved_driver_user_id ? journeyFor(group) : undefined;
  const riding = group
    ? requestsOf(group).filter(({ id, status }) => status === 'MATCHED' && !isDroppedOff(id, journey))
    : [];
  if (!group || journey?.locked_at || !riding.includes(request))
    throw new Refusal(404, 'RIDE_SHARE_REQUEST_NOT_FOUND');
  if (riding.length === 1) return endGroup(group);
  if (journey) recordRide(journey, request.id);
  Object.assign(request, { status: 'CANCELLED', taken_out_at: timestamp() });
  tellLeftOut(request.rider_user_id);
  group.requests = group.requests.filter((id) => id !== request.id);
  group.stops = (journey ?? group).stops
    .filter(({ request_id }) => request_id !== request.id)
    .map((stop, index) => ({ ...stop, stop_sequence: index + 1 }));
  if (!journey) return;
  journey.route_revision++;
  Object.assign(journey, { stops: group.stops, updated_at: timestamp() });
}

/** No way from one stop to the next takes a driver so long. */
const longestWay = 3 * 3_600_000;

/** Ends the rides whose drivers never come, or have put the phone away. */
export function passJourneys(): boolean {
  const left = [...journeys.values()].filter(
    ({ locked_at, updated_at }) => !locked_at && now() - Date.parse(updated_at) > longestWay,
  );
  left.forEach(endJourney);
  return left.length > 0;
}

/** From now on it stands among the past rides of both, where it can be looked up, rated and asked about. */
function recordRide(journey: Journey, id: string) {
  const driver = users.get(journey.driver_user_id);
  const request = requests.get(id);
  const rider = users.get(request?.rider_user_id ?? '');
  const quote = rider && quoteOf(rider, request?.quote_id);
  if (!driver || !request || !quote) return;
  const [pickup, dropoff] = journey.stops.filter(({ request_id }) => request_id === request.id);
  const job: Job = {
    ...makeJob(quote, 'STANDARD'),
    id: request.id,
    job_status: 'IN_PROGRESS',
    payment_method: 'RIDE_SHARE',
    driver_user_id: driver.id,
    vehicle_id: vehicleOf(driver).id,
    created_at: request.created_at,
    driver_assigned_at: request.created_at,
    started_at: pickup?.completed_at ?? null,
  };
  jobs.set(job.id, job);
  if (!isDroppedOff(request.id, journey))
    return void take(job, 'settle', () => ({ cancelled_at: timestamp(), cancellation_fee_cents: 0 }));
  take(job, 'complete', () => ({
    ...finalFare(job),
    // Nobody pays for shared rides yet, so the driver has earned nothing.
    final_driver_earnings_cents: null,
    completed_at: dropoff?.completed_at ?? journey.locked_at,
  }));
}

const membersOf = ({ group_id }: Journey): ShareRequest[] => {
  const group = groups.get(group_id);
  return group ? requestsOf(group) : [];
};

function settlementOf(journey: Journey) {
  const members = membersOf(journey);
  return {
    locked_at: journey.locked_at,
    locked_rider_total_cents: members.reduce((sum, { rider_total_cents }) => sum + rider_total_cents, 0),
    member_count: members.length,
  };
}

/** The journey as its driver sees it. */
export function showJourney(journey: Journey) {
  const aboard = (stops: ShareStop[]) => stops.reduce((sum, { passenger_delta }) => sum + passenger_delta, 0);
  const onboard = aboard(journey.stops.filter(({ stop_status }) => stop_status === 'COMPLETED'));
  const begun = journey.stops.some(({ stop_status }) => stop_status !== 'PENDING');
  return {
    id: journey.id,
    group_id: journey.group_id,
    journey_status: journey.locked_at ? 'COMPLETED' : begun ? 'IN_PROGRESS' : 'READY',
    current_onboard_passengers: onboard,
    available_seats: journey.vehicle_passenger_capacity - onboard,
    vehicle_passenger_capacity: journey.vehicle_passenger_capacity,
    peak_projected_onboard_passengers: Math.max(
      ...journey.stops.map((_, index) => aboard(journey.stops.slice(0, index + 1))),
    ),
    route_revision: journey.route_revision,
    created_at: groups.get(journey.group_id)?.formed_at,
    total_member_count: membersOf(journey).length,
    next_stop: (!journey.locked_at && nextShareStop(journey)) || null,
    stops: journey.stops,
    members: membersOf(journey).map((request) => ({
      id: request.id,
      rider_user_id: request.rider_user_id,
      requested_tier: request.vehicle_tier_code,
      passenger_count: request.passenger_count,
      member_status: statusOf(journey, request),
      rider_total_cents: request.rider_total_cents,
    })),
  };
}

function statusOf({ stops }: Journey, { id }: ShareRequest) {
  const [pickup, dropoff] = stops.filter(({ request_id }) => request_id === id);
  if (dropoff?.stop_status === 'COMPLETED') return 'DROPPED_OFF';
  return pickup?.stop_status === 'COMPLETED' ? 'ON_BOARD' : 'WAITING_FOR_PICKUP';
}

/** The journey as one of its riders follows it, who learns neither who the others are nor where they live. */
export function showToRider(journey: Journey, rider: string) {
  const { stops, next_stop, members, ...shown } = showJourney(journey);
  const own = members.filter(({ rider_user_id }) => rider_user_id === rider);
  const place = ({ lat, lng, address, ...stop }: ShareStop) =>
    own.some(({ id }) => id === stop.request_id)
      ? { ...stop, lat, lng, address }
      : { ...stop, address: null };
  return { ...shown, members: own, stops: stops.map(place), next_stop: next_stop && place(next_stop) };
}

/** What a rider follows. What the others pay is not theirs to know. */
export function showRequest(request: ShareRequest) {
  const group = groups.get(request.group_id ?? '');
  const journey = request.status === 'MATCHED' ? journeys.get(request.group_id ?? '') : undefined;
  const driver = journey && !journey.locked_at && users.get(journey.driver_user_id);
  return {
    request,
    group: group
      ? {
          id: group.id,
          reserved_driver_user_id: group.reserved_driver_user_id,
          search_ends_at: timestamp(searchEnds(group)),
          driver_asked: group.offer !== null && offerStands(group.offer),
        }
      : null,
    journey: journey ? showToRider(journey, request.rider_user_id) : null,
    // Nobody gets into a car that they can't tell from others.
    driver: driver ? { name: driver.displayName, vehicle: vehicleOf(driver) } : null,
    settlement: journey?.locked_at
      ? {
          locked_at: journey.locked_at,
          members: [
            {
              rider_user_id: request.rider_user_id,
              rider_total_cents: request.rider_total_cents,
              original_standard_total_cents: request.original_standard_total_cents,
              discount_cents: request.discount_cents,
            },
          ],
        }
      : null,
  };
}
