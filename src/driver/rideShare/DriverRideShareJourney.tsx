import { type ReactNode, useEffect, useEffectEvent } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import type { DutyLocation } from '../../device/driverDuty';
import { useRideInSight } from '../../trip/rideInSight';
import type { SharedJourney } from '../../trip/sharedJourney';
import { useTellSharedTrip } from '../../trip/sharedTrip';
import { useBack } from '../../ui/layers/useBack';
import { SharedJourneyView } from './SharedJourneyView';
import { useSharedJourney } from './useSharedJourney';

type Props = {
  api: ApiClient;
  initial: SharedJourney;
  /** Where the backend last saw the driver. */
  car?: DutyLocation | null;
  header?: ReactNode;
  onHelp: () => void;
  /** Its fares are locked. */
  onEnd: (id: string) => void;
  onDone: () => void;
};

/** A journey with several riders, from the first pickup to their locked fares. */
export function DriverRideShareJourney({ api, initial, car, header, onHelp, onEnd, onDone }: Props) {
  useRideInSight(initial.id);
  const ride = useSharedJourney(api, initial, car);
  useTellSharedTrip(ride.over ? null : tripOf(ride.journey));
  const settled = ride.settlement !== undefined;
  const end = useEffectEvent(() => onEnd(initial.id));
  useEffect(() => {
    if (settled) end();
  }, [settled]);
  useBack(() => ride.mayLeave && onDone());
  return <SharedJourneyView header={header} ride={ride} onHelp={onHelp} onDone={onDone} />;
}

/** From the first door to the last. */
const tripOf = ({ id, created_at, stops }: SharedJourney): Job => ({
  id,
  service_code: 'RIDE',
  payment_method: 'RIDE_SHARE',
  job_status: 'IN_PROGRESS',
  pickup_address: stops[0]?.address,
  dropoff_address: stops.at(-1)?.address,
  created_at,
  stops: [],
});
