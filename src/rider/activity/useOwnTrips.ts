import type { Job } from '../../core/records/trip';
import { useSharedTrip } from '../../trip/sharedTrip';
import { ownedActivityJobs } from './activityRules';

/** All trips that the rider can look up or write about: those of the lists, and the shared ride that they are on. */
export function useOwnTrips(jobs: readonly Job[], owner: string): Job[] {
  const shared = useSharedTrip();
  return ownedActivityJobs(shared ? [shared, ...jobs] : jobs, owner);
}
