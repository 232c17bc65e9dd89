import type { ApiClient } from '../../core/apiClient';
import { isActive, type Job, jobStatusLabel } from '../../core/records/trip';
import { useHeldOpen } from '../../core/resting';
import { usePolling } from '../../core/usePolling';
import { useDriverOf, useMetDriver } from '../../rider/pickup/metDriver';
import { meetLiveDriver } from '../../rider/pickup/useLiveRide';
import { RideBar } from '../RideBar';

type Props = {
  api: ApiClient;
  ride: string;
  /** The ride as the lists have it. They name no shared ride, and none at all until they have been read. */
  job: Job | undefined;
  onOpen: () => void;
};

/** Who comes, and how far they are, on every page that doesn't say so itself. */
export function RiderRideBar({ api, ride, job, onOpen }: Props) {
  const met = useMetDriver(job ?? { id: ride });
  const last = useDriverOf(ride);
  const driver = job ? met : last;
  usePolling(
    async () => {
      if (job?.driver_user_id && !driver?.vehicle) await meetLiveDriver(api, job);
      return null;
    },
    [ride, job?.driver_user_id, job?.job_status].join(' '),
    15_000,
  );
  const what = job?.service_code === 'SEND' ? 'delivery' : 'ride';
  const plate = driver?.vehicle?.registration_number;
  // Its driver may still be near, while the rider already looks for the next car: they must not take this one for that.
  const lastRide = job && !isActive(job) ? `Your last ${what}` : '';
  const status = job ? jobStatusLabel(job) : 'Open your ride';
  return (
    <RideBar
      label={`Open your ${what}`}
      title={lastRide || plate || `Your ${what}`}
      detail={[status, lastRide && plate, driver?.name].filter(Boolean).join(' · ')}
      disabled={useHeldOpen()}
      onOpen={onOpen}
    />
  );
}
