import { randomInt } from 'node:crypto';
import { now } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { sendParcel } from '../courier/locals.ts';
import { landmarks } from '../map/gazetteer.ts';
import { distance, type Place, toSpot } from '../map/ground.ts';
import { sharesRide, shareTogether } from '../rideShare/locals.ts';
import { lastSeen } from '../sessions.ts';
import { jobs, type User, users } from '../world.ts';
import { book } from './booking.ts';
import { destinationOf, leadsThere } from './destination.ts';
import { offersOf } from './dispatch.ts';
import { fixOf, isFree, isPresent } from './duty.ts';
import { local } from './localPeople.ts';
import { makePlainQuote } from './quotes.ts';
import { type TierCode, tierCodes } from './tiers.ts';
import { suits } from './vehicles.ts';

// The service's own riders ask drivers who are alone.

const lonely = 10_000;
/** A rider who was in the app just now will book by themselves. */
const around = 600_000;

/** When somebody may ask a lone driver next. */
const nextAsk = new Map<string, number>();

/** Online, with nothing to do and nothing to answer. */
export const isUnasked = (driver: User) => isFree(driver) && !offersOf(driver).length && !sharesRide(driver);

export function keepCompany(driver: User): boolean {
  const alone = isUnasked(driver) && isPresent(driver) && !riderAround();
  if (!alone) {
    nextAsk.delete(driver.id);
    return false;
  }
  const due = nextAsk.get(driver.id) ?? now() + lonely;
  nextAsk.set(driver.id, due);
  if (due > now()) return false;
  nextAsk.delete(driver.id);
  const driven = [...jobs.values()].filter((job) => job.driver_user_id === driver.id);
  askFor(driver, driven.length % 2 ? 'parcel' : 'ride');
  return true;
}

/** A rider who may still book: then none of the service's own asks the driver. */
export const riderAround = (): User | undefined =>
  users
    .values()
    .find(
      (user) =>
        user.role === 'RIDER' && !user.local && !user.area && now() - (lastSeen.get(user.id) ?? 0) < around,
    );

export const errands = ['ride', 'parcel', 'share'] as const;

/** Asks for a way from near the driver to a few kilometres on, between places that people know. */
export function askFor(driver: User, errand: (typeof errands)[number]) {
  const fix = fixOf(driver);
  if (!fix || !isFree(driver)) throw new Refusal(409, 'DRIVER_OFFLINE');
  const away = (place: Place) => distance(toSpot(fix), toSpot(place));
  const places = landmarks
    .map(([address, , lat, lng]) => ({ address, lat, lng }))
    .toSorted((one, other) => away(one) - away(other));
  const pickup = places.find((place) => away(place) > 500) ?? places[0];
  if (!pickup) return;
  const goal = destinationOf(driver)?.point;
  const others = places.filter((place) => place !== pickup);
  const wanted = goal
    ? others.filter(({ lat, lng }) => leadsThere(driver, pickup, { dropoff_lat: lat, dropoff_lng: lng }))
    : others.slice(3, 12);
  const destination = wanted[randomInt(wanted.length || 1)] ?? goal;
  const tier = tierCodes.find((code) => suits(driver, plainRide(code)));
  if (!destination || !tier) return;
  const rider = local('RIDER');
  if (errand === 'parcel') return sendParcel(rider, pickup, destination);
  const quote = makePlainQuote(rider, pickup, destination, tier, errand === 'share');
  if (errand === 'share') shareTogether(rider, quote);
  else book(rider, { quote_id: quote.id, payment_method: 'CASH' });
}

const plainRide = (vehicle_tier_code: TierCode) => ({
  vehicle_tier_code,
  passenger_count: 1,
  women_only: false,
  assisted: false,
});
