import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { isUnsettled } from '../../trip/paystackRecord';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { CardChargeForm } from './CardChargeForm';
import {
  adjustmentDue,
  checkAdjustment,
  type PaystackFinal,
  paystackFinalView,
  pendingText,
} from './paystackFinal';
import type { CardCharge } from './useCardCharge';
import type { CardRide } from './useCardRide';

type Props = {
  api: ApiClient;
  jobId: string;
  ride: Pick<CardRide, 'final' | 'charge' | 'refresh'>;
  onAddCard: () => void;
};

/** Compares the final fare with what the card has paid, and lets the rider pay the difference. */
export function RiderPaystackFinalCard({ api, jobId, ride, onAddCard }: Props) {
  const { final, charge, refresh } = ride;
  const [checked, setChecked] = useState('');
  const action = useAction();
  const record = final.data;
  // What the rider read while the payment was on its way no longer holds once it has arrived, or failed for good.
  const { settled } = paystackFinalView(record);
  const over = settled || (record !== undefined && adjustmentDue(record));
  return (
    <FinalPayment
      record={record}
      loading={final.loading}
      charge={charge}
      busy={action.busy}
      error={(!over && action.error) || final.error}
      result={settled ? '' : (!over && checked) || charge.result}
      onAddCard={onAddCard}
      onCheck={() =>
        void action.run(async () => {
          if (!record?.adjustment_operation?.id) return;
          setChecked(await checkAdjustment(api, jobId, record));
          await refresh();
        })
      }
      onRefresh={() => void action.run(refresh)}
    />
  );
}

const declinedText =
  'The bank declined your last payment of this difference, and nothing was charged. Pay again, or with another card.';

type ViewProps = {
  record: PaystackFinal | undefined;
  loading: boolean;
  charge: CardCharge;
  busy: boolean;
  error: string;
  result: string;
  onAddCard: () => void;
  onCheck: () => void;
  onRefresh: () => void;
};
export function FinalPayment({ record, loading, charge, result, error, ...props }: ViewProps) {
  const view = paystackFinalView(record);
  const historical = record?.environment === 'test';
  const busy = props.busy || charge.busy;
  const due = record !== undefined && adjustmentDue(record);
  const checkable =
    record?.settlement?.status === 'ADJUSTMENT_PENDING' || isUnsettled(record?.adjustment_operation);
  // While the rider's payment is being checked, the record alone would ask them to pay again.
  const note = result || (view.needsAdjustment && !due ? pendingText : '');
  const cardsError = due && charge.cardsFailed ? 'Saved live cards could not be refreshed.' : '';
  const declined = due && record.adjustment_operation?.state === 'PAYMENT_FAILED' ? declinedText : '';
  return (
    <Card>
      <Heading>{!record && loading && !error ? 'Checking final fare…' : view.title}</Heading>
      <Copy>{view.detail}</Copy>
      <Copy muted>
        {historical ? 'Historical Paystack TEST final-fare record.' : 'Paystack final-fare record.'}
      </Copy>
      {due && historical ? (
        <Copy muted>This historical TEST adjustment remains read-only in the current LIVE payment UI.</Copy>
      ) : null}
      {due && !historical ? (
        <CardChargeForm
          charge={charge}
          spoken="Pay final adjustment with"
          consent="I authorise this separate one-time charge for the additional final fare only."
          terms="Terms:"
          onAddCard={props.onAddCard}
        >
          <Button
            title={charge.busy ? 'Submitting…' : 'Pay final fare difference'}
            busy={charge.busy}
            disabled={!charge.busy && (busy || !charge.consent || charge.unread)}
            final
            onPress={charge.onPay}
          />
        </CardChargeForm>
      ) : null}
      {checkable ? (
        <Button
          secondary
          title={busy ? 'Checking…' : 'Check same adjustment'}
          busy={busy}
          onPress={props.onCheck}
        />
      ) : null}
      <ErrorNotice message={charge.error || cardsError || error || declined} />
      {note ? <Copy>{note}</Copy> : null}
      <Button
        secondary
        title="Refresh final payment"
        disabled={busy || loading}
        onPress={charge.unread ? charge.onReadAgain : props.onRefresh}
      />
    </Card>
  );
}
