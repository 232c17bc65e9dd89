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
  /** A shared ride has none, and no other before the rides are known. */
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
  // Whoever looks for the next one by now doesn't wait for this car.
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
