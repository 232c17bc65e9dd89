import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { type ButtonLook, type ButtonProps, KitButton } from '../../ui/base/KitButton';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, tones } from '../../ui/base/tokens';

const look: ButtonLook<never> = {
  plain: { height: 52, size: 16 },
  radius: radius.m,
  busyDisables: true,
};

export const Action = (props: ButtonProps<never>) => <KitButton look={look} {...props} />;

export const TextLink = ({
  title,
  onPress,
  disabled,
  testID,
}: {
  title: string;
  onPress: () => void;
  disabled?: boolean;
  testID?: string;
}) => (
  <Press label={title} onPress={onPress} disabled={disabled} testID={testID} style={styles.press}>
    <Txt center color={disabled ? tones.rider.muted : tones.rider.accent} style={styles.link}>
      {title}
    </Txt>
  </Press>
);

/** Several pieces that are read out as one. */
export const ReadAs = ({ label, children }: { label: string; children: ReactNode }) => (
  <View accessible role="img" aria-label={label} style={styles.row}>
    {children}
  </View>
);

/** The number of a step in its circle, or its check mark. */
export const StepMark = ({ active, children }: { active: boolean; children: ReactNode }) => (
  <View style={[styles.mark, { backgroundColor: active ? tones.rider.accent : shared.disabledFill }]}>
    {children}
  </View>
);

const styles = StyleSheet.create({
  press: { maxWidth: '100%' },
  link: { fontWeight: '600', textDecorationLine: 'underline' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  mark: {
    minWidth: 28,
    minHeight: 28,
    paddingHorizontal: 4,
    borderRadius: 99,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
