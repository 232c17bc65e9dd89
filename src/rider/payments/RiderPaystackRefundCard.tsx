import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { rands } from '../../ui/formats/money';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { checkPaystackRefund, type PaystackRefund, paystackRefundView } from './paystackRefund';
import type { CardRide } from './useCardRide';

type Props = { api: ApiClient; jobId: string; poll: CardRide['refund'] };

/** What goes back to the card after a cancelled ride. The rider can ask how the refund stands; this never makes one. */
export function RiderPaystackRefundCard({ api, jobId, poll }: Props) {
  const { busy, error, run } = useAction();
  const [result, setResult] = useState('');
  const record = poll.data;
  // What the rider read while the refund was on its way no longer holds once it has arrived.
  const { pending } = paystackRefundView(record);
  return (
    <Refund
      record={record}
      loading={poll.loading}
      busy={busy}
      error={(pending && error) || poll.error}
      result={pending ? result : ''}
      onCheck={() =>
        void run(async () => {
          if (!record?.refund) return;
          setResult('');
          const answer = await checkPaystackRefund(api, jobId, record.environment).catch(() => {
            throw new Error(
              'Could not check the refund provider status. Do not create or resend another refund.',
            );
          });
          setResult(
            answer.verification_pending
              ? 'Paystack still reports this refund as pending or processing. No new refund was created.'
              : 'The same refund record was checked with Paystack.',
          );
          await poll.refresh();
        })
      }
      onRefresh={() => void poll.refresh()}
    />
  );
}

type ViewProps = {
  record: PaystackRefund | undefined;
  loading: boolean;
  busy: boolean;
  error: string;
  result: string;
  onCheck: () => void;
  onRefresh: () => void;
};
export function Refund({ record, loading, busy, error, result, onCheck, onRefresh }: ViewProps) {
  const view = paystackRefundView(record);
  const { refund } = record ?? {};
  const attempts = refund?.create_attempts;
  return (
    <Card>
      <Heading>{!record && loading && !error ? 'Checking refund…' : view.title}</Heading>
      <Copy>{view.detail}</Copy>
      {refund ? (
        <>
          <Copy muted>
            {`Cancellation fee: ${rands(refund.cancellation_fee_cents)} · Refund: ${rands(refund.refund_amount_cents)}`}
          </Copy>
          <Copy muted>
            {`Provider refund: ${refund.provider_refund_id || 'not assigned'}${typeof attempts === 'number' ? ` · Create attempts: ${attempts}` : ''}`}
          </Copy>
        </>
      ) : null}
      <Copy muted>
        {`${record?.environment === 'test' ? 'Historical Paystack TEST refund. ' : ''}Automatic refund resend is off.`}
      </Copy>
      <ErrorNotice message={error} />
      {result ? <Copy>{result}</Copy> : null}
      {view.pending && refund ? (
        <Button
          title={busy ? 'Checking…' : 'Check same refund'}
          busy={busy}
          disabled={loading && !busy}
          onPress={onCheck}
        />
      ) : null}
      <Button secondary title="Refresh refund status" disabled={busy || loading} onPress={onRefresh} />
    </Card>
  );
}
