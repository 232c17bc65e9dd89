import { Field, type FieldProps } from '../../ui/base/Field';

type Props = Pick<FieldProps, 'label' | 'aria-label' | 'placeholder' | 'error'> & {
  value: string;
  onChange: (value: string) => void;
};

/** A day as YYYY-MM-DD; the dashes come by themselves. */
export const ExpiryField = ({ value, onChange, ...field }: Props) => (
  <Field
    {...field}
    value={value}
    keyboardType="number-pad"
    maxLength={10}
    onChangeText={(text) => onChange(text.length > value.length ? dashed(text) : text)}
  />
);

export function dashed(text: string): string {
  const digits = text.replace(/\D/g, '').slice(0, 8);
  return [digits.slice(0, 4), digits.slice(4, 6), digits.slice(6)].filter(Boolean).join('-');
}
