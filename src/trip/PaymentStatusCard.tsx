import type { ApiClient } from '../core/apiClient';
import { useAction } from '../core/useAction';
import { type PollingState, usePolling } from '../core/usePolling';
import { Button, Card, Copy, ErrorNotice, Heading } from '../ui/kits/riderKit';
import { Pill } from '../ui/Pill';
import { isUnsettled } from './paystackRecord';
import { checkPaystackTrip, type PaystackTrip, paystackTripView, readPaystackTrip } from './paystackTrip';

type Props = {
  api: ApiClient;
  jobId: string;
  /** What the page expects to be charged. Not read: the card shows the amount on record. */
  expectedAmount?: number | null;
  /** The ride was cancelled, or no driver came. */
  over?: boolean;
  /** What cancelling cost the rider, in cents. */
  fee?: number | null;
};

/** The card charge of a ride, for the driver's pages, which don't read it otherwise. */
export function PaymentStatusCard(props: Props) {
  const { api, jobId } = props;
  const poll = usePolling(() => readPaystackTrip(api, jobId), jobId, 15_000);
  return <CardStatus {...props} poll={poll} />;
}

/** The same for the rider's page, which has read the charge already. */
export function CardStatus({ api, jobId, over, fee, poll }: Props & { poll: PollingState<PaystackTrip> }) {
  const { busy, error, run } = useAction();
  const asked = useAction();
  const record = poll.data;
  return (
    <CardPayment
      record={record}
      over={over}
      fee={fee}
      loading={asked.busy || (!record && !poll.error)}
      checking={busy}
      // Once the payment is decided, it no longer matters that it couldn't be checked.
      error={(isUnsettled(record?.operation) && error) || poll.error}
      onCheck={() =>
        run(async () => {
          if (!record) return;
          await checkPaystackTrip(api, jobId, record.environment);
          await poll.refresh();
        })
      }
      onRefresh={() => void asked.run(poll.refresh)}
    />
  );
}

type CardPaymentProps = {
  record: PaystackTrip | undefined;
  over?: boolean;
  fee?: number | null;
  loading: boolean;
  checking: boolean;
  error: string;
  onCheck: () => void;
  onRefresh: () => void;
};
export function CardPayment({
  record,
  over,
  fee,
  loading,
  checking,
  error,
  onCheck,
  onRefresh,
}: CardPaymentProps) {
  const view = paystackTripView(record, over, fee);
  const { operation } = record ?? {};
  const test = record?.environment === 'test';
  const cents = operation?.amount_cents;
  const amount = typeof cents === 'number' ? `Amount: R${(cents / 100).toFixed(2)} · ` : '';
  return (
    <Card>
      <Pill text={test ? 'Historical Paystack TEST card' : 'Paystack card'} />
      <Heading>{!record && loading ? 'Checking card status…' : view.title}</Heading>
      <Copy>{view.detail}</Copy>
      {operation ? <Copy muted>{`${amount}Operation ${operation.id.slice(0, 8)}`}</Copy> : null}
      <Copy muted>{test ? 'Historical TEST payment record.' : 'Live Paystack payment record.'}</Copy>
      <Copy muted>No cash is collected for this CARD booking.</Copy>
      <ErrorNotice message={error} />
      {isUnsettled(operation) ? (
        <Button
          title={checking ? 'Checking…' : 'Check same Paystack operation'}
          secondary
          disabled={checking || loading}
          onPress={onCheck}
        />
      ) : null}
      <Button title="Refresh payment status" secondary disabled={checking || loading} onPress={onRefresh} />
    </Card>
  );
}
