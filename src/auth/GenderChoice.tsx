import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { shared, space } from '../ui/base/tokens';
import { FieldError } from './AuthField';
import { authColors } from './authStyles';
import { AUTH_BLUE, type DeclaredGender } from './rules';

const choices = [
  { id: 'MALE', title: 'Male' },
  { id: 'FEMALE', title: 'Female' },
] as const;

export function GenderChoice({
  value,
  onChange,
  disabled,
  error,
}: {
  value: DeclaredGender | '';
  onChange: (gender: DeclaredGender) => void;
  disabled: boolean;
  error?: string;
}) {
  const id = useId();
  return (
    <View style={styles.group}>
      <Txt style={styles.label}>Gender</Txt>
      <View role="radiogroup" aria-label="Gender" style={styles.choices}>
        {choices.map((choice) => {
          const chosen = choice.id === value;
          return (
            <Press
              key={choice.id}
              role="radio"
              label={choice.title}
              checked={chosen}
              disabled={disabled}
              onPress={() => onChange(choice.id)}
              style={[styles.choice, chosen && styles.chosen, error ? styles.wrong : null]}
            >
              <View style={[styles.ring, chosen && styles.chosenRing]}>
                {chosen ? <View style={styles.dot} /> : null}
              </View>
              <Txt style={[styles.title, chosen && styles.chosenTitle]}>{choice.title}</Txt>
            </Press>
          );
        })}
      </View>
      <Txt as="small" muted>
        Women-only ride options require separate ID or Passport approval before they become available.
      </Txt>
      <FieldError id={`${id}-error`} text={error} />
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: 6 },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  choices: { flexDirection: 'row', gap: space.m },
  choice: {
    flex: 1,
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 10,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: authColors.edge,
    backgroundColor: shared.white,
  },
  chosen: { borderColor: AUTH_BLUE, backgroundColor: authColors.pale },
  wrong: { borderColor: authColors.error },
  ring: {
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 2,
    borderColor: authColors.edge,
    alignItems: 'center',
    justifyContent: 'center',
  },
  chosenRing: { borderColor: AUTH_BLUE },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: AUTH_BLUE },
  title: { fontSize: 16, flexShrink: 1 },
  chosenTitle: { fontWeight: '600' },
});
