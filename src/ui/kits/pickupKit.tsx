import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { type ButtonLook, KitButton, outlined } from '../base/KitButton';
import { Txt } from '../base/Txt';
import { shared, tones } from '../base/tokens';
import { Icon, type IconName } from '../Icon';

const { accent, ink, muted, line } = tones.journey;

/** For what other screens draw beside the kit. */
export const pickupViewStyles = { ink, muted, line } as const;

const look: ButtonLook<'primary' | 'danger'> = {
  radius: 11,
  pad: 9,
  plain: { ...outlined(shared.edge), height: 44, weight: '500' },
  flags: {
    primary: { fill: accent, ink: shared.white, border: accent },
    danger: { ink: shared.danger, border: shared.danger },
  },
};

type ButtonProps = {
  title: string;
  /** What a screen reader calls it where the title alone won't do. */
  label?: string;
  icon?: IconName;
  onPress: () => void;
  disabled?: boolean;
  final?: boolean;
  primary?: boolean;
  danger?: boolean;
};
export const PickupButton = ({ icon, ...button }: ButtonProps) => (
  <KitButton
    look={look}
    icon={icon && ((color) => <Icon name={icon} size={20} color={color} />)}
    {...button}
  />
);

export const SearchHeadline = ({ title, subtitle }: { title: string; subtitle: string }) => (
  <View style={{ gap: 4 }}>
    <Txt as="heading" header center color={ink} style={{ fontSize: 19, fontWeight: '600' }}>
      {title}
    </Txt>
    <Txt center color={muted}>
      {subtitle}
    </Txt>
  </View>
);

/** Two buttons side by side, or one above the other where there is no room for that. */
export const ButtonPair = ({ children: [first, second] }: { children: [ReactNode, ReactNode] }) => (
  <View style={styles.pair}>
    <View style={styles.half}>{first}</View>
    <View style={styles.half}>{second}</View>
  </View>
);

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  half: { flexGrow: 1, flexShrink: 1 },
});
