import { use } from 'react';
import { StyleSheet, View } from 'react-native';
import { EmergencyButton } from '../../trip/EmergencyButton';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { IconButton } from '../../ui/IconButton';
import { pickupViewStyles as colours } from '../../ui/kits/pickupKit';
import { BackArrow } from '../../ui/page/BackArrow';
import { shadow } from '../../ui/page/layout';
import { HelpContext } from '../../ui/page/PageBoundary';
import { useShort } from '../../ui/useShort';

export type StageHeaderProps = {
  title?: string;
  subtitle?: string;
  /** The subtitle tells when somebody arrives: it stays where large text leaves little room. */
  timely?: boolean;
  /** A driver is on the way or there. */
  assigned?: boolean;
  /** The rider sits in the car. */
  activeRide?: boolean;
  onBack: () => void;
  onDetails: () => void;
  onSafety: () => void;
};

/** The top of the screen: the way back, how far the ride is, and the way to help. */
export function StageHeader({
  onHeight,
  helpHere,
  ...header
}: StageHeaderProps & {
  /** An open panel leaves no map for the button for help in the car. */
  helpHere: boolean;
  onHeight: (height: number) => void;
}) {
  const { title, subtitle, timely = false, activeRide = false, assigned = false } = header;
  const help = use(HelpContext);
  const short = useShort();
  const back = (
    <BackArrow label="Back to my rides" color={colours.ink} onPress={header.onBack} style={styles.round} />
  );
  const other = assigned ? (
    <IconButton
      label="Trip safety"
      icon="shield"
      color={colours.ink}
      onPress={header.onSafety}
      style={styles.round}
    />
  ) : (
    <View style={styles.aside}>
      <IconButton
        label="View request details"
        icon="more"
        color={colours.ink}
        onPress={header.onDetails}
        style={styles.round}
      />
      {/* The last driver may have given the ride up at the door, and still be there. */}
      {help}
    </View>
  );
  const look = activeRide ? styles.card : title ? styles.bar : styles.buttons;
  const center = !activeRide;
  return (
    <View style={[styles.header, look]} onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}>
      {activeRide ? null : back}
      {title ? (
        <View aria-live="polite" style={styles.status}>
          <Txt
            as="title"
            // In the car, it is larger from the start.
            grow={activeRide ? 1.2 : 1.5}
            header
            center={center}
            color={colours.ink}
            style={activeRide ? styles.riding : styles.title}
          >
            {title}
          </Txt>
          {subtitle && (timely || !short) ? (
            <Txt
              center={center}
              grow={short ? 1.3 : undefined}
              color={activeRide ? colours.ink : colours.muted}
              style={activeRide && styles.larger}
            >
              {subtitle}
            </Txt>
          ) : null}
        </View>
      ) : null}
      {activeRide ? (
        <View style={styles.controls}>
          {back}
          {helpHere ? <EmergencyButton onPress={header.onSafety} /> : null}
        </View>
      ) : (
        other
      )}
    </View>
  );
}

type MapButtonProps = Pick<StageHeaderProps, 'assigned' | 'activeRide' | 'onSafety'> & {
  onRecenter: () => void;
  /** Where the panel's top is. */
  above: number;
  /** How much of the map is free above that. */
  room: number;
};

/** How much of the map the button for help takes. */
export const helpRoom = 76;

/** What floats over the map, just above the panel. */
export const MapButtons = ({ assigned, activeRide, onSafety, onRecenter, above, room }: MapButtonProps) => (
  <View style={[styles.floating, { bottom: above + 14 }]}>
    {/* On what little of the map a high panel leaves, this button would lie over the way back. */}
    {assigned && room > (activeRide ? 120 : 44) ? (
      <IconButton
        label="Show pickup on map"
        icon="locate"
        color={colours.ink}
        onPress={onRecenter}
        style={[styles.round, shadow]}
      />
    ) : null}
    {activeRide && room >= helpRoom ? <EmergencyButton onPress={onSafety} /> : null}
  </View>
);

const styles = StyleSheet.create({
  header: { position: 'absolute', flexDirection: 'row' },
  buttons: { top: 12, left: 14, right: 14, justifyContent: 'space-between', pointerEvents: 'box-none' },
  bar: {
    top: 0,
    left: 0,
    right: 0,
    minHeight: 92,
    gap: 6,
    paddingTop: 18,
    paddingBottom: 12,
    paddingHorizontal: 8,
    borderBottomLeftRadius: 18,
    borderBottomRightRadius: 18,
    backgroundColor: shared.white,
    ...shadow,
  },
  card: {
    top: 12,
    left: 14,
    right: 14,
    paddingTop: 10,
    paddingBottom: 12,
    paddingLeft: space.l,
    paddingRight: 8,
    gap: space.s,
    borderRadius: 19,
    backgroundColor: shared.white,
    ...shadow,
  },
  // As wide without SOS, so that the text wraps alike: SOS never lowers the header, and so never makes itself room on the
  // map, from where it would have to come back at once.
  controls: { width: 50, alignItems: 'flex-end' },
  aside: { alignItems: 'center', gap: 6 },
  round: { width: 44, height: 44, borderRadius: 22, backgroundColor: shared.white },
  status: { flex: 1, gap: 2 },
  title: { fontSize: 22, lineHeight: 28, fontWeight: '600' },
  riding: { fontSize: 26, lineHeight: 32 },
  larger: { fontSize: 16 },
  floating: {
    position: 'absolute',
    right: space.l,
    alignItems: 'center',
    gap: 10,
    pointerEvents: 'box-none',
  },
});
