/*
 * Switches a driver's duty on and off and takes in positions; the switches answer with the duty
 * record read after the change.
 */
import { forDrivers } from '../../sessions.ts';
import { breakAfterRide, dutyRecord, goOffline, goOnline, report } from '../../trip/duty.ts';
import { travelOn } from '../../trip/travel.ts';

export const routes = [
  forDrivers('GET', '/v1/driver/duty', ({ user }) => dutyRecord(user)),
  forDrivers('POST', '/v1/driver/go-online', ({ user, json }) => {
    goOnline(user, json);
    return dutyRecord(user);
  }),
  forDrivers('POST', '/v1/driver/go-offline', ({ user }) => {
    goOffline(user);
    return dutyRecord(user);
  }),
  forDrivers('POST', '/v1/driver/break-after-job', ({ user, json }) => {
    // Only a literal true switches it on; a missing value or the string "true" switches it off.
    breakAfterRide(user, json.enabled === true);
    return dutyRecord(user);
  }),
  forDrivers('POST', '/v1/driver/location', ({ user, json }) => {
    report(user, json);
    travelOn(user);
    return {};
  }),
];
