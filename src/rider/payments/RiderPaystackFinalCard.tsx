import { useState } from 'react';
import * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { isUnsettled } from '../../trip/paystackRecord';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { RiderAddPaystackCard } from '../cards/RiderAddPaystackCard';
import { CardChargeForm } from './CardChargeForm';
import {
  checkPaystackFinalAdjustment,
  type PaystackFinal,
  paystackFinalView,
  readPaystackFinal,
  submitPaystackFinalAdjustment,
} from './paystackFinal';
import { PAYSTACK_FINAL_ADJUSTMENT_CONSENT_VERSION } from './ridePayment';
import { type CardCharge, useCardCharge } from './useCardCharge';

type Props = {
  api: ApiClient;
  jobId: string;
  /** Only while it is on show it asks for anything. */
  active?: boolean;
  /** Something about the payment of the ride may have changed. */
  onChanged?: () => Promise<unknown>;
};

const pendingText = 'The same adjustment is being verified. Do not submit another charge.';

/** What the final fare makes of the charge, and the payment of what it is higher. */
export function RiderPaystackFinalCard({ api, jobId, active = true, onChanged }: Props) {
  const poll = usePolling(
    async () => (active ? readPaystackFinal(api, jobId) : undefined),
    JSON.stringify([jobId, active]),
    15_000,
  );
  const [adding, setAdding] = useState(false);
  const [checked, setChecked] = useState('');
  const action = useAction();
  const record = poll.data;
  const payable = record?.environment === 'live' && adjustmentDue(record);
  const refresh = async () => {
    const now = await poll.refresh();
    await onChanged?.();
    return now;
  };
  const charge = useCardCharge({
    api,
    due: payable ? `${jobId} ${record.settlement?.adjustment_due_cents}` : null,
    termsVersion: PAYSTACK_FINAL_ADJUSTMENT_CONSENT_VERSION,
    uncertain: 'The adjustment result is uncertain. Check this same adjustment before sending anything else.',
    refresh,
    async send(consent) {
      setChecked('');
      const answer = readAnswer(
        v.looseObject({ ok: v.literal(true), environment: v.literal('live') }),
        await submitPaystackFinalAdjustment(api, jobId, 'live', consent),
        () => new Error('The final adjustment response needs review.'),
      );
      return answer.verification_pending ? pendingText : 'Final adjustment checked.';
    },
  });
  if (!active) return null;
  return (
    <>
      <FinalPayment
        record={record}
        loading={poll.loading}
        charge={charge}
        busy={action.busy}
        error={action.error || poll.error}
        result={checked || charge.result}
        onAddCard={() => setAdding(true)}
        onCheck={() =>
          void action.run(async () => {
            if (!record?.adjustment_operation?.id) return;
            setChecked(await checkAdjustment(api, jobId, record));
            await refresh();
          })
        }
        onRefresh={() => void action.run(refresh)}
      />
      {record?.environment === 'live' ? (
        <RiderAddPaystackCard
          api={api}
          visible={adding}
          onClose={() => setAdding(false)}
          onChanged={() => {
            setAdding(false);
            charge.onCardAdded();
          }}
        />
      ) : null}
    </>
  );
}

async function checkAdjustment(api: ApiClient, jobId: string, { environment }: PaystackFinal) {
  const answer = await checkPaystackFinalAdjustment(api, jobId, environment).catch(() => {
    throw new Error(
      'Could not confirm this adjustment. Do not send another charge; check the same adjustment again later.',
    );
  });
  return answer.verification_pending
    ? 'Paystack is still checking this same adjustment. No second charge was sent.'
    : 'The same adjustment was checked with Paystack.';
}

/** While a payment of the difference is under way, there is none to begin. */
const adjustmentDue = (record: PaystackFinal) =>
  paystackFinalView(record).needsAdjustment && !isUnsettled(record.adjustment_operation);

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
  // Otherwise the record only says that something is to be paid.
  const note = result || (view.needsAdjustment && !due ? pendingText : '');
  const cardsError = due && charge.cardsFailed ? 'Saved live cards could not be refreshed.' : '';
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
            title={busy ? 'Submitting…' : 'Pay final fare difference'}
            busy={busy}
            disabled={!charge.consent || charge.unread}
            onPress={charge.onPay}
          />
        </CardChargeForm>
      ) : null}
      {checkable ? (
        <Button
          secondary
          title={busy ? 'Checking…' : 'Check same adjustment'}
          disabled={busy}
          onPress={props.onCheck}
        />
      ) : null}
      <ErrorNotice message={charge.error || cardsError || error} />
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
