import { button, called, type Desk, driveButtons, type Entry } from '../console.ts';
import { html } from '../core/html.ts';
import { Refusal } from '../core/refusal.ts';
import { route } from '../core/router.ts';
import {
  arriveAtShareStop,
  completeShareStop,
  endGroup,
  journeyFor,
  lockFares,
  ownJourney,
  showJourney,
  showRequest,
  showToRider,
  takeOut,
} from '../rideShare/journeys.ts';
import { rideAlong } from '../rideShare/locals.ts';
import { companionsOf, group } from '../rideShare/matching.ts';
import {
  acceptShare,
  askAgain,
  declineShare,
  ownGroup,
  shareOffersOf,
  unaskedGroups,
} from '../rideShare/offers.ts';
import {
  type Group,
  groups,
  isDroppedOff,
  journeyOf,
  journeys,
  nextShareStop,
  requests,
  requestsOf,
  type ShareRequest,
} from '../rideShare/records.ts';
import { cancelRequest, findNoCompany, ownRequest, requestShare } from '../rideShare/requests.ts';
import { forDrivers, forRiders, forUsers } from '../sessions.ts';
import { users } from '../world.ts';

export const desk: Desk = {
  underWay: () => [
    ...[...requests.values()].filter(({ status }) => status === 'WAITING').map(waiting),
    ...[...groups.values()].filter(isOpen).map(together),
  ],
};

function waiting({ id, created_at, ...request }: ShareRequest): Entry {
  const show = html`
    <b>Shared ride</b> of ${called(users.get(request.rider_user_id))}<br />
    <small>${request.pickup_address} → ${request.dropoff_address}</small>
    <p>Nobody goes the same way yet.</p>
    <p>
      ${button('Find somebody', `/local/ride-share/${id}/match`)}
      ${button('Find nobody', `/local/ride-share/${id}/expire`)}
    </p>`;
  return { id, at: created_at, show };
}

/** These people ride together, or are about to: none of them has given up, and the ride isn't over. */
const isOpen = (group: Group) =>
  !journeys.get(group.id)?.locked_at && requestsOf(group).every(({ status }) => status === 'MATCHED');

function together(group: Group): Entry {
  const journey = journeys.get(group.id);
  const riders = requestsOf(group).map(({ id, rider_user_id }) => ({
    id,
    name: called(users.get(rider_user_id)),
    rides: !isDroppedOff(id, journey),
  }));
  const riding = riders.filter(({ rides }) => rides);
  const driver = users.get(group.reserved_driver_user_id ?? '');
  const asked = unaskedGroups().includes(group) ? undefined : users.get(group.offer?.driver ?? '');
  const next = nextShareStop(journey ?? group);
  const state = driver
    ? `${called(driver)} drives; next stop: ${next?.address}.`
    : asked
      ? `Offered to ${called(asked)}.`
      : 'Naledi (of the service) comes if nobody else does within 20 seconds.';
  const show = html`
    <b>Shared ride</b> of ${riders.map(({ name }) => name).join(' and ')}
    <p>${state}</p>
    ${driver ? driveButtons(driver) : ''}
    <p>
      ${riding.length > 1 ? riding.map(({ id, name }) => button(`Take out ${name}`, `/local/ride-share/${id}/take-out`)) : ''}
      ${button(driver ? 'Support ends the ride' : 'Find no driver', `/local/ride-share/groups/${group.id}/end`)}
    </p>`;
  return { id: group.id, at: group.formed_at, show };
}

function waitingRequest(id: string): ShareRequest {
  const request = requests.get(id);
  if (request?.status !== 'WAITING') throw new Refusal(404, 'RIDE_SHARE_REQUEST_NOT_FOUND');
  return request;
}

export const routes = [
  // Whoever waits is put together with the next one who does, wherever they go, or with somebody of the service's own.
  route('POST', '/local/ride-share/:id/match', ({ params }) => {
    const request = waitingRequest(params.id);
    const [companion] = companionsOf(request);
    if (companion) group(companion, request);
    else rideAlong(request);
    return {};
  }),
  route('POST', '/local/ride-share/:id/expire', ({ params }) => {
    findNoCompany(waitingRequest(params.id));
    return {};
  }),

  route('POST', '/local/ride-share/groups/:id/end', ({ params }) => {
    const group = groups.get(params.id);
    if (!group) throw new Refusal(404, 'RIDE_SHARE_REQUEST_NOT_FOUND');
    endGroup(group);
    return {};
  }),
  route('POST', '/local/ride-share/:id/take-out', ({ params }) => {
    const request = requests.get(params.id);
    if (!request) throw new Refusal(404, 'RIDE_SHARE_REQUEST_NOT_FOUND');
    takeOut(request);
    return {};
  }),

  forRiders('POST', '/v1/ride-share/requests', ({ user, json }) =>
    showRequest(requestShare(user, json.quote_id)),
  ),
  forRiders('GET', '/v1/ride-share/requests/:id', ({ user, params }) =>
    showRequest(ownRequest(user, params.id)),
  ),
  forRiders('POST', '/v1/ride-share/requests/:id/cancel', ({ user, params }) => {
    const request = ownRequest(user, params.id);
    cancelRequest(request);
    return showRequest(request);
  }),
  forRiders('POST', '/v1/ride-share/groups/:id/dispatch-offer', ({ user, params }) => {
    askAgain(ownGroup(user, params.id));
    return {};
  }),
  forUsers('POST', '/v1/ride-share/groups/:id/journey', ({ user, params }) => {
    const journey = journeyFor(ownGroup(user, params.id));
    return { journey: user.role === 'DRIVER' ? showJourney(journey) : showToRider(journey, user.id) };
  }),

  forDrivers('GET', '/v1/driver/ride-share/offers', ({ user }) => ({ offers: shareOffersOf(user) })),
  forDrivers('POST', '/v1/driver/ride-share/offers/:id/accept', ({ user, params }) => ({
    driver_reserved: true,
    journey: showJourney(journeyFor(acceptShare(user, params.id))),
  })),
  forDrivers('POST', '/v1/driver/ride-share/offers/:id/decline', ({ user, params }) => {
    declineShare(user, params.id);
    return {};
  }),
  forDrivers('GET', '/v1/driver/ride-share/journeys/active', ({ user }) => {
    const journey = journeyOf(user);
    return { journey: journey ? showJourney(journey) : null };
  }),
  forDrivers('POST', '/v1/driver/ride-share/journeys/:id/stops/:stop/arrive', ({ user, params }) => ({
    journey: showJourney(arriveAtShareStop(user, ownJourney(user, params.id), params.stop)),
  })),
  forDrivers('POST', '/v1/driver/ride-share/journeys/:id/stops/:stop/complete', ({ user, params }) => ({
    journey: showJourney(completeShareStop(ownJourney(user, params.id), params.stop)),
  })),
  forDrivers('POST', '/v1/driver/ride-share/journeys/:id/settlement-snapshot', ({ user, params }) => ({
    settlement: lockFares(ownJourney(user, params.id)),
  })),
];
