import { TripMessages } from '../../trip/chat/TripMessages';
import { ClosedChatView } from './ClosedChatView';
import type { RideTrip } from './useRideTrip';

/** What the driver and the rider write to each other until the ride begins; from then on it can only be read. */
export function DriverChat({ ride }: { ride: RideTrip }) {
  const { api, job, action, chatOpen, onCall, onChatClose } = ride;
  if (!job.driver_user_id) return null;
  return (
    <TripMessages
      visible={ride.active && chatOpen}
      api={api}
      jobId={job.id}
      driverId={job.driver_user_id}
      role="driver"
      closed={
        job.job_status === 'IN_PROGRESS'
          ? (chat) => <ClosedChatView chat={chat} error={action.error} onCall={onCall} onBack={onChatClose} />
          : undefined
      }
      onClose={onChatClose}
    />
  );
}
