import { steadyNow } from '../platform/steadyClock';
import { createShared } from './bus';

/** Whether the last exchange with the backend got an answer. Both roles' offline covers follow it. */
export type DriverConnection = 'online' | 'offline';

const connection = createShared<DriverConnection>('online');

export const getDriverConnection = connection.get;
export const subscribeDriverConnection = connection.subscribe;

/** Since when the app has been on the screen. */
let inSightSince = 0;

export function appInSight(isInSight: boolean) {
  inSightSince = isInSight ? steadyNow() : Number.POSITIVE_INFINITY;
}

/** Phones cut off calls when the app leaves the screen: such a failure doesn't mean that the line is down. */
export function reportDriverNetwork(line: DriverConnection, asked = steadyNow()) {
  if (line === 'online' || asked >= inSightSince) connection.set(line);
}
