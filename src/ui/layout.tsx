import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { Press } from './base/Press';
import { Txt } from './base/Txt';
import { Icon, type IconName } from './Icon';
import { colors, styles as kit } from './riderKit';
import { Scroll } from './Scroll';

/** What cards and floating controls share. */
export const shadow = {
  shadowColor: '#14243A',
  shadowOffset: { width: 0, height: 3 },
  shadowOpacity: 0.07,
  shadowRadius: 12,
  elevation: 3,
} satisfies ViewStyle;

type RoundButtonProps = { label: string; icon: IconName; onPress: () => void; disabled?: boolean };
export const RoundButton = ({ icon, ...press }: RoundButtonProps) => (
  <Press {...press} dim={[0.45, 0.65]} style={styles.round}>
    <Icon name={icon} />
  </Press>
);

export function initials(name?: string | null): string {
  const words = (name ?? '').trim().split(/\s+/).slice(0, 2);
  return (
    words
      .map((word) => [...word][0] ?? '')
      .join('')
      .toUpperCase() || 'V'
  );
}

export const Avatar = ({ name, size = 44 }: { name?: string | null; size?: number }) => (
  <View style={[styles.avatar, { width: size, height: size, borderRadius: size / 2 }]}>
    <Txt
      color={colors.white}
      grow={1}
      style={{ fontSize: size * 0.34, lineHeight: size * 0.5, fontWeight: '700' }}
    >
      {initials(name)}
    </Txt>
  </View>
);

type ListRowProps = {
  title: string;
  subtitle?: string | null;
  icon?: IconName;
  value?: string | null;
  onPress?: () => void;
  label?: string;
  danger?: boolean;
};
export function ListRow({
  title,
  subtitle,
  icon = 'chevron',
  value,
  onPress,
  label = title,
  danger = false,
}: ListRowProps) {
  const color = danger ? colors.red : colors.green;
  return (
    <Press
      label={label}
      value={[subtitle, value].filter(Boolean).join(', ')}
      onPress={onPress}
      dim={[0.6, 0.6]}
      style={styles.row}
    >
      <View style={[styles.tile, danger && styles.dangerTile]}>
        <Icon name={icon} size={19} color={color} />
      </View>
      <View style={styles.line}>
        <View style={styles.words}>
          <Txt color={danger ? colors.red : colors.ink} style={styles.rowTitle}>
            {title}
          </Txt>
          {subtitle ? (
            <Txt lines={2} style={kit.muted}>
              {subtitle}
            </Txt>
          ) : null}
        </View>
        {value ? <Txt style={styles.value}>{value}</Txt> : null}
      </View>
      {onPress ? <Icon name="chevron" size={18} color={colors.muted} /> : null}
    </Press>
  );
}

export const Page = ({ header, children }: { header?: ReactNode; children?: ReactNode }) => (
  <View style={styles.page}>
    {header}
    <Scroll style={styles.fill} contentContainerStyle={styles.content}>
      {children}
    </Scroll>
  </View>
);

export const Group = ({ children }: { children: ReactNode }) => (
  <View style={styles.groupShadow}>
    <View style={styles.group}>{children}</View>
  </View>
);

export const SectionLabel = ({ children }: { children: ReactNode }) => (
  <Txt as="caption" header style={styles.section}>
    {children}
  </Txt>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  round: {
    width: 46,
    height: 46,
    borderRadius: 23,
    backgroundColor: colors.white,
    alignItems: 'center',
    ...shadow,
  },
  avatar: { backgroundColor: colors.green, alignItems: 'center', justifyContent: 'center' },
  row: {
    minHeight: 66,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    gap: 12,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderBottomWidth: 1,
    borderBottomColor: colors.line,
  },
  tile: {
    width: 36,
    height: 36,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.mint,
  },
  dangerTile: { backgroundColor: '#fff0ef' },
  // Where the two don't fit side by side, as with large text, the value goes below.
  line: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  words: { flexGrow: 1, flexShrink: 1, flexBasis: 130 },
  rowTitle: { fontSize: 15, fontWeight: '600' },
  value: { fontSize: 14, fontWeight: '600', color: colors.ink, flexShrink: 1 },
  page: { flex: 1, backgroundColor: colors.background },
  content: { padding: 16, paddingBottom: 28, gap: 16 },
  // The view that clips its rows would clip its own shadow on iOS.
  groupShadow: { borderRadius: 18, backgroundColor: colors.white, ...shadow },
  group: { borderRadius: 18, overflow: 'hidden' },
  section: {
    color: colors.muted,
    fontSize: 12,
    fontWeight: '700',
    letterSpacing: 0.8,
    textTransform: 'uppercase',
    marginTop: 4,
  },
});
