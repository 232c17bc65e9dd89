import { chatTexts } from '../../trip/chat/chatTexts';
import { TripMessages } from '../../trip/chat/TripMessages';
import { Layer } from '../../ui/layers/Layer';
import { ClosedChatView } from './ClosedChatView';
import type { RideTrip } from './useRideTrip';

/** What the driver and the rider write to each other until the ride begins; from then on, the way to call instead. */
export function DriverChat({ ride }: { ride: RideTrip }) {
  const { api, job, chatOpen, onChatClose } = ride;
  const visible = ride.active && chatOpen;
  if (!job.driver_user_id) return null;
  if (job.job_status === 'IN_PROGRESS')
    return (
      <Layer open={visible} label={chatTexts.driver.title} onClose={onChatClose}>
        <ClosedChatView error={ride.action.error} onCall={ride.onCall} onBack={onChatClose} />
      </Layer>
    );
  return (
    <TripMessages
      visible={visible}
      api={api}
      jobId={job.id}
      driverId={job.driver_user_id}
      role="driver"
      onClose={onChatClose}
    />
  );
}
