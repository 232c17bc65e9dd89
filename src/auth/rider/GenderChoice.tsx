import type { Ref } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { FieldTexts } from '../../ui/base/Field';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space } from '../../ui/base/tokens';
import { RadioMark } from '../../ui/Check';
import { authColors } from '../authStyles';
import type { Input } from '../inputs';
import { RevealBox } from '../RevealBox';
import { AUTH_BLUE, type DeclaredGender } from '../rules';

const choices = [
  { id: 'MALE', title: 'Male' },
  { id: 'FEMALE', title: 'Female' },
] as const;

export function GenderChoice({
  value,
  onChange,
  disabled,
  error,
  groupRef,
}: {
  value: DeclaredGender | '';
  onChange: (gender: DeclaredGender) => void;
  disabled: boolean;
  error?: string;
  groupRef: Ref<Input>;
}) {
  const { fontScale } = useWindowDimensions();
  return (
    <RevealBox ref={groupRef} style={styles.group}>
      <Txt as="caption">Gender</Txt>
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
              style={[
                styles.choice,
                { flexBasis: 110 * fontScale },
                chosen && styles.chosen,
                error ? styles.wrong : null,
              ]}
            >
              <RadioMark on={chosen} />
              <Txt style={[styles.title, chosen && styles.chosenTitle]}>{choice.title}</Txt>
            </Press>
          );
        })}
      </View>
      <FieldTexts
        helper="Women-only ride options require separate ID or Passport approval before they become available."
        error={error}
        red={authColors.error}
      />
    </RevealBox>
  );
}

const styles = StyleSheet.create({
  group: { gap: 6 },
  // With large text they stand one above the other.
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  choice: {
    flexGrow: 1,
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 10,
    paddingHorizontal: 14,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: shared.edge,
    backgroundColor: shared.white,
  },
  chosen: { borderColor: AUTH_BLUE, backgroundColor: authColors.pale },
  wrong: { borderColor: authColors.error },
  title: { fontSize: 16, flexShrink: 1 },
  chosenTitle: { fontWeight: '600' },
});
