import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { usePolling } from '../../core/usePolling';
import { readPaystackTrip, retryNeeded } from '../../trip/paystackTrip';
import { Button, Card, Copy, Heading } from '../../ui/kits/riderKit';

type Props = { api: ApiClient; jobs: readonly Job[]; onOpen: (jobId: string) => void };

/**
 * The bank declined a ride's card while its page was closed. The lists say that a driver is looked for, but nobody is
 * asked before the rider agrees to another payment.
 */
export function DeclinedRide({ api, jobs, onOpen }: Props) {
  const ride = jobs.find(
    (job) => job.payment_method === 'CARD' && job.job_status === 'SEARCHING' && !job.dispatch_paused,
  );
  const { data: declined } = usePolling(
    async () => ride !== undefined && retryNeeded(await readPaystackTrip(api, ride.id)),
    `${ride?.id} ${ride?.updated_at}`,
    15_000,
  );
  return ride && declined ? <DeclinedCard onOpen={() => onOpen(ride.id)} /> : null;
}

export const DeclinedCard = ({ onOpen }: { onOpen: () => void }) => (
  <Card>
    <Heading>Your card payment failed</Heading>
    <Copy>No driver is looked for until you agree to another payment.</Copy>
    <Button title="Choose how to go on" onPress={onOpen} />
  </Card>
);
