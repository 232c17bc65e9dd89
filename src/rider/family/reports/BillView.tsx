import { View } from 'react-native';
import type { ReadState } from '../../../core/useReading';
import { Box } from '../../../ui/base/Box';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { tones } from '../../../ui/base/tokens';
import { money } from '../../../ui/formats/money';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { FamilyReading, type ReadingTexts } from '../FamilyFrame';
import { timeOf } from '../timeOf';
import { type FamilyBill, familyBillCopy, familyBillTitle } from './familyBill';
import { AmountLine, RecordHead } from './recordKit';

type Props = { state: ReadState; bill: FamilyBill | null; jobId: string; onRefresh: () => void };

/** What a ride cost and how that was paid, where the family's wallet had no part in it. */
export function BillView({ state, bill, jobId, onRefresh }: Props) {
  if (!bill) return <FamilyReading state={state} texts={texts} busy={false} onRetry={onRefresh} />;
  const { status, amount_cents: amount, breakdown, posted_at: posted } = bill;
  return (
    <>
      <RecordHead
        icon={status === 'REVIEW_REQUIRED' ? 'info' : 'wallet'}
        about={`${bill.family_label} · Your trip only`}
        title={familyBillTitle(bill)}
        amount={amount === null ? 'Under review' : money(amount)}
        caption={captions[status]}
        testID="family-billing-amount"
      />
      <Notice icon="info" text={familyBillCopy(bill)} />
      {breakdown ? <Breakdown parts={breakdown} total={money(amount)} /> : null}
      <Box border={tones.menu.line}>
        <Txt as="heading" header>
          Record details
        </Txt>
        <Txt as="small" selectable>
          {`Trip reference: ${jobId}`}
        </Txt>
        {posted ? <Txt as="small">{`Recorded ${timeOf(posted)}`}</Txt> : null}
        <Txt as="small">{`Checked ${timeOf(bill.server_time)}`}</Txt>
        <Txt as="small" muted>
          Family-funded rides are not available yet. Your personal receipts and payment support are in
          Activity.
        </Txt>
      </Box>
      <FundingButton secondary title="Refresh payment details" onPress={onRefresh} />
    </>
  );
}

const texts: ReadingTexts = {
  loading: 'Checking your trip and payment records…',
  error: {
    title: 'Payment details couldn’t be refreshed',
    text: 'Reconnect and try again. A failed check does not mean your trip or receipt has disappeared.',
  },
  unavailable: {
    title: 'Payment details are unavailable here',
    text: 'Family access may have changed, or this service may not be available yet. Your personal receipts and support remain in Activity.',
  },
  retry: 'Retry payment details',
};

const captions: Readonly<Record<FamilyBill['status'], string>> = {
  CASH_DIRECT: 'Recorded final fare',
  PAYSHAP_DIRECT: 'Recorded final fare',
  CANCELLATION_RECORDED: 'Recorded cancellation charge',
  NO_CHARGE: 'No fare or fee recorded',
  REVIEW_REQUIRED: 'Amount not confirmed',
};

function Breakdown({ parts, total }: { parts: NonNullable<FamilyBill['breakdown']>; total: string }) {
  const { waiting_included_cents: atPickup, stop_wait_included_cents: atStops } = parts;
  return (
    <Box border={tones.menu.line}>
      <Txt as="heading" header>
        Fare breakdown
      </Txt>
      <View>
        <AmountLine title="Transport" amount={money(parts.transport_cents)} />
        <AmountLine title="Booking fee" amount={money(parts.booking_fee_cents)} />
        <AmountLine title="Tolls" amount={money(parts.tolls_cents)} />
        <AmountLine title="Priority" amount={money(parts.priority_cents)} />
        <AmountLine strong title="Recorded fare" amount={total} />
      </View>
      {atPickup + atStops > 0 ? (
        <Txt as="small" muted>
          {`Transport includes ${money(atPickup)} pickup waiting and ${money(atStops)} stop waiting. These amounts are already included above.`}
        </Txt>
      ) : null}
    </Box>
  );
}
