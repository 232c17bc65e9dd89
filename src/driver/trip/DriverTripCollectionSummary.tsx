import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { useAction } from '../../core/useAction';
import { usePolling, usePollValue } from '../../core/usePolling';
import {
  cardPaymentView,
  collectionInstructions,
  type JobPayment,
  paymentMethodLabel,
  readJobPayment,
} from '../../trip/payment';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { IconTile } from '../../ui/IconTile';
import { inkOnTint, TripButton, TripSection, tripLabel } from '../../ui/kits/driverTripKit';

type Props = { api: ApiClient; job: Job };

/** What the driver has to collect at the end of a ride, or that nothing is due in cash. */
export function DriverTripCollectionSummary({ api, job }: Props) {
  const poll = usePolling(
    () => readJobPayment(api, job.id),
    `${job.id} ${job.job_status} ${job.final_total_cents}`,
    15_000,
  );
  // The polls between go unseen; only what the driver waits for shows.
  const asked = useAction();
  const { data } = poll;
  const fresh = usePollValue(poll, ({ updatedAt }, now) => now - updatedAt < 30_000);
  const ours =
    fresh &&
    data?.payment.job_status === job.job_status &&
    data.payment.payment_method === job.payment_method;
  return (
    <Collection
      job={job}
      payment={ours ? data.payment : null}
      loading={asked.busy || (data === undefined && !poll.error)}
      failed={Boolean(poll.error)}
      onRefresh={() => void asked.run(poll.refresh)}
    />
  );
}

type CollectionProps = {
  job: Job;
  payment: JobPayment | null;
  loading: boolean;
  failed: boolean;
  onRefresh: () => void;
};
export function Collection({ job, payment, loading, failed, onRefresh }: CollectionProps) {
  const method = job.payment_method;
  const cents = job.final_total_cents;
  const known = Number.isSafeInteger(cents) && Number(cents) >= 0;
  const fare = known ? money(cents) : 'Pending final fare';
  return (
    <TripSection>
      <View style={styles.head}>
        <IconTile icon="wallet" size={42} round={12} />
        <View style={styles.names}>
          <Txt style={tripLabel}>{labels[method ?? ''] ?? 'PAYMENT INSTRUCTIONS'}</Txt>
          <Txt as="value">{paymentMethodLabel(method)}</Txt>
        </View>
      </View>
      {method === 'CASH' ? (
        <>
          <Due fare={fare} />
          <Txt as="value">
            {!known
              ? 'Await final fare confirmation'
              : cents === 0
                ? 'No cash due from rider'
                : 'Ask the rider for this final cash fare'}
          </Txt>
          <Txt as="small" color={inkOnTint}>
            Trip completion does not confirm that cash was handed over. Do not treat this as money already
            received.
          </Txt>
        </>
      ) : method === 'CARD' ? (
        <Card job={job} fare={fare} payment={payment} known={known} />
      ) : method === 'PAYSHAP_DIRECT' ? (
        <>
          <Due fare={fare} />
          <Txt>{collectionInstructions(method, 'driver')}</Txt>
        </>
      ) : (
        <>
          <Txt as="title">{paymentMethodLabel(method)}</Txt>
          <Txt>{collectionInstructions(method, 'driver')}</Txt>
          <Txt as="small" color={inkOnTint}>{`Final rider fare: ${fare}`}</Txt>
        </>
      )}
      {failed ? (
        <Notice
          mood="bad"
          text="Payment status unavailable. The final fare above is from the confirmed trip record; collection or card settlement cannot be inferred."
        />
      ) : null}
      <TripButton
        title={loading ? 'Checking payment…' : 'Refresh payment status'}
        disabled={loading}
        onPress={onRefresh}
      />
    </TripSection>
  );
}

const labels: Partial<Record<string, string>> = {
  CASH: 'CASH TO COLLECT FROM RIDER',
  CARD: 'IN-APP CARD PAYMENT',
};

/** What the rider hands over: no other figure on the page is as large. */
const Due = ({ fare }: { fare: string }) => (
  <Txt grow={1.25} style={/\d/.test(fare) ? styles.due : styles.pending}>
    {fare}
  </Txt>
);

type CardProps = { job: Job; fare: string; payment: JobPayment | null; known: boolean };
function Card({ job, fare, payment, known }: CardProps) {
  const view = cardPaymentView(job.id, known ? job.final_total_cents : null, payment, payment !== null);
  return (
    <>
      <Txt as="display">Do not collect cash</Txt>
      <Txt as="value">{view.title}</Txt>
      <Txt>{view.detail}</Txt>
      <Txt as="small" color={inkOnTint}>
        {`Final rider fare: ${fare}. Driver earnings are shown separately.`}
      </Txt>
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  names: { flex: 1 },
  due: { fontSize: 42, lineHeight: 50, fontWeight: '800' },
  pending: { fontSize: 28, lineHeight: 34, fontWeight: '700' },
});
