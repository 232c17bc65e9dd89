import { button, type Panel } from '../console.ts';
import { html } from '../core/html.ts';
import { Refusal } from '../core/refusal.ts';
import { route } from '../core/router.ts';
import { forDrivers, forRiders, forUsers } from '../sessions.ts';
import {
  arriveAtShareStop,
  completeShareStop,
  journeyFor,
  lockFares,
  ownJourney,
  showJourney,
  showRequest,
  showToRider,
} from '../share/journeys.ts';
import { rideAlong } from '../share/locals.ts';
import { companionsOf, group } from '../share/matching.ts';
import { acceptShare, askAgain, declineShare, ownGroup, shareOffersOf } from '../share/offers.ts';
import { journeyOf, requests, type ShareRequest } from '../share/records.ts';
import { cancelRequest, expire, ownRequest, requestShare } from '../share/requests.ts';
import { users } from '../world.ts';

export const panel: Panel = {
  title: 'People who want to share a ride',
  draw: () => [...requests.values()].filter(({ status }) => status === 'WAITING').map(waiting),
};

const waiting = (request: ShareRequest) => html`<article>
  <b>${request.pickup_address} → ${request.dropoff_address}</b><br />
  <small>${users.get(request.rider_user_id)?.email}</small>
  <p>
    ${button('Find somebody to share with', `/local/ride-share/${request.id}/match`)}
    ${button('Find nobody', `/local/ride-share/${request.id}/expire`)}
  </p>
</article>`;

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
    expire(waitingRequest(params.id));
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
