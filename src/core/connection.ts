import { createShared } from './bus';

/** Whether the last exchange with the backend got an answer. Both roles' offline covers follow it. */
export type DriverConnection = 'online' | 'offline';

const connection = createShared<DriverConnection>('online');

export const getDriverConnection = connection.get;
export const subscribeDriverConnection = connection.subscribe;

export function reportDriverNetwork(reachable: boolean) {
  connection.set(reachable ? 'online' : 'offline');
}
