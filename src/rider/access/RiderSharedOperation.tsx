import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { FundingButton } from '../../ui/kits/FundingButton';
import { Outcome, OutcomeText, WalletPage } from '../../ui/kits/WalletPage';
import type { SharedResult } from './sharedRequest';

type Props = {
  result: SharedResult | null;
  busy: boolean;
  error: string;
  canCheck: boolean;
  /** The rider asked for a code, which the owner scans. */
  qr: boolean;
  onBack: () => void;
  onCheck: () => void;
  onDone: () => void;
};

/** A change that was sent, until the rider has seen what became of it. */
export function RiderSharedOperation({ result, busy, error, qr, ...props }: Props) {
  const { mark, title, text } = said(result, busy, qr);
  return (
    <WalletPage
      title="Shared with you"
      backLabel="Back to shared access"
      onBack={props.onBack}
      news={`${title} ${error}`}
      footer={
        mark === 'clock' ? (
          <>
            <FundingButton
              title={busy ? 'Checking status…' : 'Check request status'}
              busy={busy}
              disabled={!busy && !props.canCheck}
              onPress={props.onCheck}
            />
            <FundingButton title="Back to shared access" secondary onPress={props.onBack} />
          </>
        ) : (
          <FundingButton title={qr && mark === 'check' ? 'Show request QR' : 'Done'} onPress={props.onDone} />
        )
      }
    >
      <Outcome mark={mark} busy={busy} title={title}>
        <OutcomeText text={text} />
        {result?.record ? <Txt center>{result.record.recipientLabel}</Txt> : null}
      </Outcome>
      <Notice mood="bad" text={error} />
    </WalletPage>
  );
}

function said(result: SharedResult | null, busy: boolean, qr: boolean) {
  if (result?.status === 'REJECTED')
    return {
      mark: 'alert',
      title: 'Request not completed',
      text: 'This change was not completed. Refresh the current status before trying again.',
    } as const;
  if (result?.status !== 'CONFIRMED')
    return {
      mark: 'clock',
      title: busy ? 'Checking request…' : 'Request not acknowledged',
      text: 'Keep this saved request. Check its status before submitting another.',
    } as const;
  if (result.kind === 'CANCEL')
    return {
      mark: 'check',
      title: 'Request cancelled',
      text: 'The service confirmed cancellation of this access request.',
    } as const;
  return {
    mark: 'check',
    title: qr ? 'Request QR ready' : 'Request submitted',
    text: 'Your request is pending owner approval. No access has been granted.',
  } as const;
}
