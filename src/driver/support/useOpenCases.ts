import { useSyncExternalStore } from 'react';
import { usePolling } from '../../core/usePolling';
import type { DriverCases } from './driverCases';

/** For the page that shows them. What support answers appears there by itself. */
export function useOpenCases({ renew, subscribe, get }: DriverCases) {
  usePolling(renew, '', 10_000);
  return useSyncExternalStore(subscribe, get);
}
