import type { Job } from '../../core/records/trip';
import { parcelRequests } from './parcelRequests';
import { createRequestKeeper, type World } from './requestKeeper';
import { rideRequests } from './rideRequests';
import { sharedRideRequests } from './sharedRideRequests';

/** All that a rider has asked for and that is saved until its outcome is certain, at most one of each kind. */
export function createSavedRequests(world: World) {
  const keeper = createRequestKeeper(world);
  const rides = rideRequests(world, keeper);
  const parcels = parcelRequests(world, keeper);
  return {
    ...keeper,
    ...rides,
    ...parcels,
    ...sharedRideRequests(world, keeper),
    async settle(trips: readonly Job[]) {
      await rides.settle(trips);
      await parcels.settle(trips);
    },
  };
}
export type SavedRequestsStore = ReturnType<typeof createSavedRequests>;
