import { AppState } from 'react-native';
import { useClockValue } from '../core/useClock';
import { lastReturn } from '../core/useForeground';
import type { PollingState } from '../core/usePolling';

/**
 * Whether a live trip may have moved on without the screen: no PIN, position or arrival time is shown then, and
 * nothing that changes the trip can be pressed.
 */
export function useStaleTrip(
  { error, updatedAt }: Pick<PollingState<unknown>, 'error' | 'updatedAt'>,
  active: boolean,
  oldest = 20_000,
) {
  return useClockValue(
    (now) =>
      !active ||
      AppState.currentState !== 'active' ||
      error !== '' ||
      updatedAt === 0 ||
      now - updatedAt > oldest ||
      updatedAt < lastReturn(),
  );
}
