import type { ApiClient } from '../../core/apiClient';
import { comesBack, isActive, type Job, jobStatusLabel } from '../../core/records/trip';
import { useHeldOpen } from '../../core/resting';
import { useSharedTrip } from '../../trip/sharedTrip';
import { wholePlate } from '../../ui/formats/plate';
import { useCarOf } from '../CarOf';
import { RideBar } from '../RideBar';

type Props = {
  api: ApiClient;
  ride: string;
  /** The ride as the lists have it. They name no shared ride, and none at all until they have been read. */
  job: Job | undefined;
  onOpen: () => void;
};

/** Who comes, and how far they are, on every page that doesn't say so itself. */
export function RiderRideBar({ api, ride, job: listed, onOpen }: Props) {
  const shared = useSharedTrip();
  const job = shared?.id === ride ? shared : listed;
  const driver = useCarOf(api, ride, job);
  const what = job?.service_code === 'SEND' ? 'delivery' : 'ride';
  const back = job !== undefined && comesBack(job);
  // A car that has broken down brings nothing back.
  const broken = back && job.courier_status?.breakdown_reported;
  const plate = broken ? '' : driver?.vehicle?.registration_number;
  // Its driver may still be near, while the rider already looks for the next car: they must not take this one for that.
  const lastRide = job && !isActive(job) ? `Your last ${what}` : '';
  const status = job ? jobStatusLabel(job) : 'Open your ride';
  const who = broken
    ? 'VURO arranges it: have the return PIN ready'
    : back
      ? 'Have the return PIN ready'
      : driver?.name;
  const asked = job?.route_change_awaits_user_id && job.route_change_awaits_user_id === job.rider_user_id;
  return (
    <RideBar
      label={`Open your ${what}`}
      title={lastRide || plate || `Your ${what}`}
      detail={
        asked
          ? 'Your driver requested a change'
          : [status, lastRide && wholePlate(plate), who].filter(Boolean).join(' · ')
      }
      disabled={useHeldOpen()}
      onOpen={onOpen}
    />
  );
}
