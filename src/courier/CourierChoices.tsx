import { View } from 'react-native';
import { Txt } from '../ui/base/Txt';
import { Radio } from '../ui/Check';

type Props<Value extends string | number> = {
  label: string;
  choices: readonly { value: Value; label: string }[];
  value: Value | null;
  onChange: (value: Value) => void;
  disabled?: boolean;
};

/** One of a few. */
export const CourierChoices = <Value extends string | number>({
  label,
  choices,
  value,
  onChange,
  disabled = false,
}: Props<Value>) => (
  <View role="radiogroup" aria-label={label}>
    <Txt as="value">{label}</Txt>
    {choices.map((choice) => (
      <Radio
        key={choice.value}
        label={choice.label}
        value={choice.value === value}
        disabled={disabled}
        onChange={() => onChange(choice.value)}
      />
    ))}
  </View>
);
