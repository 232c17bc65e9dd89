import type { ReactNode, Ref } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { Row, type RowLook, type RowProps } from '../base/Row';
import { ToneProvider, Txt } from '../base/Txt';
import { tones } from '../base/tokens';
import { Icon, type IconName } from '../Icon';
import { IconButton } from '../IconButton';
import { IconTile } from '../IconTile';
import { colors, styles as kit } from '../kits/riderKit';
import { FootedScroll } from './Foot';
import type { ScrollHandle } from './Scroll';

/** What cards and floating controls share. */
export const shadow = {
  shadowColor: colors.ink,
  shadowOffset: { width: 0, height: 3 },
  shadowOpacity: 0.07,
  shadowRadius: 12,
  elevation: 3,
} satisfies ViewStyle;

type RoundButtonProps = { label: string; icon: IconName; onPress: () => void; disabled?: boolean };
export const RoundButton = (props: RoundButtonProps) => (
  <IconButton {...props} dim={[0.45, 0.65]} style={styles.round} />
);

export function initials(name?: string | null, blank = 'V'): string {
  const words = (name ?? '').trim().split(/\s+/).slice(0, 2);
  return (
    words
      .map((word) => [...word][0] ?? '')
      .join('')
      .toUpperCase() || blank
  );
}

type AvatarProps = {
  name?: string | null;
  size?: number;
  /** Stands in for the initials of someone without a name. */
  blank?: string;
};
export const Avatar = ({ name, size = 44, blank }: AvatarProps) => (
  <View style={[styles.avatar, { width: size, height: size, borderRadius: size / 2 }]}>
    <Txt
      color={colors.white}
      grow={1}
      style={{ fontSize: size * 0.34, lineHeight: size * 0.5, fontWeight: '700' }}
    >
      {initials(name, blank)}
    </Txt>
  </View>
);

const listLook: RowLook = {
  row: { minHeight: 66, paddingVertical: 10, paddingHorizontal: 14 },
  title: { fontWeight: '600' },
  detail: kit.muted,
  detailLines: 2,
  value: { fontSize: 14, fontWeight: '600' },
};

type ListRowProps = Pick<RowProps, 'title' | 'value' | 'onPress' | 'label' | 'danger' | 'last'> & {
  subtitle?: string | null;
  icon?: IconName;
};
export const ListRow = ({ subtitle, icon = 'chevron', danger, ...row }: ListRowProps) => (
  <ToneProvider value={tones.rider}>
    <Row
      {...row}
      look={listLook}
      detail={subtitle}
      danger={danger}
      lead={
        <IconTile
          icon={icon}
          size={36}
          iconSize={19}
          round={11}
          color={danger ? colors.red : colors.green}
          fill={danger ? '#fff0ef' : colors.mint}
        />
      }
      end={row.onPress && <Icon name="chevron" size={18} color={colors.muted} />}
    />
  </ToneProvider>
);

type PageProps = { header?: ReactNode; scroll?: Ref<ScrollHandle>; children?: ReactNode };
export const Page = ({ header, scroll, children }: PageProps) => (
  <View style={styles.page}>
    {header}
    <FootedScroll ref={scroll} contentContainerStyle={styles.content}>
      {children}
    </FootedScroll>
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
  round: {
    width: 46,
    height: 46,
    borderRadius: 23,
    backgroundColor: colors.white,
    ...shadow,
  },
  avatar: { backgroundColor: colors.green, alignItems: 'center', justifyContent: 'center' },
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
