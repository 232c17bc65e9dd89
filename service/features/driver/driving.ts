/*
 * Exposes the steps of a ride as routes, each a thin call into the trip code. A step finds the
 * caller's ride through ownRide, hands it to its function, and passes the resulting job to one
 * shared helper for the answer. The fare preview changes no step and is open to users in general.
 */
import { forDrivers, forUsers } from '../../sessions.ts';
import {
  arrive,
  arriveAtStop,
  checkPin,
  complete,
  farePreview,
  leaveStop,
  setOut,
  start,
} from '../../trip/driving.ts';
import { ownRide, shownTo } from '../../trip/rides.ts';
import type { Job, User } from '../../world.ts';

/**
 * The job argument is evaluated first, so a step that throws leaves nothing to show.
 */
const seen = ({ user }: { user: User }, job: Job) => ({ job: shownTo(user, job) });

// The driver's steps from an accepted ride to its end.
export const routes = [
  forDrivers('POST', '/v1/driver/jobs/:id/en-route', (call) => seen(call, setOut(ownRide(call)))),
  forDrivers('POST', '/v1/driver/jobs/:id/arrived', (call) => seen(call, arrive(call.user, ownRide(call)))),
  forDrivers('POST', '/v1/driver/jobs/:id/verify-pin', (call) =>
    seen(call, checkPin(ownRide(call), call.json.pin)),
  ),
  forDrivers('POST', '/v1/driver/jobs/:id/start', (call) => seen(call, start(ownRide(call)))),
  forDrivers('POST', '/v1/driver/jobs/:id/stops/:stop/arrived', (call) =>
    seen(call, arriveAtStop(call.user, ownRide(call), call.params.stop)),
  ),
  forDrivers('POST', '/v1/driver/jobs/:id/stops/:stop/depart', (call) =>
    seen(call, leaveStop(ownRide(call), call.params.stop)),
  ),
  forUsers('GET', '/v1/jobs/:id/fare-preview', (call) => farePreview(ownRide(call))),
  forDrivers('POST', '/v1/driver/jobs/:id/complete', (call) =>
    seen(call, complete(call.user, ownRide(call))),
  ),
];
