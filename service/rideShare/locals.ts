import { Refusal } from '../core/refusal.ts';
import { goOffline } from '../trip/duty.ts';
import { local, pause, sendDriver, since } from '../trip/localPeople.ts';
import { hasArrived } from '../trip/phones.ts';
import { makeQuote, type Quote } from '../trip/quotes.ts';
import { type User, users } from '../world.ts';
import { arriveAtShareStop, completeShareStop, journeyFor } from './journeys.ts';
import { acceptShare, findNobody, offerShareTo, shareOffersOf } from './offers.ts';
import { type Group, journeyOf, nextShareStop, requestsOf, type ShareRequest } from './records.ts';
import { cancelRequest, requestShare } from './requests.ts';

// The service's own people, where nobody else shares a ride.

/** Until then a driver may still go online. */
const patience = 20_000;

/** One of the service's drivers comes for riders whom nobody else could drive. */
export function findSharedDriver(waiting: Group): boolean {
  const riders = requestsOf(waiting).map(({ rider_user_id }) => users.get(rider_user_id));
  const [pickup] = waiting.stops;
  const [first] = requestsOf(waiting);
  if (!pickup || !first || riders.some((rider) => rider?.area) || since(waiting.formed_at) < patience)
    return false;
  // Both riders are the service's own. The driver whom they asked has let them pass, and they needn't ride for anybody.
  if (riders.every((rider) => rider?.local)) findNobody(waiting);
  else offerShareTo(waiting, sendDriver(pickup, first.vehicle_tier_code));
  return true;
}

export const sharesRide = (driver: User) => Boolean(journeyOf(driver)) || shareOffersOf(driver).length > 0;

/** The next step of one of the service's drivers with several riders. */
export function driveShared(driver: User): boolean {
  const journey = journeyOf(driver);
  const [offer] = shareOffersOf(driver);
  if (!journey) return offer !== undefined && Boolean(journeyFor(acceptShare(driver, offer.id)));
  if (since(journey.updated_at) < pause || !hasArrived(driver)) return false;
  const stop = nextShareStop(journey);
  if (stop?.stop_status === 'PENDING') arriveAtShareStop(driver, journey, stop.id);
  else if (stop) {
    completeShareStop(journey, stop.id);
    if (!journeyOf(driver)) goOffline(driver);
  }
  return true;
}

/** Somebody asks to share this ride, and is joined at once. */
export function shareTogether(rider: User, quote: Pick<Quote, 'id'>) {
  const request = requestShare(rider, quote.id);
  if (request.status === 'WAITING') rideAlong(request);
}

/** Somebody with the same way joins a rider who waits alone. */
export function rideAlong(request: ShareRequest) {
  const rider = local('RIDER');
  const quote = makeQuote(rider, {
    ...request,
    service_code: 'RIDE',
    passenger_count: 1,
    pickup_lat: request.pickup_lat + 0.003,
    pickup_address: `Around the corner from ${request.pickup_address}`,
    ride_share: true,
  });
  const companion = requestShare(rider, quote.id);
  if (companion.status === 'MATCHED') return;
  cancelRequest(companion);
  throw new Refusal(409, 'NO_SEAT_LEFT');
}
