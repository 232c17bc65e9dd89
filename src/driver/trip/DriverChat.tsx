import { TripMessages } from '../../trip/chat/TripMessages';
import type { RideTrip } from './useRideTrip';

/** What the driver and the rider write to each other, while the ride is the driver's. */
export const DriverChat = ({ ride }: { ride: RideTrip }) =>
  ride.job.driver_user_id ? (
    <TripMessages
      visible={ride.active && ride.chatOpen}
      api={ride.api}
      jobId={ride.job.id}
      driverId={ride.job.driver_user_id}
      role="driver"
      onClose={ride.onChatClose}
    />
  ) : null;
