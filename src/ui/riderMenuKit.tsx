import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { Box } from './base/Box';
import { Row } from './base/Row';
import { ToneProvider, Txt } from './base/Txt';
import { shared, space, tones } from './base/tokens';
import { Icon, type IconName } from './Icon';
import { IconButton } from './IconButton';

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
    <IconButton label={backLabel} icon="back" size={24} color={menuColours.ink} onPress={onBack} />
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
        d="M12 1.8l3.15 6.38 7.05 1.03-5.1 4.97 1.2 7.02L12 17.89 5.7 21.2l1.2-7.02-5.1-4.97 7.05-1.03z"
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
  balance: { width: 44 },
  title: { flex: 1, fontSize: 20, lineHeight: 27, fontWeight: '600', letterSpacing: -0.3 },
  group: { paddingHorizontal: 14, borderRadius: 14, borderWidth: 1, borderColor: menuColours.line },
  notice: { flexDirection: 'row', alignItems: 'center', alignSelf: 'stretch' },
});
