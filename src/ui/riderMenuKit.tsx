import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { Box } from './base/Box';
import { Press } from './base/Press';
import { Row } from './base/Row';
import { ToneProvider, Txt } from './base/Txt';
import { shared, space, tones } from './base/tokens';
import { Icon, type IconName } from './Icon';

export const menuColours = {
  blue: tones.menu.accent,
  ink: tones.menu.ink,
  muted: tones.menu.muted,
  line: tones.menu.line,
  gold: '#FFB400',
};

type HeaderProps = { title: string; onBack: () => void; backLabel?: string };
export const RiderMenuHeader = ({ title, onBack, backLabel = 'Back to menu' }: HeaderProps) => (
  <View style={styles.header}>
    <Press label={backLabel} onPress={onBack} style={styles.back}>
      <Icon name="back" size={24} color={menuColours.ink} />
    </Press>
    <Txt header center color={menuColours.ink} style={styles.title}>
      {title}
    </Txt>
    <View style={styles.balance} />
  </View>
);

type RowProps = {
  title: string;
  icon: IconName;
  onPress: () => void;
  last?: boolean;
  chevron?: boolean;
  disabled?: boolean;
};
export const MenuRow = ({ icon, chevron = true, ...row }: RowProps) => (
  <ToneProvider value={tones.menu}>
    <Row
      {...row}
      lead={<Icon name={icon} size={25} color={menuColours.ink} />}
      end={chevron ? <Icon name="chevron" size={17} color={menuColours.muted} /> : null}
    />
  </ToneProvider>
);

export const MenuGroup = ({ children }: { children: ReactNode }) => (
  <View style={styles.group}>{children}</View>
);

export const MenuStar = ({ size = 20 }: { size?: number }) => (
  <View aria-hidden>
    <Svg width={size} height={size} viewBox="0 0 24 24">
      <Path
        d="M12 1.800l3.150 6.380 7.050 1.030-5.100 4.970 1.200 7.020L12 17.890 5.700 21.200l1.200-7.020-5.100-4.970 7.050-1.030z"
        fill={menuColours.gold}
      />
    </Svg>
  </View>
);

/** A remark beside an info sign. */
export const MenuNotice = ({ text }: { text: string }) => (
  <Box pad={14} gap={space.m} round={14} fill="#EDF5FF" style={styles.notice}>
    <Icon name="info" color={menuColours.blue} />
    <Txt as="small" color={menuColours.ink} style={styles.fill}>
      {text}
    </Txt>
  </Box>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  header: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.s,
    backgroundColor: shared.white,
  },
  back: { alignItems: 'center' },
  balance: { width: 44 },
  title: { flex: 1, fontSize: 20, lineHeight: 27, fontWeight: '600', letterSpacing: -0.3 },
  group: { paddingHorizontal: 14, borderRadius: 14, borderWidth: 1, borderColor: menuColours.line },
  notice: { flexDirection: 'row', alignItems: 'center', alignSelf: 'stretch' },
});
