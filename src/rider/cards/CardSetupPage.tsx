import { View } from 'react-native';
import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import { CheckBox } from '../../ui/Check';
import { FundingButton } from '../../ui/kits/FundingButton';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { WalletPage } from '../../ui/kits/WalletPage';
import { StateNote } from '../../ui/kits/walletKit';
import { isOpen } from './cardSetup';
import { PAYSTACK_CARD_SETUP_CONSENT_VERSION } from './savedCardsClient';
import { termsText } from './termsText';
import type { CardSetupState } from './useCardSetup';

/** Saving a card: what it costs, how far it has got, and the next step at the foot. */
export function CardSetupPage({ onClose, ...state }: CardSetupState & { onClose: () => void }) {
  const { enabled, cardCount, setup, consent, note, busy, error } = state;
  const startable = !setup || setup.state === 'PAYMENT_FAILED';
  return (
    <WalletPage title="Add debit/credit card" onBack={onClose} footer={nextStep({ ...state, onClose })}>
      <Panel
        title="Secure card setup with Paystack"
        text="Card details are entered on Paystack, not inside Vuro. A successful R5 setup is returned to your Vuro Wallet as R5 credit."
      />
      <View>
        <Txt as="heading" header>
          Save a card for rides
        </Txt>
        <Txt>
          Pay R5 once to establish a reusable card authorization. Vuro verifies the payment before saving the
          card.
        </Txt>
        <Txt as="small" muted>
          {`Setup amount: R5.00 · Terms ${termsText(PAYSTACK_CARD_SETUP_CONSENT_VERSION)}`}
        </Txt>
      </View>
      {enabled === undefined && busy ? <StateNote loading text="Loading card setup…" /> : null}
      {enabled === false ? (
        <Panel
          title="Adding a new card is temporarily paused."
          text="Existing saved cards remain visible. Cash remains available for rides."
        />
      ) : null}
      {startable ? (
        <CheckBox
          label="I agree to this one-time R5 card setup and R5 Vuro Wallet credit after successful verification."
          value={consent}
          disabled={busy || !enabled}
          onChange={state.onConsent}
        />
      ) : null}
      {setup ? (
        <Box border={tones.menu.line}>
          <View>
            <Txt as="value">{`Setup status: ${(setup.state ?? 'UNKNOWN').replaceAll('_', ' ')}`}</Txt>
            <Txt as="small" muted>{`Reference: ${setup.reference ?? 'not assigned'}`}</Txt>
          </View>
          {setup.checkout_url && isOpen(setup) ? (
            <FundingButton secondary title="Open Paystack" disabled={busy} onPress={state.onOpenPage} />
          ) : null}
        </Box>
      ) : null}
      <Notice mood={setup?.state === 'PAID' ? 'good' : 'info'} text={note} />
      <ErrorNotice message={error} />
      {cardCount === undefined ? null : (
        <Txt as="small" muted>
          {`${cardCount} active saved card${cardCount === 1 ? '' : 's'} currently available.`}
        </Txt>
      )}
    </WalletPage>
  );
}

const Panel = ({ title, text }: { title: string; text: string }) => (
  <Notice icon="shield">
    <Txt as="value">{title}</Txt>
    <Txt as="small">{text}</Txt>
  </Notice>
);

/** One step at a time. While no card can be added, only the way back is left. */
function nextStep({ enabled, setup, consent, busy, error, ...on }: CardSetupState & { onClose: () => void }) {
  if (setup?.state === 'PAID') return <FundingButton title="Done" onPress={on.onClose} />;
  if (isOpen(setup)) {
    const title = busy ? 'Checking…' : 'Check this card setup';
    return <FundingButton title={title} busy={busy} onPress={on.onCheck} />;
  }
  if (enabled === undefined && error) {
    return <FundingButton secondary title="Try again" onPress={on.onRetry} />;
  }
  return enabled === false ? null : (
    <FundingButton
      title="Continue to Paystack"
      disabled={!enabled || !consent}
      busy={busy && consent}
      onPress={on.onStart}
    />
  );
}
