import { AppState } from 'react-native';
import { lastReturn } from '../core/useForeground';
import { type PollingState, usePollValue } from '../core/usePolling';

/**
 * Whether a live trip may have moved on without the screen: no PIN, position or arrival time is shown then, and
 * nothing that changes the trip can be pressed.
 */
export function useStaleTrip(
  poll: Pick<PollingState<unknown>, 'peek' | 'follow'>,
  active = true,
  oldest = 20_000,
) {
  return usePollValue(
    poll,
    ({ error, updatedAt }, now) =>
      !active ||
      AppState.currentState !== 'active' ||
      error !== '' ||
      updatedAt === 0 ||
      now - updatedAt > oldest ||
      updatedAt < lastReturn(),
  );
}
