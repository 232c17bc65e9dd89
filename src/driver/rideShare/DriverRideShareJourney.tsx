import type { ReactNode } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useRideInSight } from '../../trip/rideInSight';
import type { SharedJourney } from '../../trip/sharedJourney';
import { useBack } from '../../ui/layers/useBack';
import { SharedJourneyView } from './SharedJourneyView';
import { useSharedJourney } from './useSharedJourney';

type Props = {
  api: ApiClient;
  initial: SharedJourney;
  header?: ReactNode;
  onHelp: () => void;
  onDone: () => void;
};

/** A journey with several riders, from the first pickup to their locked fares. */
export function DriverRideShareJourney({ api, initial, header, onHelp, onDone }: Props) {
  useRideInSight(initial.id);
  const ride = useSharedJourney(api, initial);
  useBack(() => ride.mayLeave && onDone());
  return <SharedJourneyView header={header} ride={ride} onHelp={onHelp} onDone={onDone} />;
}
