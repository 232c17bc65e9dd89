import { useDeferredValue } from 'react';
import type { PollingState } from '../core/usePolling';
import type { JobDetail, TripScreenProps } from '../trip/tripRecords';
import { tripRoute } from './tripRoute';

/**
 * The trip as its screen shows it: always the newest, for on an older one a step that was just taken could be pressed
 * once more. Only where another screen has to follow does this one stay until that has been loaded.
 */
export function useShownTrip(newest: PollingState<JobDetail>, role: TripScreenProps['role']) {
  const held = useDeferredValue(newest);
  const screen = ({ data }: PollingState<JobDetail>) => data && tripRoute(data, role);
  return screen(held) === screen(newest) ? newest : held;
}
