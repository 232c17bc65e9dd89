import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Txt } from './base/Txt';
import { type Mood, radius, shared, space, tones } from './base/tokens';
import { Icon, type IconName } from './Icon';

type Props = {
  mood?: Mood;
  /** Nothing that needs anybody's attention. */
  quiet?: boolean;
  icon?: IconName;
  text: string;
};

/** A word or two about the state of what it stands beside. */
export function Pill({ mood = 'info', quiet = false, icon, text }: Props) {
  const fill = quiet ? '#E9EDF3' : shared[mood].fill;
  const plain = quiet ? tones.driver.muted : shared.deepAccent;
  const ink = mood === 'info' ? plain : shared[mood].ink;
  return (
    <View style={[styles.pill, { backgroundColor: fill }]}>
      {icon ? <Icon name={icon} size={14} color={ink} /> : null}
      <Txt as="caption" color={ink} style={styles.text}>
        {text}
      </Txt>
    </View>
  );
}

type BadgeProps = {
  count: number;
  small?: boolean;
  /** How many times its size it may reach. */
  grow?: number;
};
/** How many are new; nothing where none is. */
export function CountBadge({ count, small = false, grow = small ? 1 : 2 }: BadgeProps) {
  const { fontScale } = useWindowDimensions();
  if (!Number.isInteger(count) || count <= 0) return null;
  // As wide as it is high, so that one digit has a circle around it.
  const least = small ? 17 : 8 + 16 * Math.min(fontScale, grow);
  return (
    <View style={[styles.count, small && styles.small, { minWidth: least }]}>
      <Txt as="caption" center grow={grow} color={shared.white} style={small && styles.smallText}>
        {upTo99(count)}
      </Txt>
    </View>
  );
}

/** A button with the number of what is new behind it on its corner. Its name says the number, too: `withUnread`. */
export const Counted = ({ count, children }: { count: number; children: ReactNode }) => (
  <View>
    {children}
    <View aria-hidden style={styles.corner}>
      {/* With large text it would cover the button's icon. */}
      <CountBadge count={count} grow={1} />
    </View>
  </View>
);
export const withUnread = (name: string, count: number) =>
  count > 0 ? `${name}, ${upTo99(count)} unread` : name;

export const upTo99 = (count: number) => (count > 99 ? '99+' : `${count}`);

const styles = StyleSheet.create({
  pill: {
    maxWidth: '100%',
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: radius.pill,
  },
  text: { flexShrink: 1 },
  count: {
    paddingHorizontal: 6,
    paddingVertical: space.xs,
    borderRadius: radius.pill,
    backgroundColor: shared.danger,
  },
  corner: { position: 'absolute', top: -10, right: -6, pointerEvents: 'none' },
  // Beside an icon.
  small: { paddingHorizontal: 3, paddingVertical: 2 },
  smallText: { fontSize: 10, lineHeight: 13, fontWeight: '800' },
});
