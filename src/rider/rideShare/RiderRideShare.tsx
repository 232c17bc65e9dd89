import { useState } from 'react';
import { useRideInSight } from '../../trip/rideInSight';
import { safetyRide } from '../../trip/safetyRide';
import { useBack } from '../../ui/layers/useBack';
import { Awaited, onDemand } from '../../ui/onDemand';
import { RideShareView } from './RideShareView';
import { type RideShareProps, useRideShare } from './useRideShare';

const RiderTripHelp = onDemand(async () => (await import('../support/RiderTripHelp')).RiderTripHelp);

/** A shared ride, from its saved request to its fare. */
export function RiderRideShare(props: RideShareProps) {
  const ride = useRideShare(props);
  const { record, active, api, onBack } = props;
  const [helps, setHelps] = useState(false);
  useRideInSight(record.requestId);
  useBack(() => {
    if (!active) return false;
    if (!ride.busy) onBack();
  });
  const openSafety = () => {
    setHelps(false);
    safetyRide.set(record.requestId ?? null);
  };
  return (
    <>
      <RideShareView
        ride={ride}
        record={record}
        owner={api.session?.user.id}
        onBack={onBack}
        onHelp={() => setHelps(true)}
      />
      {helps ? (
        <Awaited>
          <RiderTripHelp
            visible={active}
            api={api}
            onClose={() => setHelps(false)}
            onSafety={ride.data?.journey ? openSafety : undefined}
          />
        </Awaited>
      ) : null}
    </>
  );
}
