import { randomUUID } from 'node:crypto';
import { now, timestamp } from '../core/clock.ts';
import { distance, heading, type Place, toSpot } from '../map/ground.ts';
import { seatsFor } from '../trip/vehicles.ts';
import { users } from '../world.ts';
import { type Group, groups, requests, type ShareRequest, type ShareStop } from './records.ts';

/** Nobody rides more than this much farther than alone. */
const detour = { times: 1.5, metres: 1000 };
/** By how many degrees their directions may differ. */
const mostTurn = 60;

type Visit = Place & Pick<ShareStop, 'request_id' | 'stop_type' | 'address' | 'passenger_delta'>;

const pickupOf = (request: ShareRequest): Visit => ({
  request_id: request.id,
  stop_type: 'PICKUP',
  lat: request.pickup_lat,
  lng: request.pickup_lng,
  address: request.pickup_address,
  passenger_delta: request.passenger_count,
});
const dropoffOf = (request: ShareRequest): Visit => ({
  request_id: request.id,
  stop_type: 'DROPOFF',
  lat: request.dropoff_lat,
  lng: request.dropoff_lng,
  address: request.dropoff_address,
  passenger_delta: -request.passenger_count,
});

const lengthOf = (way: Place[]) =>
  way.reduce((sum, place, index) => {
    const before = way[index - 1];
    return before ? sum + distance(toSpot(before), toSpot(place)) : sum;
  }, 0);

const headingOf = (request: ShareRequest) => heading(toSpot(pickupOf(request)), toSpot(dropoffOf(request)));

/** Two people are picked up, then brought to where they go; of the four orders, the shortest. */
function wayFor(one: ShareRequest, other: ShareRequest): Visit[] {
  const both = [
    [one, other],
    [other, one],
  ];
  const ways = both.flatMap((first) =>
    both.map((second) => [...first.map(pickupOf), ...second.map(dropoffOf)]),
  );
  return ways.reduce((best, way) => (lengthOf(way) < lengthOf(best) ? way : best));
}

function goSameWay(one: ShareRequest, other: ShareRequest): boolean {
  const turn = Math.abs(headingOf(one) - headingOf(other));
  if (Math.min(turn, 360 - turn) > mostTurn) return false;
  const way = wayFor(one, other);
  return [one, other].every((request) => {
    const aboard = way.slice(
      way.findIndex(({ request_id }) => request_id === request.id),
      way.findLastIndex(({ request_id }) => request_id === request.id) + 1,
    );
    const alone = lengthOf([pickupOf(request), dropoffOf(request)]);
    return lengthOf(aboard) <= alone * detour.times + detour.metres;
  });
}

/** Whether there are cars that take both. */
function fitTogether(one: ShareRequest, other: ShareRequest): boolean {
  const people = one.passenger_count + other.passenger_count;
  return people <= seatsFor([one.vehicle_tier_code, other.vehicle_tier_code]);
}

/** Those who could ride with this one, who waits longest first. */
export const companionsOf = (request: ShareRequest): ShareRequest[] => {
  const area = (each: ShareRequest) => users.get(each.rider_user_id)?.area ?? null;
  return [...requests.values()].filter(
    (each) =>
      each !== request &&
      each.status === 'WAITING' &&
      Date.parse(each.match_deadline_at) > now() &&
      area(each) === area(request) &&
      fitTogether(request, each),
  );
};

/** Puts this rider together with somebody who goes the same way, as soon as there is one. */
export function match(request: ShareRequest) {
  const companion = companionsOf(request).find((each) => goSameWay(request, each));
  if (companion) group(companion, request);
}

export function group(one: ShareRequest, other: ShareRequest): Group {
  const stops = wayFor(one, other).map(
    (visit, index): ShareStop => ({
      id: randomUUID(),
      stop_sequence: index + 1,
      ...visit,
      stop_status: 'PENDING',
    }),
  );
  const made: Group = {
    id: randomUUID(),
    requests: [one.id, other.id],
    stops,
    formed_at: timestamp(),
    offer: null,
    asked: [],
    reserved_driver_user_id: null,
  };
  groups.set(made.id, made);
  for (const request of [one, other]) Object.assign(request, { status: 'MATCHED', group_id: made.id });
  return made;
}
