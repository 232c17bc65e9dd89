import type { ReactNode } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { Circle, Path, Svg } from '../../platform/svg';
import { Row } from '../base/Row';
import { Txt } from '../base/Txt';
import { shared, space, tones } from '../base/tokens';
import { Icon, type IconName } from '../Icon';

export const walletColours = {
  blue: tones.menu.accent,
  ink: tones.menu.ink,
  muted: tones.menu.muted,
  line: tones.menu.line,
  soft: '#F2F7FF',
} as const;

/** For what was taken, and for what needs attention without being a failure. */
export const warmInk = '#A14C30';
const faint = '#526994';

/** A card, or cash, as a small picture. Whoever shows it also says it in words. */
export const WalletCardPicture = ({ brand }: { brand: string }) => (
  <View
    aria-hidden
    style={{
      width: 42,
      height: 25,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: 4,
      borderWidth: 1,
      borderColor: '#DEE5F0',
      backgroundColor: fills[brand],
    }}
  >
    {pictures[brand] ?? <Icon name="paymentCard" size={26} color={faint} />}
  </View>
);

const fills: Readonly<Record<string, string>> = { VISA: '#0638BE', MASTERCARD: '#FCFCFD' };
const pictures: Readonly<Record<string, ReactNode>> = {
  VISA: (
    <Txt
      grow={1}
      color={shared.white}
      style={{ fontSize: 14, lineHeight: 18, fontStyle: 'italic', fontWeight: '800', letterSpacing: -0.5 }}
    >
      VISA
    </Txt>
  ),
  MASTERCARD: (
    <Svg width={38} height={24} viewBox="0 0 38 24">
      <Circle cx={15} cy={12} r={9} fill="#EB001B" />
      <Circle cx={24} cy={12} r={9} fill="#F79E1B" fillOpacity={0.96} />
      <Path d="M19.5 4.2a9 9 0 0 1 0 15.6 9 9 0 0 1 0-15.6" fill="#FF5F00" />
    </Svg>
  ),
  AMEX: (
    <Txt grow={1} color="#22689D" style={{ fontSize: 10, lineHeight: 14, fontWeight: '700' }}>
      AMEX
    </Txt>
  ),
  CASH: <Icon name="banknote" size={29} color={faint} />,
};

type WalletRowProps = {
  title: string;
  subtitle?: string;
  /** How things stand. With large text it goes below the title. */
  value?: string;
  icon?: IconName;
  onPress: () => void;
  selected?: boolean;
  disabled?: boolean;
  blue?: boolean;
  last?: boolean;
  label?: string;
};
export const WalletRow = ({ subtitle, icon, blue, ...row }: WalletRowProps) => (
  <Row
    {...row}
    detail={subtitle}
    look={{
      title: { fontWeight: '600', ...(blue && { color: walletColours.blue }) },
      value: { color: walletColours.muted, fontWeight: '400' },
    }}
    lead={icon && <Icon name={icon} size={22} color={blue ? walletColours.blue : faint} />}
    end={row.selected ? <ChosenMark /> : <Icon name="chevron" size={18} color="#7287B1" />}
  />
);

const ChosenMark = () => (
  <View
    style={{
      width: 22,
      height: 22,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 11,
      backgroundColor: walletColours.blue,
    }}
  >
    <Icon name="check" size={14} color={shared.white} />
  </View>
);

/** Why something isn't there, or not yet, in the place where it would be. */
export const StateNote = ({ text, loading }: { text: string; loading?: boolean }) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: space.s }}>
    {loading ? <ActivityIndicator size="small" color={walletColours.blue} aria-hidden /> : null}
    <Txt as="small" muted live style={{ flexShrink: 1 }}>
      {text}
    </Txt>
  </View>
);

/** The same as a row of a group. */
export const NoteRow = (note: { text: string; loading?: boolean }) => (
  <View style={{ paddingVertical: 18, borderBottomWidth: 1, borderBottomColor: walletColours.line }}>
    <StateNote {...note} />
  </View>
);

type SectionProps = {
  title: string;
  /** Acts on all of it. */
  action?: ReactNode;
  children: ReactNode;
};
export const WalletPart = ({ title, action, children }: SectionProps) => (
  <View style={{ gap: space.s }}>
    <View style={{ minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: space.s }}>
      <Txt as="heading" header style={{ flex: 1 }}>
        {title}
      </Txt>
      {action}
    </View>
    {children}
  </View>
);
