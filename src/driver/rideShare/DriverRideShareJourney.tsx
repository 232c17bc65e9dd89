import type { ReactNode } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { SharedJourney } from '../../trip/sharedJourney';
import { SharedJourneyView } from './SharedJourneyView';
import { useSharedJourney } from './useSharedJourney';

type Props = { api: ApiClient; initial: SharedJourney; header?: ReactNode; onDone: () => void };

/** A journey with several riders, from the first pickup to their locked fares. */
export const DriverRideShareJourney = ({ api, initial, header, onDone }: Props) => (
  <SharedJourneyView header={header} ride={useSharedJourney(api, initial)} onDone={onDone} />
);
