import { randomUUID } from 'node:crypto';
import { now, patience, timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { route } from '../map/route.ts';
import { pushOffer } from '../pushes.ts';
import { tellRider } from '../riderNews.ts';
import { areApart, driversFor } from '../trip/dispatch.ts';
import { fixOf, isFree } from '../trip/duty.ts';
import { suits } from '../trip/vehicles.ts';
import { type User, users } from '../world.ts';
import { type Group, groups, requestsOf, type ShareOffer } from './records.ts';
import { expire } from './requests.ts';

const offerSeconds = 60 * patience;
/** When no driver has come by then, the riders are free to choose something else. */
export const searchEnds = ({ formed_at }: Group) => Date.parse(formed_at) + 10 * 60_000;

const peopleIn = (group: Group) =>
  requestsOf(group).reduce((sum, { passenger_count }) => sum + passenger_count, 0);

/** Drivers whose car takes everybody, and every kind of ride that they chose; the nearest first. */
function driversOf(group: Group): User[] {
  const members = requestsOf(group);
  const rider = users.get(members[0]?.rider_user_id ?? '');
  const [pickup] = group.stops;
  if (!rider || !pickup) return [];
  const [first, ...others] = members.map(({ vehicle_tier_code }) => ({
    vehicle_tier_code,
    passenger_count: peopleIn(group),
    women_only: false,
    assisted: false,
  }));
  const end = group.stops.at(-1);
  if (!first) return [];
  return driversFor(rider, pickup, { ...first, dropoff_lat: end?.lat, dropoff_lng: end?.lng }).filter(
    (driver) =>
      others.every((wanted) => suits(driver, wanted)) &&
      !members.some(({ rider_user_id }) => areApart(rider_user_id, driver.id)),
  );
}

export const offerStands = ({ driver, expires_at }: ShareOffer) => {
  const asked = users.get(driver);
  return Date.parse(expires_at) > now() && asked !== undefined && isFree(asked);
};

const isSearching = (group: Group) =>
  !group.reserved_driver_user_id && requestsOf(group).every(({ status }) => status === 'MATCHED');

/** Asks the next driver, unless one is being asked; tells whether somebody is. */
export function askDriver(group: Group): boolean {
  if (group.offer && offerStands(group.offer)) return true;
  const driver = driversOf(group).find(({ id }) => !group.asked.includes(id));
  group.offer = null;
  if (driver) offerShareTo(group, driver);
  return Boolean(driver);
}

export function offerShareTo(group: Group, driver: User) {
  group.offer = {
    id: randomUUID(),
    driver: driver.id,
    expires_at: timestamp(now() + offerSeconds * 1000),
  };
  group.asked.push(driver.id);
  pushOffer(driver, group.offer);
}

/** A rider asks for a driver, perhaps while one is being asked already. */
export function askAgain(group: Group) {
  if (!isSearching(group)) return;
  if (!askDriver(group)) throw new Refusal(409, 'NO_ELIGIBLE_RIDE_SHARE_DRIVER');
}

/** Groups that look for a driver, and whom nobody could be asked for. */
export const unaskedGroups = () =>
  [...groups.values()].filter((group) => isSearching(group) && !(group.offer && offerStands(group.offer)));

/** Asks on, until somebody accepts or the riders have waited too long. */
export function passGroups(): boolean {
  return unaskedGroups()
    .map((group) => {
      if (searchEnds(group) > now()) return askDriver(group);
      findNobody(group);
      return true;
    })
    .includes(true);
}

/** The search is over. Its riders may have put the phone away meanwhile. */
export function findNobody(group: Group) {
  for (const request of requestsOf(group)) {
    expire(request);
    tellRider('giveUp', request.rider_user_id, null);
  }
}

const openOffers = (driver: User) =>
  [...groups.values()].flatMap((group) =>
    group.offer?.driver === driver.id && offerStands(group.offer) && isSearching(group)
      ? [{ group, offer: group.offer }]
      : [],
  );

export const shareOffersOf = (driver: User) =>
  openOffers(driver).map(({ group, offer }) => {
    const [pickup] = group.stops;
    const fix = fixOf(driver);
    const way = fix && pickup && route([fix, pickup]);
    return {
      id: offer.id,
      group_id: group.id,
      expires_at: offer.expires_at,
      pickup_address: pickup?.address ?? '',
      pickup_distance_meters: way?.metres ?? null,
      estimated_pickup_seconds: way?.seconds ?? null,
      required_passenger_capacity: peopleIn(group),
      requested_tiers: [...new Set(requestsOf(group).map(({ vehicle_tier_code }) => vehicle_tier_code))],
    };
  });

/** Reserves the driver for the group. */
export function acceptShare(driver: User, id: string): Group {
  const known = groups.values().find((group) => group.offer?.id === id);
  if (known?.reserved_driver_user_id === driver.id) return known;
  const open = openOffers(driver).find(({ offer }) => offer.id === id);
  if (!open) throw new Refusal(409, 'RIDE_SHARE_DRIVER_NO_LONGER_ELIGIBLE');
  open.group.reserved_driver_user_id = driver.id;
  for (const { rider_user_id } of requestsOf(open.group)) tellRider('assign', rider_user_id, driver.id);
  return open.group;
}

export function declineShare(driver: User, id: string) {
  const open = openOffers(driver).find(({ offer }) => offer.id === id);
  if (!open) return;
  open.group.offer = null;
  askDriver(open.group);
}

/** A group as one of its riders or its driver asks for it; to others it doesn't exist. */
export function ownGroup(user: User, id: string): Group {
  const group = groups.get(id);
  const people = group && [
    group.reserved_driver_user_id,
    ...requestsOf(group).map(({ rider_user_id }) => rider_user_id),
  ];
  if (!group || !people?.includes(user.id)) throw new Refusal(404, 'RIDE_SHARE_REQUEST_NOT_FOUND');
  return group;
}
