import { useState } from 'react';
import type { Job } from '../../core/records/trip';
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
  /** Help is about this ride, also when that ends while its rider is still writing. */
  const [about, setAbout] = useState<Job>();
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
        onHelp={() => {
          setAbout(ride.trip ?? about);
          setHelps(true);
        }}
      />
      {about ? (
        <Awaited>
          <RiderTripHelp
            visible={active && helps}
            api={api}
            job={about}
            onClose={() => setHelps(false)}
            onSafety={ride.data?.journey ? openSafety : undefined}
          />
        </Awaited>
      ) : null}
    </>
  );
}
