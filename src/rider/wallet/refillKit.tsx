import { View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { walletMoney } from '../../ui/formats/money';
import type { AutoRefillCharge } from './autoRefill';
import { parseFundingAmount, typedAmount } from './funding';
import { AmountButton } from './fundingKit';

export type RefillField = 'threshold' | 'amount';

const fields = {
  threshold: {
    title: 'When my balance drops below…',
    name: 'Balance threshold',
    custom: 'Custom threshold',
    rands: [50, 100, 200],
  },
  amount: {
    title: 'Add this amount',
    name: 'Refill amount',
    custom: 'Custom refill',
    rands: [100, 250, 500],
  },
};

type Props = {
  field: RefillField;
  value: string;
  disabled: boolean;
  onChange: (fields: Partial<Record<RefillField, string>>) => void;
  onCustom: (field: RefillField) => void;
};

/** One of the usual amounts, or one of the rider's own. */
export function RefillAmount({ field, value, disabled, onChange, onCustom }: Props) {
  const { title, name, custom, rands } = fields[field];
  const { cents } = parseFundingAmount(value);
  const isCustom = cents !== null && !rands.includes(cents / 100);
  return (
    <View style={{ gap: space.s }}>
      <Txt as="value">{title}</Txt>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: space.s }}>
        {rands.map((rand) => (
          <AmountButton
            key={rand}
            title={`R${rand}`}
            label={`${name} R${rand}`}
            selected={cents === rand * 100}
            disabled={disabled}
            onPress={() => onChange({ [field]: typedAmount(rand * 100) })}
          />
        ))}
        <AmountButton
          title="Custom"
          label={`Custom ${name.toLowerCase()}`}
          selected={isCustom}
          disabled={disabled}
          onPress={() => onCustom(field)}
        />
      </View>
      {isCustom ? <Txt as="small">{`${custom}: ${walletMoney(cents)}`}</Txt> : null}
    </View>
  );
}

/** A refill that is on its way, or that failed last. */
export function RefillChargeNotice({ charge }: { charge: AutoRefillCharge }) {
  const { status, retriesPaused, reference } = charge;
  const amount = walletMoney(charge.amountCents);
  const failed = status === 'FAILED';
  const text = failed
    ? `Last refill of ${amount} failed. ${
        retriesPaused ? 'Automatic retries are paused.' : 'Retry timing must be checked with support.'
      }`
    : `A refill of ${amount} is ${
        status === 'PENDING' ? 'pending confirmation' : 'already processing'
      }. Turning Off stops future refills after saving; it does not cancel this charge.`;
  return (
    <Notice mood={failed ? 'warn' : 'info'} icon={failed ? 'alert' : 'clock'} text={text}>
      {reference ? <Txt as="small">{`Reference: ${reference}`}</Txt> : null}
    </Notice>
  );
}
