import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { supportEmail } from '../../core/support';
import { usePolling } from '../../core/usePolling';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { eligibilityPath } from '../security/riderEligibility';

/** Says so when no driver can come before the rider's identity is checked. */
type Props = { api: ApiClient; job: Job; onCheck: () => void };
export function RiderSecurityNotice({ api, job, onCheck }: Props) {
  const pickupAt = job.booking_mode === 'SCHEDULED' ? job.scheduled_pickup_at : null;
  const check = usePolling(
    async () => (await api.request(eligibilityPath(pickupAt))).verification_required === true,
    JSON.stringify([job.id, pickupAt]),
    15_000,
  );
  if (!check.data && !check.error) return null;
  return (
    <BookingSecurity
      required={check.data === true}
      error={check.error}
      loading={check.loading}
      onCheck={onCheck}
      onRefresh={() => void check.refresh()}
    />
  );
}

type ViewProps = {
  required: boolean;
  error: string;
  loading: boolean;
  onCheck: () => void;
  onRefresh: () => void;
};
export const BookingSecurity = ({ required, error, loading, onCheck, onRefresh }: ViewProps) => (
  <Card>
    <Heading>Booking security</Heading>
    <ErrorNotice message={error} />
    {required ? (
      <>
        <Copy>
          An additional verification is required before a driver can be assigned. Your existing booking
          remains visible here.
        </Copy>
        <Copy muted>
          {`Contact ${supportEmail} for identity-review help. Existing cancellation rules still apply.`}
        </Copy>
        <Button title="Open Security Check" onPress={onCheck} />
      </>
    ) : null}
    <Button secondary title="Refresh security check" disabled={loading} onPress={onRefresh} />
  </Card>
);
