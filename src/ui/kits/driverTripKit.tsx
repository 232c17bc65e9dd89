import { type ReactNode, use } from 'react';
import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { Box } from '../base/Box';
import { type ButtonLook, type ButtonProps, KitButton, outlined } from '../base/KitButton';
import { Notice } from '../base/Notice';
import { Press } from '../base/Press';
import { Row, type RowLook } from '../base/Row';
import { Txt } from '../base/Txt';
import { shared, space, tones } from '../base/tokens';
import { BoxMark } from '../Check';
import { FoldArrow } from '../FoldArrow';
import { Icon, type IconName } from '../Icon';
import { IconButton } from '../IconButton';
import { IconTile } from '../IconTile';
import { Counted, withUnread } from '../Pill';
import { InSight } from '../page/InSight';
import { Avatar as Disc } from '../page/layout';
import { HelpContext } from '../page/PageBoundary';
import { TopBar } from '../page/TopBar';
import { Sos } from '../Sos';

// What a driver's trip pages are made of. A driver reads them at arm's length: targets are 48 points and more.

export const TRIP_BLUE = tones.trip.accent;
export const TRIP_INK = tones.trip.ink;
export const TRIP_MUTED = tones.trip.muted;
export const tripLine = tones.trip.line;
export const palest = '#F6F8FC';
/** Secondary text on a tinted ground, where the usual grey would be too light. */
export const inkOnTint = '#55647A';

export const { tripLabel, tripValue, tripGlance } = StyleSheet.create({
  tripLabel: { fontSize: 12, lineHeight: 17, color: inkOnTint },
  tripValue: { fontSize: 15, lineHeight: 21, fontWeight: '700', color: TRIP_INK },
  /** The next address, a time, a fare: what a driver reads without stopping, in the sun. */
  tripGlance: { fontSize: 19, lineHeight: 25, fontWeight: '700', color: TRIP_INK },
});

export const SectionHeading = ({ title }: { title: string }) => (
  <Txt header grow={1.5} style={styles.heading}>
    {title}
  </Txt>
);

type SectionProps = { style?: StyleProp<ViewStyle>; children?: ReactNode };
export const TripSection = ({ style, children }: SectionProps) => (
  <Box pad={14} gap={10} round={17} border={tripLine} style={style}>
    {children}
  </Box>
);

type InfoProps = { icon?: IconName | 'money'; label: string; value?: string | null; muted?: boolean };
export const TripInfoRow = ({ icon, label, value, muted = false }: InfoProps) => (
  <View style={styles.info}>
    {icon ? (
      <View style={styles.infoIcon}>
        <Icon name={icon === 'money' ? 'wallet' : icon} size={18} color={TRIP_MUTED} />
      </View>
    ) : null}
    <View style={styles.grow}>
      <Txt style={tripLabel}>{label}</Txt>
      <Txt style={[tripValue, muted && styles.plain]}>{value || 'Not supplied'}</Txt>
    </View>
  </View>
);

/** A figure under its name, beside others. */
export const Figure = ({ label, value, style }: { label: string; value: string; style?: ViewStyle }) => (
  <View style={style}>
    <Txt grow={1.4} style={tripLabel}>
      {label}
    </Txt>
    <Txt grow={1.25} style={tripGlance}>
      {value}
    </Txt>
  </View>
);

type TopbarProps = { title: string; final?: boolean; onBack: () => void; onSafety?: () => void };
export function TripTopbar({ onSafety, ...bar }: TopbarProps) {
  const help = use(HelpContext);
  return <TopBar line {...bar} right={onSafety ? <SosButton onPress={onSafety} /> : help} />;
}

/** Leads to help from every page of a ride. */
export const SosButton = ({ onPress }: { onPress: () => void }) => (
  <Sos label="Open SOS safety help" onPress={onPress} />
);

const buttonLook: ButtonLook<'primary' | 'danger' | 'plainDanger'> = {
  radius: 14,
  plain: { ...outlined(shared.edge), height: 50 },
  flags: {
    primary: { fill: TRIP_BLUE, ink: shared.white, border: undefined, height: 56, size: 17, weight: '800' },
    danger: { fill: shared.danger, ink: shared.white, border: undefined, height: 56 },
    plainDanger: { ink: shared.danger, border: shared.danger },
  },
};
type TripButtonProps = Omit<ButtonProps<'primary' | 'danger' | 'plainDanger'>, 'icon'> & { icon?: IconName };
export function TripButton({ icon, ...button }: TripButtonProps) {
  // On the narrowest phones the words need the room.
  const roomy = useWindowDimensions().width >= 350;
  return (
    <KitButton
      look={buttonLook}
      icon={icon && roomy ? (color) => <Icon name={icon} size={19} color={color} /> : undefined}
      {...button}
    />
  );
}

/** Hands the way over to the phone's maps: what a driver presses most, so it takes all the width that its row leaves. */
export const OpenMaps = ({ onPress }: { onPress: () => void }) => (
  <View style={styles.wide}>
    <TripButton
      primary
      title="Open Maps"
      label="Open directions in Maps"
      icon="navigation"
      onPress={onPress}
    />
  </View>
);

/** What went wrong, brought into sight wherever on its page it stands. */
export const Problem = ({ text }: { text: string }) =>
  text ? (
    <InSight key={text}>
      <Notice mood="bad" text={text} />
    </InSight>
  ) : null;

export const Avatar = ({ name, size = 48 }: { name?: string | null; size?: number }) => (
  <Disc name={name} size={size} blank="R" />
);

export const Chip = ({ icon, label }: { icon: IconName; label: string }) => (
  <View style={styles.chip}>
    <Icon name={icon} size={15} color={TRIP_BLUE} />
    <Txt lines={2} style={styles.chipText}>
      {label}
    </Txt>
  </View>
);

type ActionIconProps = {
  name: IconName;
  label: string;
  /** How much that is new waits behind it. */
  unread?: number;
  onPress: () => void;
  disabled?: boolean;
};
export const ActionIcon = ({ name, label, unread = 0, ...press }: ActionIconProps) => (
  <Counted count={unread}>
    <IconButton
      {...press}
      label={withUnread(label, unread)}
      icon={name}
      size={21}
      color={TRIP_BLUE}
      dim={[0.45, 0.65]}
      style={styles.action}
    />
  </Counted>
);

const linkLook: RowLook = {
  row: { minHeight: 58 },
  title: { fontSize: 15, fontWeight: '700' },
  detail: { fontSize: 12, color: TRIP_MUTED },
};
type LinkProps = {
  icon: IconName;
  label: string;
  detail?: string;
  onPress: () => void;
  danger?: boolean;
  final?: boolean;
  expanded?: boolean;
  /** What a screen reader says instead of the label. */
  spoken?: string;
  /** No line below it. */
  last?: boolean;
};
export const LinkRow = ({ icon, label, spoken, danger = false, ...row }: LinkProps) => (
  <Row
    {...row}
    look={linkLook}
    title={label}
    label={spoken}
    danger={danger}
    lead={
      <IconTile
        icon={icon}
        size={38}
        round={11}
        color={danger ? shared.danger : TRIP_BLUE}
        fill={danger ? shared.bad.fill : shared.info.fill}
      />
    }
    end={
      row.expanded === undefined ? (
        <Icon name="chevron" size={17} color={TRIP_MUTED} />
      ) : (
        <FoldArrow open={row.expanded} size={17} color={TRIP_MUTED} />
      )
    }
  />
);

type RequirementProps = {
  label: string;
  sub?: string;
  checked: boolean;
  disabled: boolean;
  onPress: () => void;
};
/** What a driver makes sure of and ticks; the whole row takes the finger. */
export const Requirement = ({ label, sub, ...press }: RequirementProps) => (
  <Press
    {...press}
    role="checkbox"
    label={label}
    value={sub}
    dim={[0.55, 0.7]}
    style={[styles.requirement, press.checked && styles.met]}
  >
    <BoxMark on={press.checked} />
    <View style={styles.grow}>
      <Txt as="value">{label}</Txt>
      {sub ? (
        <Txt as="small" color={inkOnTint}>
          {sub}
        </Txt>
      ) : null}
    </View>
  </Press>
);

type RouteProps = { pickup?: string | null; destination?: string | null };
export const RouteTimeline = ({ pickup, destination }: RouteProps) => (
  <View>
    <View style={styles.place}>
      <View style={styles.rail}>
        <View style={styles.ring} />
        <View style={styles.line} />
      </View>
      <View style={[styles.grow, styles.first]}>
        <Txt style={tripLabel}>PICKUP</Txt>
        <Txt style={tripValue}>{pickup || 'Pickup address unavailable'}</Txt>
      </View>
    </View>
    <View style={styles.place}>
      <View style={styles.rail}>
        <View style={styles.square} />
      </View>
      <View style={styles.grow}>
        <Txt style={tripLabel}>DESTINATION</Txt>
        <Txt style={tripValue}>{destination || 'Destination unavailable'}</Txt>
      </View>
    </View>
  </View>
);

const styles = StyleSheet.create({
  grow: { flex: 1 },
  wide: { flexGrow: 1 },
  heading: {
    fontSize: 12,
    lineHeight: 17,
    fontWeight: '800',
    letterSpacing: 0.6,
    color: TRIP_MUTED,
    textTransform: 'uppercase',
  },
  info: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: space.s },
  infoIcon: { width: 24 },
  plain: { fontWeight: '500' },
  chip: {
    minHeight: 34,
    maxWidth: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: space.m,
    paddingVertical: 6,
    borderRadius: 17,
    backgroundColor: shared.info.fill,
  },
  chipText: { flexShrink: 1, fontSize: 12, lineHeight: 17, fontWeight: '700', color: TRIP_INK },
  action: {
    width: 48,
    minHeight: 48,
    borderWidth: 1,
    borderColor: shared.edge,
    borderRadius: 14,
    backgroundColor: shared.white,
  },
  requirement: {
    minHeight: 66,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: 14,
    paddingVertical: space.s,
    borderRadius: 14,
    backgroundColor: palest,
  },
  met: { backgroundColor: shared.info.fill },
  place: { flexDirection: 'row', gap: space.m },
  rail: { width: 14, alignItems: 'center', paddingTop: 4 },
  first: { paddingBottom: 14 },
  ring: { width: 13, height: 13, borderRadius: 7, borderWidth: 3, borderColor: TRIP_BLUE },
  line: { flex: 1, width: 2, marginTop: 3, backgroundColor: tripLine },
  square: { width: 10, height: 10, borderRadius: 2, backgroundColor: TRIP_INK },
});
