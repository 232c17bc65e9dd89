import type { ActionState } from '../../core/useAction';
import { dial } from '../../platform/links';
import type { RiderTripProps } from '../../trip/useTripHelp';

// Made outside the screen: functions made in it keep its earlier drawings in memory, one more with every poll.

export const refreshing =
  (trip: RiderTripProps['trip'], onChanged: RiderTripProps['onChanged']) => async () => {
    const now = await trip.refresh();
    await onChanged();
    return now;
  };

export const running = (run: ActionState['run']) => (act: () => Promise<unknown>) => () => void run(act);

export const calling = (phone: string, tell: ActionState['setError']) => () => dial(phone, tell);
