import { View } from 'react-native';
import type { ReadState } from '../../core/useReading';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import { AmountField } from './AmountField';
import { FundingCardRows } from './FundingCardRows';
import { eligibleFundingCards, type FundingSetup, typedAmount } from './funding';
import { AmountButton, limitsLine, TermsLink } from './fundingKit';

export type FundingFormProps = {
  setup: FundingSetup;
  setupState: ReadState;
  amount: string;
  cents: number | null;
  selected: string;
  error: string;
  canSubmit: boolean;
  onAmount: (text: string) => void;
  onSelect: (id: string) => void;
  onManage: () => void;
  onAdd: () => void;
  onTerms: () => void;
  onSubmit: () => void;
  onRetry: () => void;
  onBack: () => void;
};

/** How much to add to the wallet, and from which card. */
export const RiderAddFundsForm = ({ setup, setupState, cents, ...props }: FundingFormProps) => (
  <WalletPage
    title="Add funds"
    onBack={props.onBack}
    footer={
      <>
        <Txt as="small" muted center live>
          {setup.connected ? 'Review the amount before paying.' : 'Wallet top-ups are not available yet.'}
        </Txt>
        <FundingButton title="Add funds" disabled={!props.canSubmit} onPress={props.onSubmit} />
      </>
    }
  >
    <Txt as="heading" header>
      How much would you to add?
    </Txt>
    <AmountField
      label="Amount in South African rand"
      value={props.amount}
      error={props.error}
      onChange={props.onAmount}
    />
    <Txt as="small" muted>
      {limitsLine(setup)}
    </Txt>
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: space.s }}>
      {[50, 100, 250, 500].map((rand) => (
        <AmountButton
          key={rand}
          title={`R${rand}`}
          label={`Add amount R${rand}`}
          selected={cents === rand * 100}
          onPress={() => props.onAmount(typedAmount(rand * 100))}
        />
      ))}
    </View>
    <TermsLink label="Wallet funding terms and conditions" onPress={props.onTerms} />
    <FundingCardRows
      cards={eligibleFundingCards(setup)}
      selected={props.selected}
      state={setupState}
      onSelect={props.onSelect}
      onManage={props.onManage}
      onAdd={props.onAdd}
    />
    {setupState === 'error' ? (
      <>
        <Txt muted>
          Your amount and selected card are kept. Refresh the payment options before continuing.
        </Txt>
        <FundingButton title="Retry payment options" secondary onPress={props.onRetry} />
      </>
    ) : null}
  </WalletPage>
);
