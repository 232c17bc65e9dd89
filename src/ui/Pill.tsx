import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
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

/** How many are new; nothing where none is. */
export const CountBadge = ({ count, small = false }: { count: number; small?: boolean }) =>
  Number.isInteger(count) && count > 0 ? (
    <View style={[styles.count, small && styles.small]}>
      <Txt
        as="caption"
        center
        grow={small ? 1 : undefined}
        color={shared.white}
        style={small && styles.smallText}
      >
        {upTo99(count)}
      </Txt>
    </View>
  ) : null;

/** A button with the number of what is new behind it on its corner. Its name says the number, too: `withUnread`. */
export const Counted = ({ count, children }: { count: number; children: ReactNode }) => (
  <View>
    {children}
    <View aria-hidden style={styles.corner}>
      <CountBadge count={count} />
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
    minWidth: 24,
    paddingHorizontal: 6,
    paddingVertical: space.xs,
    borderRadius: radius.pill,
    backgroundColor: shared.danger,
  },
  corner: { position: 'absolute', top: -10, right: -6, pointerEvents: 'none' },
  // Beside an icon.
  small: { minWidth: 17, paddingHorizontal: 3, paddingVertical: 2 },
  smallText: { fontSize: 10, lineHeight: 13, fontWeight: '800' },
});
