import { DriverTripTerminationView } from './DriverTripTerminationView';
import { RiderTermination } from './RiderTermination';
import { type TerminationCardProps, useTermination } from './useTermination';

/**
 * Cancels a ride that hasn't started, or ends a running one before its destination. Where the price of that depends on
 * the ride's status, pass the status as `key`: nobody then confirms a price that was shown for the one before.
 */
export function TerminationCard(props: TerminationCardProps) {
  const view = useTermination(props);
  return props.role === 'driver' ? <DriverTripTerminationView {...view} /> : <RiderTermination {...view} />;
}
