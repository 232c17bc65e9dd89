import { type ComponentProps, type ReactNode, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { preferenceChanged } from '../../trip/rideTexts';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import {
  ActionIcon,
  Chip,
  SosButton,
  TRIP_BLUE,
  TRIP_MUTED,
  TripButton,
  tripGlance,
  tripLabel,
  tripLine,
} from '../../ui/kits/driverTripKit';
import { Scroll } from '../../ui/page/Scroll';
import { TopBar } from '../../ui/page/TopBar';
import { useShort } from '../../ui/useShort';

type Props = {
  title: string;
  /** Who is picked up. */
  photo: ReactNode;
  /** Draws the map into a height. */
  map: (height: number) => ReactNode;
  pickup: string;
  /** When a ride that was booked ahead begins. */
  booked?: string;
  primaryTitle: string;
  disabled: boolean;
  busy: boolean;
  canCall: boolean;
  conversationPreference: string;
  musicPreference: string;
  luggageHelp?: boolean;
  /** The rider changed how they like to talk while the driver was on the way. */
  preferenceChanged?: boolean;
  etaLabel: string;
  notice?: ReactNode;
  detailsLabel?: string;
  onBack: () => void;
  onSafety?: () => void;
  onCall: () => void;
  onMessage?: () => void;
  /** How many of the rider's messages the driver hasn't read. */
  unread?: number;
  onNavigate: () => void;
  onDetails: () => void;
  onPrimary: () => void;
};

/** The way to a rider and the wait there: a map over the rider, the pickup and the one next step. */
export function DriverPickupView(props: Props) {
  const { disabled, busy } = props;
  const { height } = useWindowDimensions();
  const short = useShort();
  // About half of the screen; on a small phone all but a strip of map, so that the way to Maps stays in sight.
  const tallest = Math.max(460, height * 0.52);
  const [mapHeight, setMapHeight] = useState(350);
  return (
    <View style={styles.page}>
      <TopBar
        line
        title={props.title}
        backLabel="Back to Driver Home"
        onBack={props.onBack}
        right={props.onSafety && <SosButton onPress={props.onSafety} />}
      />
      {short ? null : (
        <View
          style={styles.map}
          onLayout={({ nativeEvent }) => setMapHeight(Math.max(140, Math.round(nativeEvent.layout.height)))}
        >
          {props.map(mapHeight)}
        </View>
      )}
      <View style={short ? styles.page : [styles.sheet, { maxHeight: tallest }]}>
        <Scroll style={short ? styles.page : styles.scroll} contentContainerStyle={styles.body}>
          {/* First, so that on a small phone too it says why the next step is shut. */}
          {props.notice}
          <View style={styles.row}>
            <View style={styles.grow}>{props.photo}</View>
            <ActionIcon name="phone" label="Call rider" disabled={!props.canCall} onPress={props.onCall} />
            {props.onMessage ? (
              <ActionIcon
                name="message"
                label="Message rider"
                unread={props.unread}
                disabled={disabled}
                onPress={props.onMessage}
              />
            ) : null}
          </View>
          <View style={styles.row}>
            <Icon name="pin" color={TRIP_BLUE} />
            <View style={styles.grow}>
              <Txt style={tripLabel}>{props.booked || 'Pickup'}</Txt>
              <Txt grow={1.5} style={tripGlance}>
                {props.pickup}
              </Txt>
            </View>
          </View>
          <View style={styles.buttons}>
            <Half
              title="Navigate"
              icon="navigation"
              label="Open pickup directions in Maps"
              onPress={props.onNavigate}
            />
            <Half
              title={props.detailsLabel ?? 'Ride details'}
              icon="sliders"
              label="Open ride details and options"
              disabled={busy}
              onPress={props.onDetails}
            />
          </View>
          <View style={styles.chips}>
            <Chip icon="message" label={props.conversationPreference || 'No preference supplied'} />
            <Chip icon="music" label={props.musicPreference || 'No preference supplied'} />
            {props.luggageHelp ? <Chip icon="bag" label="Help with luggage" /> : null}
          </View>
          {props.preferenceChanged ? (
            <Txt as="small" live>
              {preferenceChanged}
            </Txt>
          ) : null}
        </Scroll>
        <View style={styles.footer}>
          <View style={styles.row}>
            <View style={styles.dot} />
            <Txt as="small" grow={1.25} color={TRIP_MUTED} style={styles.grow}>
              {nextSteps[props.primaryTitle] ?? 'At pickup'}
            </Txt>
            <Txt grow={1.25} style={tripGlance}>
              {props.etaLabel || 'ETA unavailable'}
            </Txt>
          </View>
          <TripButton
            primary
            title={busy ? 'Updating…' : props.primaryTitle}
            busy={busy}
            disabled={disabled || busy}
            final
            onPress={props.onPrimary}
          />
        </View>
      </View>
    </View>
  );
}

const nextSteps: Partial<Record<string, string>> = {
  'On my way': 'Pickup confirmed',
  'I’ve arrived': 'To your rider',
};

const Half = (button: ComponentProps<typeof TripButton>) => (
  <View style={styles.half}>
    <TripButton {...button} />
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: shared.white },
  map: { flex: 1, minHeight: 140 },
  sheet: {
    marginTop: -19,
    minHeight: 244,
    flexShrink: 1,
    borderTopLeftRadius: 22,
    borderTopRightRadius: 22,
    backgroundColor: shared.white,
    boxShadow: '0 -3px 12px #14243A1F',
  },
  scroll: { flexShrink: 1, flexGrow: 0 },
  body: { gap: space.m, paddingHorizontal: space.l, paddingVertical: space.m },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  grow: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  half: { flexGrow: 1 },
  footer: {
    gap: space.s,
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    borderTopWidth: 1,
    borderTopColor: tripLine,
  },
  dot: { width: 9, height: 9, borderRadius: 5, backgroundColor: TRIP_BLUE },
});
