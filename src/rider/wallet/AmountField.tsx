import { Field } from '../../ui/base/Field';
import { Txt } from '../../ui/base/Txt';
import { walletColours, warmInk } from '../../ui/kits/walletKit';

type Props = { label: string; value: string; error: string; onChange: (text: string) => void };

/** An amount in rand, as it is typed. */
export const AmountField = ({ label, value, error, onChange }: Props) => (
  <Field
    label={label}
    value={value}
    error={error}
    red={warmInk}
    onChangeText={onChange}
    placeholder="0.00"
    inputMode="decimal"
    keyboardType="decimal-pad"
    maxLength={18}
    autoCorrect={false}
    returnKeyType="done"
    before={
      <Txt as="title" color={value ? walletColours.ink : walletColours.muted}>
        R
      </Txt>
    }
    style={{ minHeight: 60, fontSize: 28, fontWeight: '700' }}
  />
);
