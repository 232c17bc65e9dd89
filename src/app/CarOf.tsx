import type { ApiClient } from '../core/apiClient';
import { hasDriver, type Job } from '../core/records/trip';
import { usePolling } from '../core/usePolling';
import { CarCard } from '../rider/pickup/CarCard';
import { useDriverOf, useMetDriver } from '../rider/pickup/metDriver';
import { meetLiveDriver } from '../rider/pickup/useLiveRide';

/** Who drives a rider, or carries their parcel: asked for until the car is known, and kept from then on. */
export function useCarOf(api: ApiClient, id: string, job: Job | undefined) {
  const met = useMetDriver(job ?? { id });
  const last = useDriverOf(id);
  const driver = job ? met : last;
  usePolling(
    async () => {
      // Of a trip that is over, the backend tells no car. What the phone knows of the last one has to stay.
      if (job && hasDriver(job) && !driver?.vehicle) await meetLiveDriver(api, job);
      return null;
    },
    [id, job?.driver_user_id, job?.job_status].join(' '),
    15_000,
  );
  return driver;
}

export const CarOf = ({ api, job }: { api: ApiClient; job: Job }) => (
  <CarCard driver={useCarOf(api, job.id, job)} />
);
