import { useRideInSight } from '../../trip/rideInSight';
import { useBack } from '../../ui/layers/useBack';
import { RideShareView } from './RideShareView';
import { type RideShareProps, useRideShare } from './useRideShare';

/** A shared ride, from its saved request to its fare. */
export function RiderRideShare(props: RideShareProps) {
  const ride = useRideShare(props);
  const { record, active, api, onBack } = props;
  useRideInSight(record.requestId);
  useBack(() => {
    if (!active) return false;
    if (!ride.busy) onBack();
  });
  return <RideShareView ride={ride} record={record} owner={api.session?.user.id} onBack={onBack} />;
}
