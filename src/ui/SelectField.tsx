import { StyleSheet, View } from 'react-native';
import { FieldLabel, FieldTexts } from './base/Field';
import { Press } from './base/Press';
import { Txt, useTone } from './base/Txt';
import { radius, shared, space } from './base/tokens';
import { Icon } from './Icon';

type Props = {
  label: string;
  /** What a screen reader calls it, before it reads the value. */
  spoken?: string;
  required?: boolean;
  /** What was chosen, as people read it; empty before. */
  value: string;
  placeholder: string;
  onPress: () => void;
  error?: string;
  helper?: string;
  disabled?: boolean;
  /** For errors, where a kit has its own red. */
  red?: string;
};

/** A field whose value is chosen on a sheet, and looks like those that are typed. */
export function SelectField(props: Props) {
  const { label, spoken, value, placeholder, onPress, error, helper, disabled } = props;
  const { red = shared.bad.ink } = props;
  const { muted } = useTone();
  return (
    <View style={styles.field}>
      <FieldLabel label={label} required={props.required} />
      <Press
        label={spoken ?? (value ? `${label}: ${value}` : label)}
        value={spoken && value}
        hint={error || helper}
        onPress={onPress}
        disabled={disabled}
        style={[styles.box, error ? { borderColor: red } : null]}
      >
        <Txt color={value ? undefined : muted} style={styles.value}>
          {value || placeholder}
        </Txt>
        <View style={styles.down}>
          <Icon name="chevron" size={16} />
        </View>
      </Press>
      <FieldTexts helper={helper} error={error} red={red} />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 6 },
  box: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: 14,
    paddingVertical: space.s,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: shared.edge,
    backgroundColor: shared.white,
  },
  value: { flex: 1, fontSize: 16 },
  down: { transform: [{ rotate: '90deg' }] },
});
