import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { type ButtonLook, type ButtonProps, KitButton } from '../../ui/base/KitButton';
import { radius, shared, tones } from '../../ui/base/tokens';

const look: ButtonLook<never> = {
  plain: { height: 52, size: 16 },
  radius: radius.m,
};

export const Action = (props: ButtonProps<never>) => <KitButton look={look} {...props} />;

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
