import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { walletMoney } from '../../ui/formats/money';
import { FundingButton } from '../../ui/kits/FundingButton';
import { Outcome, OutcomeText, WalletPage } from '../../ui/kits/WalletPage';
import { type FundingRequest, type FundingResult, fundingConfirmed } from './funding';

type Props = {
  request: FundingRequest;
  result: FundingResult | null;
  /** The top-up is being sent or looked up; `processing` says that it is being sent. */
  checking: boolean;
  processing: boolean;
  connected: boolean;
  error: string;
  onCheck: () => void;
  onBack: () => void;
  onDone: () => void;
  onNew: () => void;
};

/** A top-up that was sent, until the rider has seen what became of it. */
export function FundingStatus({ request, result, checking, connected, error, ...props }: Props) {
  const amount = walletMoney(request.amountCents);
  const failed = result?.status === 'FAILED';
  const { mark, title, text } = said(result, props.processing, amount);
  return (
    <WalletPage
      title="Add funds"
      onBack={props.onBack}
      news={`${title} ${error}`}
      footer={
        <>
          {mark === 'check' ? <FundingButton title="Done" onPress={props.onDone} /> : null}
          {failed && result.retryAllowed ? (
            <FundingButton title="Try another top-up" onPress={props.onNew} />
          ) : null}
          {mark === 'clock' ? (
            <FundingButton
              title={checking ? 'Checking status…' : 'Check status'}
              busy={checking}
              disabled={!connected && !checking}
              onPress={props.onCheck}
            />
          ) : null}
          <FundingButton title="Back to Wallet" secondary onPress={props.onBack} />
        </>
      }
    >
      <Outcome mark={mark} busy={checking} title={title}>
        <Txt as="display" center>
          {amount}
        </Txt>
        <OutcomeText text={text} />
        <Txt as="small" muted center selectable>
          {`Reference: ${result?.reference ?? request.requestId}`}
        </Txt>
      </Outcome>
      <Notice mood="bad" text={error} />
      {connected ? null : (
        <Notice
          icon="info"
          text="The payment service is unavailable. This saved request is kept until its status can be checked."
        />
      )}
      {failed && !result.retryAllowed ? (
        <Notice mood="warn" icon="alert" text="Contact support before trying another top-up." />
      ) : null}
    </WalletPage>
  );
}

function said(result: FundingResult | null, processing: boolean, amount: string) {
  if (fundingConfirmed(result))
    return {
      mark: 'check',
      title: 'Funds added',
      text: `${amount} has been added to your wallet. Your balance is confirmed by the wallet service.`,
    } as const;
  if (result?.status === 'FAILED')
    return {
      mark: 'alert',
      title: 'Top-up unsuccessful',
      text: 'This top-up was not completed. Your wallet has not been credited for this request.',
    } as const;
  return {
    mark: 'clock',
    title: processing || result?.status === 'PROCESSING' ? 'Processing top-up' : 'Pending confirmation',
    text:
      result?.status === 'SUCCEEDED'
        ? 'Payment was received. We’re waiting for the wallet entry to be confirmed before updating your balance.'
        : 'We’re checking this top-up. Check its status before starting another payment.',
  } as const;
}
