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
import { ownRide } from '../../trip/rides.ts';

// The driver's steps from an accepted ride to its end.
export const routes = [
  forDrivers('POST', '/v1/driver/jobs/:id/en-route', (call) => ({ job: setOut(ownRide(call)) })),
  forDrivers('POST', '/v1/driver/jobs/:id/arrived', (call) => ({ job: arrive(call.user, ownRide(call)) })),
  forDrivers('POST', '/v1/driver/jobs/:id/verify-pin', (call) => ({
    job: checkPin(ownRide(call), call.json.pin),
  })),
  forDrivers('POST', '/v1/driver/jobs/:id/start', (call) => ({ job: start(ownRide(call)) })),
  forDrivers('POST', '/v1/driver/jobs/:id/stops/:stop/arrived', (call) => ({
    job: arriveAtStop(call.user, ownRide(call), call.params.stop),
  })),
  forDrivers('POST', '/v1/driver/jobs/:id/stops/:stop/depart', (call) => ({
    job: leaveStop(ownRide(call), call.params.stop),
  })),
  forUsers('GET', '/v1/jobs/:id/fare-preview', (call) => farePreview(ownRide(call))),
  forDrivers('POST', '/v1/driver/jobs/:id/complete', (call) => ({ job: complete(call.user, ownRide(call)) })),
];
