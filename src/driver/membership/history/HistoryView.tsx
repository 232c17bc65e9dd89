import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Notice } from '../../../ui/base/Notice';
import { Press } from '../../../ui/base/Press';
import { Row } from '../../../ui/base/Row';
import { Txt } from '../../../ui/base/Txt';
import { radius, shared, space } from '../../../ui/base/tokens';
import { amountText } from '../../../ui/formats/money';
import { Icon } from '../../../ui/Icon';
import {
  DriverAction,
  DriverEmpty,
  DriverPanel,
  DriverSegment,
  VURO_BLUE,
  VURO_LINE,
} from '../../../ui/kits/driverKit';
import { Loading } from '../../../ui/Loading';
import { Pill } from '../../../ui/Pill';
import type { DriverBilling } from '../paymentRecords';
import { paymentMethod, paymentStatus, planName, shortDate } from '../paymentWords';
import { Fact, Failure, IconHead, Stack } from '../pieces';
import { CustomRange } from './CustomRange';
import type { HistoryFilter, HistoryPage, HistoryRange, PaymentTransaction } from './paymentHistory';
import { PaymentTag } from './TransactionView';

const types = [
  { id: 'ALL', title: 'All Transactions' },
  { id: 'MEMBERSHIP', title: 'Membership' },
  { id: 'SERVICE_FEE', title: 'Service Fees' },
] as const;
const ranges: [HistoryRange, string][] = [
  ['ALL', 'All Time'],
  ['THIS_MONTH', 'This Month'],
  ['LAST_3', 'Last 3 Months'],
  ['LAST_6', 'Last 6 Months'],
  ['CUSTOM', 'Custom Date Range'],
];

type Props = {
  billing: DriverBilling | undefined;
  filter: HistoryFilter;
  /** Null when it came incomplete. */
  page: HistoryPage | null | undefined;
  transactions: readonly PaymentTransaction[];
  loading: boolean;
  failed: boolean;
  loadingMore: boolean;
  error: string;
  onRetry: () => void;
  onFilter: (filter: HistoryFilter) => void;
  /** Absent after the last page. */
  onMore?: () => void;
  onOpen: (transaction: PaymentTransaction) => void;
};

export function HistoryView({ billing, filter, page, transactions, loadingMore, onFilter, ...rest }: Props) {
  const [choosing, setChoosing] = useState(false);
  const [typed, setTyped] = useState({ from: '', to: '' });
  const noFees = page?.service_fee_history_available === false;
  return (
    <Stack testID="driver-phase4-payment-history">
      <Txt as="heading" header>
        Payment History
      </Txt>
      <PlanSummary billing={billing} />
      <DriverSegment options={types} value={filter.type} onChange={(type) => onFilter({ ...filter, type })} />
      <DriverPanel>
        <IconHead icon="calendar" title="Date" />
        {ranges.map(([range, title]) => (
          <Row
            key={range}
            title={title}
            detail={range === 'CUSTOM' && filter.days ? `${filter.days.from} – ${filter.days.to}` : null}
            selected={range === filter.range}
            end={range === filter.range ? <Icon name="check" color={VURO_BLUE} /> : undefined}
            last={range === 'CUSTOM'}
            onPress={() => (range === 'CUSTOM' ? setChoosing(true) : onFilter({ ...filter, range }))}
          />
        ))}
      </DriverPanel>

      {rest.loading ? <Loading text="Loading your payments…" /> : null}
      {rest.failed ? (
        <Failure label="Payment history could not be retrieved from your account." onRetry={rest.onRetry} />
      ) : null}
      {page === null ? (
        <Notice
          mood="warn"
          icon="alert"
          text="The payment service returned an incomplete response. No transaction details have been assumed."
        />
      ) : null}
      {noFees ? (
        <Notice
          mood="warn"
          icon="alert"
          text="Service-fee history is not yet connected to this payment view. The transactions shown here are limited to supported recorded membership and card-setup entries."
        />
      ) : null}
      {page?.older_history_may_be_missing === true ? (
        <Notice
          mood="warn"
          icon="alert"
          text="Older payment records may not appear in this view. Please contact support if you need a complete historical statement."
        />
      ) : null}
      {page && transactions.length === 0 && !(noFees && filter.type === 'SERVICE_FEE') ? (
        <DriverPanel>
          <DriverEmpty
            icon="paymentCard"
            title="No Transactions Found"
            description="There are no recorded transactions for these filters. Change the filters to look at another period."
          />
        </DriverPanel>
      ) : null}
      {transactions.map((transaction, at) => (
        <Transaction
          key={`${transaction.id ?? at}`}
          transaction={transaction}
          onPress={() => rest.onOpen(transaction)}
        />
      ))}
      <Notice mood="bad" icon="alert" text={rest.error} />
      {rest.onMore ? (
        <DriverAction
          secondary
          title={loadingMore ? 'Loading…' : 'Load More Transactions'}
          busy={loadingMore}
          onPress={rest.onMore}
        />
      ) : null}
      <Notice
        icon="info"
        text="Membership payments and service fees are listed separately. Only transactions confirmed by your account are shown."
      />
      {choosing ? (
        <CustomRange
          days={typed}
          onType={setTyped}
          onClose={() => setChoosing(false)}
          onApply={(days) => {
            setChoosing(false);
            onFilter({ ...filter, range: 'CUSTOM', days });
          }}
        />
      ) : null}
    </Stack>
  );
}

function PlanSummary({ billing }: { billing: DriverBilling | undefined }) {
  const plan = planName(billing?.active_plan);
  const due = plan === 'Vuro Monthly Membership' && Boolean(billing?.next_payment_date);
  const commission = plan === 'Commission Plan';
  return (
    <DriverPanel blue>
      <IconHead icon={due ? 'calendar' : 'wallet'} title={plan} />
      <Pill
        mood={commission ? 'good' : 'info'}
        text={
          commission
            ? 'Commission Plan Active'
            : due
              ? 'Membership payment scheduled'
              : 'Status not confirmed'
        }
      />
      {due ? (
        <>
          <Txt as="value">Next Membership Payment</Txt>
          <Txt as="display">R500.00</Txt>
          <Fact label="Due" value={shortDate(billing?.next_payment_date)} />
          <Fact label="Payment method" value={paymentMethod(billing?.billing_method)} />
        </>
      ) : (
        <Txt>
          {commission
            ? 'No monthly membership payment is due.'
            : 'No future membership payment is confirmed.'}
        </Txt>
      )}
      <Fact label="Last recorded membership payment" value={shortDate(billing?.last_payment_date)} />
    </DriverPanel>
  );
}

type TransactionProps = { transaction: PaymentTransaction; onPress: () => void };
function Transaction({ transaction, onPress }: TransactionProps) {
  const { type, description, amount_cents, status, created_at, reference, payment_method } = transaction;
  return (
    <Press label={`View ${description ?? ''} transaction`} onPress={onPress} style={styles.transaction}>
      <View style={styles.line}>
        <Icon name={type === 'SERVICE_FEE' ? 'wallet' : 'calendar'} color={VURO_BLUE} />
        <Txt as="value" style={styles.fill}>
          {description?.slice(0, 90)}
        </Txt>
        <Icon name="chevron" size={17} color={VURO_BLUE} />
      </View>
      <View style={styles.amount}>
        <Txt as="title" style={styles.grow}>
          {amountText(amount_cents)}
        </Txt>
        <PaymentTag status={paymentStatus(status)} />
      </View>
      <Txt as="small" muted>
        {`${shortDate(created_at)} · Ref ${reference?.slice(0, 90) ?? ''}`}
      </Txt>
      <Txt as="small" muted>
        {paymentMethod(payment_method)}
      </Txt>
    </Press>
  );
}

const styles = StyleSheet.create({
  fill: { flexGrow: 1, flexShrink: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  amount: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s },
  grow: { flexGrow: 1 },
  transaction: {
    gap: space.s,
    padding: space.l,
    borderRadius: radius.l,
    borderWidth: 1,
    borderColor: VURO_LINE,
    backgroundColor: shared.white,
  },
});
