import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { endOf, type Job, type JobStatus, nextStop, type Stop } from '../../core/records/trip';
import { type JourneyPaymentView, journeyDate, journeyFare, journeyFareLines } from '../../trip/journey';
import { paidBefore } from '../../trip/payment';
import { Box } from '../../ui/base/Box';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, space } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { Icon } from '../../ui/Icon';
import { PickupButton } from '../../ui/kits/pickupKit';
import { journeyColours as colours } from './journeyKit';

type Props = {
  job: Job;
  stops: readonly Stop[];
  map: ReactNode;
  /** Missing for a ride that never had one. */
  driver: ReactNode;
  payment: JourneyPaymentView;
  /** What is shown may be out of date. */
  stale: boolean;
  onPayment: () => void;
  onDetails: () => void;
  onRefresh: () => void;
};

/** What a ride was and what it costs: whoever pays in cash looks here for the amount while the driver waits. */
export const ReceiptSummary = ({ job, stops, map, driver, payment, stale, ...on }: Props) => (
  <View style={styles.receipt}>
    {useRoomForMap() ? (
      <View style={styles.map}>
        {map}
        <View style={styles.corner}>
          <Outcome status={job.job_status} />
        </View>
      </View>
    ) : (
      <Outcome status={job.job_status} />
    )}
    <Press label="View ride details" onPress={on.onDetails} style={styles.route}>
      <Txt as="heading" color={colours.ink}>
        {`${placeOf(job.pickup_address) || 'Pickup'} → ${placeOf(job.dropoff_address) || 'Destination'}`}
      </Txt>
      <Txt color={colours.muted}>{journeyDate(endOf(job))}</Txt>
      {job.job_status === 'ENDED_EARLY' ? (
        <Txt as="small" color={colours.muted}>
          {nextStop(stops)
            ? 'Booked route shown. Remaining stops were not marked as visited.'
            : 'Booked route shown.'}
        </Txt>
      ) : null}
    </Press>
    <View style={styles.line} />
    {job.ending_disposition === 'REVIEW_PENDING' ? (
      <Tinted>
        <Txt as="value" color={colours.ink}>
          Fare under review
        </Txt>
        <Txt color={colours.ink}>
          {paidBefore(job) ? payment.detail : 'No payment is due until VURO resolves the review.'}
        </Txt>
      </Tinted>
    ) : (
      <Fare job={job} paid={payment.paid} />
    )}
    <Press label="View payment status" onPress={on.onPayment} style={styles.payment}>
      <Icon name={job.payment_method === 'CASH' ? 'wallet' : 'paymentCard'} size={24} color={colours.blue} />
      <View style={styles.fill}>
        <Txt as="value" color={colours.ink}>
          {payment.title}
        </Txt>
        <Txt as="small" color={colours.muted}>
          {paymentNote(job, payment)}
        </Txt>
      </View>
      <Icon name="chevron" size={18} color={colours.muted} />
    </Press>
    {driver}
    {stale ? (
      <Tinted>
        <Txt color={colours.ink}>Updates are interrupted. The last confirmed receipt is kept here.</Txt>
        <PickupButton title="Refresh receipt" onPress={on.onRefresh} />
      </Tinted>
    ) : null}
  </View>
);

/** On a small phone or in large text, the map would push the amount out of sight. */
function useRoomForMap() {
  const { height, fontScale } = useWindowDimensions();
  return height / fontScale > 700;
}

const placeOf = (address: string | null | undefined) => address?.split(' · ')[0];

const outcomes: Partial<Record<JobStatus, string>> = { ENDED_EARLY: 'Ended early', CANCELLED: 'Cancelled' };
function Outcome({ status }: { status: JobStatus }) {
  const text = outcomes[status];
  const [ink, fill] = text ? ['#A65A32', '#FFF2EB'] : ['#167747', '#E4F6EB'];
  return (
    <View style={[styles.outcome, { backgroundColor: fill }]}>
      <Icon name={text ? 'close' : 'check'} size={16} color={ink} />
      <Txt as="small" color={ink} style={styles.bold}>
        {text ?? 'Completed'}
      </Txt>
    </View>
  );
}

const Tinted = ({ children }: { children: ReactNode }) => (
  <Box pad={14} gap={space.s} round={radius.m} fill="#F1F5FC">
    {children}
  </Box>
);

function Fare({ job, paid }: { job: Job; paid: boolean }) {
  const total = journeyFare(job);
  const amount = total === null ? 'Unavailable' : money(total);
  const cancelled = job.job_status === 'CANCELLED';
  const lines = journeyFareLines(job);
  const totalLabel =
    job.ending_disposition === 'WAIVED'
      ? 'Fare waived'
      : cancelled
        ? 'Total fee'
        : paid
          ? 'Total paid'
          : 'Total fare';
  return (
    <View style={styles.fare}>
      {lines ? (
        lines.map(({ label, cents }) => <Line key={label} label={label} amount={money(cents)} />)
      ) : (
        <>
          <Line label={cancelled ? 'Cancellation fee' : 'Final fare'} amount={amount} />
          {cancelled ? null : (
            <Txt as="small" color={colours.muted}>
              Itemised fare details are unavailable for this record.
            </Txt>
          )}
        </>
      )}
      <View style={styles.line} />
      <View style={styles.amounts}>
        <Txt as="title" color={colours.ink}>
          {totalLabel}
        </Txt>
        <Txt as="title" color={colours.ink}>
          {amount}
        </Txt>
      </View>
    </View>
  );
}

const Line = ({ label, amount }: { label: string; amount: string }) => (
  <View style={styles.amounts}>
    <Txt color={colours.ink}>{label}</Txt>
    <Txt color={colours.ink}>{amount}</Txt>
  </View>
);

function paymentNote(job: Job, { title, sandbox, handover }: JourneyPaymentView): string {
  const free = journeyFare(job) === 0 && !paidBefore(job);
  // Nothing is said twice.
  if (free && title !== 'No payment due') return 'No payment due';
  if (sandbox) return 'SANDBOX · no live payment';
  return handover ? 'Cash handover is not confirmed' : 'View the recorded payment status';
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  bold: { fontWeight: '600' },
  receipt: { gap: 13 },
  map: { minHeight: 185, borderRadius: radius.l, overflow: 'hidden', backgroundColor: '#EDF3FC' },
  corner: { position: 'absolute', top: 10, right: 10 },
  outcome: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: radius.pill,
  },
  route: { gap: 2, paddingVertical: space.xs },
  line: { height: 1, backgroundColor: colours.line },
  fare: { gap: space.s },
  amounts: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space.m },
  payment: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: 14,
    borderWidth: 1,
    borderColor: colours.line,
    borderRadius: radius.m,
  },
});
