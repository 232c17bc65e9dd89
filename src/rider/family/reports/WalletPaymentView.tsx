import type { JobStatus } from '../../../core/records/trip';
import type { ReadState } from '../../../core/useReading';
import { Box } from '../../../ui/base/Box';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { tones } from '../../../ui/base/tokens';
import { money } from '../../../ui/formats/money';
import { PickupButton } from '../../../ui/kits/pickupKit';
import { Loading } from '../../../ui/Loading';
import { timeOf } from '../timeOf';
import { AmountLine, RecordHead } from './recordKit';
import { outcomeOf, type WalletPayment, type WalletRecord } from './walletRecord';
import { familyWalletPaymentCopy } from './walletTexts';

type Props = { state: ReadState; record: WalletRecord | null; onRefresh: () => void };

export function WalletPaymentView({ state, record, onRefresh }: Props) {
  if (state === 'loading') return <Loading text="Checking the Family wallet record…" />;
  if (state !== 'ready' || !record)
    return (
      <Box border={tones.menu.line}>
        <Txt as="value" alert>
          Family payment couldn’t be confirmed
        </Txt>
        <Txt>Reconnect and retry. A failed check does not mean your trip or receipt has disappeared.</Txt>
        <PickupButton title="Retry Family payment status" onPress={onRefresh} />
      </Box>
    );
  if (!record.payment)
    return (
      <Box border={tones.menu.line}>
        <Txt as="value">This trip uses another payment method</Txt>
        <Txt>Open the trip’s recorded payment details.</Txt>
      </Box>
    );
  return (
    <>
      <Payment payment={record.payment} jobId={record.jobId} />
      <PickupButton title="Refresh Family payment status" onPress={onRefresh} />
    </>
  );
}

function Payment({ payment, jobId }: { payment: WalletPayment; jobId: string }) {
  const { status, job_status, role } = payment;
  const settled = outcomeOf(status);
  const { title, detail } = familyWalletPaymentCopy(payment);
  const { amount, caption } = headline(payment);
  const driverCredit = payment.driver_credit_cents ?? 0;
  return (
    <>
      <RecordHead
        icon={settled ? 'check' : 'wallet'}
        about={role === 'DRIVER' ? 'Family wallet' : `Family wallet · ${payment.family_label}`}
        title={title}
        amount={amount}
        caption={caption}
        testID="family-wallet-amount"
      />
      {status === 'SEARCH_RETRY' && payment.retry_until ? (
        <Txt>{`Scheduled search deadline: ${timeOf(payment.retry_until)}`}</Txt>
      ) : null}
      <Notice icon="info" text={detail} />
      <Box border={tones.menu.line}>
        <Txt as="heading" header>
          Reservation record
        </Txt>
        <AmountLine
          title="Reserved estimate"
          amount={payment.reserved_cents === null ? 'Not confirmed' : money(payment.reserved_cents)}
        />
        {settled ? (
          <>
            <AmountLine
              title={charges[job_status] ?? 'Used for the final fare'}
              amount={money(payment.charged_cents)}
            />
            <AmountLine
              title="Unused funds returned to the owner’s rider wallet"
              amount={money(payment.returned_cents)}
            />
          </>
        ) : null}
        <Txt as="small" muted>
          {settled
            ? 'The return stays in the rider wallet. It is not a card refund or bank transfer.'
            : 'No confirmed settlement or release is shown. A reservation is not a payment receipt.'}
        </Txt>
      </Box>
      {role === 'DRIVER' && driverCredit > 0 ? (
        <Box border={tones.menu.line}>
          <AmountLine title="Driver wallet credit" amount={money(driverCredit)} />
          <Txt as="small" muted>
            {job_status === 'CANCELLED'
              ? 'Recorded cancellation compensation. This does not confirm a bank payout.'
              : 'Recorded earnings and confirmed tolls. This does not confirm a bank payout.'}
          </Txt>
        </Box>
      ) : null}
      <Box border={tones.menu.line}>
        <Txt as="heading" header>
          Record details
        </Txt>
        <Txt as="small" selectable>
          {`Trip reference: ${jobId}`}
        </Txt>
        {payment.confirmed_at ? (
          <Txt as="small">
            {`${settled === 'returned' ? 'Returned' : 'Settled'} ${timeOf(payment.confirmed_at)}`}
          </Txt>
        ) : null}
        <Txt as="small">{`Checked ${timeOf(payment.server_time)}`}</Txt>
        <Txt as="small" muted>
          New Family wallet bookings remain unavailable. Refresh to check the latest payment record.
        </Txt>
      </Box>
    </>
  );
}

const charges: Partial<Record<JobStatus, string>> = {
  NO_DRIVER_FOUND: 'Fare charged',
  CANCELLED: 'Used for cancellation fee',
  ENDED_EARLY: 'Used for the early-ending fare',
};

const unconfirmed = 'Recorded final fare · payment not confirmed';
const returns: Readonly<Record<string, string>> = {
  NO_DRIVER_RETURN_PENDING: 'No fare due · return pending',
  NO_DRIVER_REVIEW: 'No fare due · return needs review',
};
/** What each kind of ending calls its amount: returned, settled, and known but not settled. */
const captions: Partial<Record<JobStatus, readonly [returned: string, settled: string, known: string]>> = {
  NO_DRIVER_FOUND: ['No fare charged · reservation returned', '', unconfirmed],
  CANCELLED: [
    'Reservation returned · no cancellation fee',
    'Settled cancellation fee',
    'Recorded cancellation fee · payment not confirmed',
  ],
  ENDED_EARLY: [
    'Reservation returned · fare waived',
    'Settled early-ending fare',
    'Recorded journey fare · payment not confirmed',
  ],
};
const other = ['', 'Settled final fare', unconfirmed] as const;

/** The amount that matters by now, and what it is. */
export function headline(payment: WalletPayment): { amount: string; caption: string } {
  const { status, job_status, final_cents: final, reserved_cents: reserved } = payment;
  const [returned, settled, known] = captions[job_status] ?? other;
  const outcome = outcomeOf(status);
  if (outcome === 'returned') return { amount: money(payment.returned_cents), caption: returned };
  if (outcome === 'paid') return { amount: money(payment.charged_cents), caption: settled };
  if (final !== null) return { amount: money(final), caption: returns[status] ?? known };
  if (job_status === 'ENDED_EARLY')
    return { amount: 'Under review', caption: 'Fare under review · payment not confirmed' };
  return {
    amount: reserved === null ? 'Under review' : money(reserved),
    caption: 'Reserved estimate · payment not confirmed',
  };
}
