import { createElement, useSyncExternalStore } from 'react';
import { person, way } from '../e2e/service/rideCourse.ts';
import { arriveAtShareStop, completeShareStop, journeyFor } from '../service/rideShare/journeys.ts';
import { acceptShare } from '../service/rideShare/offers.ts';
import {
  groups,
  type Journey,
  journeys,
  nextShareStop,
  requests,
  type ShareRequest,
} from '../service/rideShare/records.ts';
import { requestShare } from '../service/rideShare/requests.ts';
import { report } from '../service/trip/duty.ts';
import { makeQuote } from '../service/trip/quotes.ts';
import { type User, users } from '../service/world.ts';
import type { SavedRequestsStore } from '../src/app/riderShell/savedRequests.ts';
import { toFreshPlanner } from '../src/app/riderShell/shellState.ts';
import type { RideSharePlan } from '../src/rider/booking/plan.ts';
import type { RideShareStored } from '../src/rider/rideShare/rideSharePending.ts';
import { useRideShare } from '../src/rider/rideShare/useRideShare.ts';
import { openPage } from './page.ts';
import type { Order } from './person.ts';
import type { Running } from './phone.ts';

export const priceToShare = (rider: User) =>
  makeQuote(rider, { ...way, passenger_count: 1, ride_share: true });

export const sharedPlan: RideSharePlan = {
  pickup: { lat: way.pickup_lat, lng: way.pickup_lng, address: way.pickup_address },
  destination: { lat: way.dropoff_lat, lng: way.dropoff_lng, address: way.dropoff_address },
  stops: [],
  choice: 'NO_PREFERENCE',
  passengers: 1,
  tierCode: 'ECONOMY',
  rideShare: true,
};

type Page = ReturnType<typeof useRideShare>;
type Props = {
  api: Running['api'];
  home: SavedRequestsStore;
  record: RideShareStored;
  sending: boolean;
  draw: (page: Page) => void;
};

function SharedRide({ api, home, record, sending, draw }: Props) {
  const planAgain = (share: RideSharePlan) => home.clearRideShare(toFreshPlanner(home.get(), { share }));
  const page = useRideShare({
    ...{ api, record, sending, active: true, onStanding() {}, onBack() {} },
    onRecovered: (id) => home.keepRideShareId(record, id),
    onRetry: planAgain,
    onConvertSolo: planAgain,
    onDone: () => home.clearRideShare({}),
  });
  draw(page);
  return null;
}

/** The page of a saved shared ride, as long as the home shows it. */
export function openSharedRide({ api }: Running, home: SavedRequestsStore) {
  let page: Page | undefined;
  const draw = (next: Page) => {
    page = next;
  };
  const { close } = openPage(() => {
    const { share, shareOpen, sending } = useSyncExternalStore(home.subscribe, home.get);
    if (!share || !shareOpen) return null;
    const props = { api, home, draw, record: share, sending: sending.share };
    return createElement(SharedRide, { key: share.quoteId, ...props });
  });

  return {
    close,
    /** What the page offers to those who want to go on with the ride. */
    goOn() {
      if (!home.get().share || !page || page.busy) return;
      if (!home.get().share?.requestId) page.recover();
      else if (page.data?.group && !page.data.journey) page.findDriver();
      else page.refresh();
    },
    /** What it offers to those who want to be done with it. */
    leave() {
      if (!home.get().share || !page || page.busy) return;
      const { request, journey, settlement } = page.data ?? {};
      if (page.over || request?.status === 'WAITING') page.convert();
      else if (journey?.journey_status === 'COMPLETED' && settlement) page.done();
    },
  };
}

const goesOn = ({ status, group_id }: ShareRequest) =>
  status === 'WAITING' || (status === 'MATCHED' && !journeys.get(group_id ?? '')?.locked_at);

/** Somebody with the same way joins those who wait; a driver takes them, and then brings everybody to where they go. */
export function bringOn() {
  if (requests.values().some(({ status }) => status === 'WAITING')) {
    const companion = person('RIDER', 'here');
    requestShare(companion, priceToShare(companion).id);
    return;
  }
  for (const group of groups.values()) {
    const driver = users.get(group.reserved_driver_user_id ?? '');
    const asked = users.get(group.offer?.driver ?? '');
    if (driver) drive(driver, journeyFor(group));
    else if (group.offer && asked) journeyFor(acceptShare(asked, group.offer.id));
  }
}

function drive(driver: User, journey: Journey) {
  for (let stop = nextShareStop(journey); stop; stop = nextShareStop(journey)) {
    report(driver, { lat: stop.lat, lng: stop.lng, accuracy_meters: 5 });
    arriveAtShareStop(driver, journey, stop.id);
    completeShareStop(journey, stop.id);
  }
}

export function faultsOfSharing({ rider, quote, cents, told }: Order): string[] {
  const [request, another] = [...requests.values()].filter(({ quote_id }) => quote_id === quote);
  if (!request) return told === 'booked' ? ['told of a shared ride that is none'] : [];
  return [
    ...(another ? ['two shared rides for one price'] : []),
    ...(told === 'not booked' && goesOn(request)
      ? ['a shared ride goes on that is over for the person']
      : []),
    ...(request.rider_user_id === rider.id ? [] : ['a shared ride for somebody else']),
    ...(request.rider_total_cents === cents ? [] : ['another price for a shared ride']),
  ];
}
