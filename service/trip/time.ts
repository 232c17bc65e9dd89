import { passJourneys } from '../rideShare/journeys.ts';
import { passGroups } from '../rideShare/offers.ts';
import { passRequests } from '../rideShare/requests.ts';
import { passAutomatic, passDuties } from './automatic.ts';
import { passCharges } from './cardCharges.ts';
import { passSearches } from './dispatch.ts';
import { passLocals } from './locals.ts';
import { passSchedules } from './schedule.ts';
import { passTravels } from './travel.ts';

/** Everything that happens only because time has passed; tells whether anything did. */
export function passTime(): boolean {
  return [
    passDuties(),
    passSchedules(),
    passSearches(),
    passCharges(),
    passTravels(),
    passAutomatic(),
    passRequests(),
    passGroups(),
    passJourneys(),
    passLocals(),
  ].includes(true);
}
