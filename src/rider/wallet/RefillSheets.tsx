import { useState } from 'react';
import { View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { Radio } from '../../ui/Check';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletSheet } from '../../ui/kits/WalletSheet';
import { AmountField } from './AmountField';
import {
  type AutoRefillSetup,
  type RefillFrequency,
  refillAmountError,
  refillFrequencies,
} from './autoRefill';
import { parseFundingAmount, typedAmount } from './funding';
import type { RefillField } from './refillKit';

type SheetProps = { open: boolean; onClose: () => void };

type CustomProps = SheetProps & {
  field: RefillField;
  value: string;
  setup: AutoRefillSetup;
  onUse: (amount: string) => void;
};

/** An amount of the rider's own. It starts from the one that is chosen; another opening needs another key. */
export function CustomAmountSheet({ field, value, setup, onUse, ...sheet }: CustomProps) {
  const [text, setText] = useState(value);
  const name = field === 'amount' ? 'refill amount' : 'balance threshold';
  const { cents, error } = parseFundingAmount(text);
  const problem =
    error ||
    (cents === 0
      ? 'Enter an amount greater than R0.00.'
      : field === 'amount'
        ? refillAmountError(setup, text)
        : '');
  return (
    <WalletSheet
      {...sheet}
      title={`Custom ${name}`}
      backLabel="Back to Auto-refill"
      foot={
        <FundingButton
          title="Use amount"
          disabled={cents === null || problem !== ''}
          onPress={() => onUse(typedAmount(cents ?? 0))}
        />
      }
    >
      <Txt>{`Enter the ${name} in rand.`}</Txt>
      <AmountField label={`Custom ${name}`} value={text} error={problem} onChange={setText} />
    </WalletSheet>
  );
}

type FrequencyProps = SheetProps & { value: RefillFrequency; onChoose: (id: RefillFrequency) => void };
export const FrequencySheet = ({ value, onChoose, ...sheet }: FrequencyProps) => (
  <WalletSheet
    {...sheet}
    title="Refill frequency limit"
    backLabel="Back to Auto-refill"
    foot={<FundingButton title="Got it" onPress={sheet.onClose} />}
  >
    <Txt>Limit repeat low-balance refills. These choices do not schedule top-ups.</Txt>
    <View role="radiogroup" aria-label="Refill frequency limit">
      {refillFrequencies.map(({ id, label }) => (
        <Radio key={id} label={label} value={id === value} onChange={() => onChoose(id)} />
      ))}
    </View>
    <Txt as="small" muted>
      Each limit is a rolling 24-hour, 7-day or 30-day window.
    </Txt>
  </WalletSheet>
);

export const DiscardSheet = ({ onDiscard, ...sheet }: SheetProps & { onDiscard: () => void }) => (
  <WalletSheet
    {...sheet}
    title="Discard changes?"
    backLabel="Back to Auto-refill"
    foot={
      <>
        <FundingButton title="Keep editing" onPress={sheet.onClose} />
        <FundingButton title="Discard changes" secondary final onPress={onDiscard} />
      </>
    }
  >
    <Txt>
      Your unsaved changes will be discarded. Your last confirmed auto-refill settings will stay in effect.
    </Txt>
  </WalletSheet>
);
