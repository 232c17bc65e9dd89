import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import type { Mood } from '../../../ui/base/tokens';
import { amountText } from '../../../ui/formats/money';
import { DriverAction, DriverPanel } from '../../../ui/kits/driverKit';
import { Pill } from '../../../ui/Pill';
import { InSight } from '../../../ui/page/InSight';
import { type PaymentStatus, paidPeriod, paymentMethod, paymentStatus } from '../paymentWords';
import { Fact, Stack } from '../pieces';
import type { PaymentTransaction } from './paymentHistory';

type Props = {
  transaction: PaymentTransaction;
  checking: boolean;
  /** Why the last check said nothing. */
  error: string;
  onBack: () => void;
  onReceipt: () => void;
  onCheck: () => void;
  onCards: () => void;
};

export function TransactionView({ transaction, checking, error, ...on }: Props) {
  const { type, description, reference, created_at, payment_method } = transaction;
  const status = paymentStatus(transaction.status);
  const membership = type === 'MEMBERSHIP';
  return (
    <Stack testID="driver-phase4-transaction-detail">
      <InSight>
        <DriverAction secondary title="Back to Payment History" onPress={on.onBack} />
      </InSight>
      <DriverPanel blue>
        <PaymentTag status={status} />
        <Txt as="heading" header>
          {membership ? 'Vuro Monthly Membership' : (description ?? '')}
        </Txt>
        <Txt as="display">{amountText(transaction.amount_cents)}</Txt>
      </DriverPanel>
      <DriverPanel>
        <Fact label="Transaction type" value={typeName(type)} />
        <Fact label="Reference" value={reference?.slice(0, 90) ?? ''} />
        <Fact label="Date & time" value={moment(created_at)} />
        <Fact label="Payment method" value={paymentMethod(payment_method)} />
        <Fact label="Status" value={status} />
        {membership ? (
          <Fact
            label="Membership period"
            value={paidPeriod(transaction.period_start, transaction.period_end, 'No paid period confirmed')}
          />
        ) : null}
        {description ? <Txt>{description.slice(0, 90)}</Txt> : null}
        {transaction.failure_reason ? (
          <Notice
            mood="warn"
            icon="alert"
            text="The payment was not completed. Check your saved payment method before retrying."
          />
        ) : null}
      </DriverPanel>
      {transaction.receipt_url && status === 'Successful' ? (
        <DriverAction title="Download Receipt" onPress={on.onReceipt} />
      ) : null}
      {status === 'Processing' ? (
        <>
          <Notice
            icon="info"
            text="Payment is being processed. Please check its confirmed status before starting another payment."
          />
          <Notice mood="bad" icon="alert" text={error} />
          <DriverAction title="Check Payment Status" busy={checking} onPress={on.onCheck} />
        </>
      ) : null}
      {status === 'Failed' ? (
        <DriverAction secondary title="Manage Payment Card" onPress={on.onCards} />
      ) : null}
    </Stack>
  );
}

const moods: Partial<Record<PaymentStatus, Mood>> = { Successful: 'good', Processing: 'warn', Failed: 'bad' };
export const PaymentTag = ({ status }: { status: PaymentStatus }) => (
  <Pill mood={moods[status]} text={status} />
);

const typeName = (type: unknown) => {
  if (type === 'MEMBERSHIP') return 'Membership Payment';
  return type === 'SERVICE_FEE' ? 'Service Fee' : 'Other Payment';
};

const time = new Intl.DateTimeFormat('en-ZA', { dateStyle: 'medium', timeStyle: 'short' });
const moment = (instant: string | null | undefined) => {
  const at = Date.parse(instant ?? '');
  return Number.isNaN(at) ? 'Not available' : time.format(at);
};
