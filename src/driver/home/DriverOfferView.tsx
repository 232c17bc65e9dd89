import { type ReactNode, useEffect, useState } from 'react';
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native';
import { choiceLabel, money } from '../../core/trip';
import { rideTierLabel } from '../../rider/booking/rideCatalogue';
import { paymentMethodLabel } from '../../trip/payment';
import { type ButtonLook, KitButton, outlined } from '../../ui/base/KitButton';
import { Press } from '../../ui/base/Press';
import { ToneProvider, Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { Icon, type IconName } from '../../ui/Icon';
import { IconButton } from '../../ui/IconButton';
import { useNativeDriver, useStill } from '../../ui/motion';
import { Pill } from '../../ui/Pill';
import { Scroll } from '../../ui/Scroll';
import type { Offer } from './offer';
import { distanceLabel, durationLabel, musicLabel } from './offerRules';

export type DriverOfferViewProps = {
  offer: Offer;
  map: (height: number) => ReactNode;
  secondsLeft: number;
  /** Of the time for an answer, from 1 to 0 */
  shareLeft: number;
  answering: 'accept' | 'decline' | undefined;
  disabled: boolean;
  acceptDisabled: boolean;
  error: string;
  onAccept: () => void;
  onDecline: () => void;
  onHide: () => void;
};

/** One trip on offer: what it asks, what it brings, and the two answers under the thumb. */
export function DriverOfferView(props: DriverOfferViewProps) {
  const { offer, secondsLeft, answering, disabled, acceptDisabled, onAccept, onDecline, onHide } = props;
  const { height, fontScale } = useWindowDimensions();
  const [mapHeight, setMapHeight] = useState(180);
  const over = secondsLeft === 0;
  const urgent = secondsLeft <= 15;
  return (
    <ToneProvider value={tones.driver}>
      <View style={styles.bar}>
        <IconButton
          label="Minimise trip request"
          icon="close"
          size={26}
          onPress={onHide}
          style={styles.close}
        />
        <Txt as="title" header style={styles.fill}>
          New trip request
        </Txt>
        <View
          accessible
          role="timer"
          aria-label="Offer countdown"
          aria-valuetext={`${secondsLeft} seconds`}
          style={[styles.countdown, urgent && styles.urgent]}
        >
          <Icon name="clock" size={18} color={shared.white} />
          <Txt as="heading" grow={1.4} color={shared.white}>
            {over ? 'Expired' : `${secondsLeft}s`}
          </Txt>
        </View>
      </View>
      <View aria-hidden style={styles.time}>
        <View
          style={[
            styles.timeLeft,
            urgent && styles.urgent,
            { width: `${Math.round(props.shareLeft * 100)}%` },
          ]}
        />
      </View>

      <View
        style={styles.map}
        onLayout={({ nativeEvent }) => setMapHeight(Math.max(120, Math.round(nativeEvent.layout.height)))}
      >
        {props.map(mapHeight)}
        {props.error ? (
          <View style={styles.error}>
            <Txt as="value" alert color={shared.bad.ink}>
              {props.error}
            </Txt>
          </View>
        ) : null}
      </View>

      <View style={[styles.sheet, { maxHeight: Math.max(290, height * 0.66 - footer) }]}>
        <Scroll contentContainerStyle={styles.content}>
          <Trip offer={offer} />
          <Details offer={offer} />
        </Scroll>
      </View>

      <View style={styles.footer}>
        <View style={{ flexGrow: 1, flexBasis: 110 * fontScale }}>
          <KitButton
            look={decline}
            title={answering === 'decline' ? 'Declining…' : 'Decline'}
            label="Decline trip"
            disabled={disabled || over}
            onPress={onDecline}
          />
        </View>
        <View style={{ flexGrow: 1.4, flexBasis: 150 * fontScale }}>
          <KitButton
            look={accept}
            title={answering === 'accept' ? 'Accepting…' : 'Accept trip'}
            label="Accept trip"
            disabled={acceptDisabled || over}
            onPress={onAccept}
          />
        </View>
      </View>
      <Flash />
    </ToneProvider>
  );
}

function Trip({ offer: { trip, pickup, route, money: amounts, destination_area } }: { offer: Offer }) {
  const { passenger_count: count } = trip;
  const passengers =
    count == null ? 'Passengers not supplied' : `${count} ${count === 1 ? 'passenger' : 'passengers'}`;
  return (
    <>
      <Pill icon="car" text={`${rideTierLabel(trip.vehicle_tier_code)} · ${passengers}`} />
      <Place icon="locate" title="Pickup" address={pickup.address || 'Pickup address unavailable'} />
      <Place icon="pin" title="Destination" address={destination_area || 'Destination area unavailable'} />
      <View style={styles.pair}>
        <Figure
          value={`${durationLabel(pickup.estimated_seconds)} · ${distanceLabel(pickup.distance_meters)}`}
          title="To pickup"
        />
        <Figure
          value={`${durationLabel(route.duration_seconds)} · ${distanceLabel(route.distance_meters)}`}
          title="Trip estimate"
        />
      </View>
      <View style={styles.fare}>
        <View>
          <Txt as="display">{amount(amounts.estimated_driver_earnings_cents)}</Txt>
          <Txt as="small" muted>
            Estimated Driver earnings
          </Txt>
        </View>
        <View>
          <Txt as="heading">{amount(amounts.passenger_fare_cents)}</Txt>
          <Txt as="small" muted>
            Rider fare (est.)
          </Txt>
        </View>
      </View>
      <View style={styles.pair}>
        <Pill icon="message" text={choiceLabel(trip.conversation_preference)} />
        <Pill icon="music" text={musicLabel(trip)} />
      </View>
    </>
  );
}

function Details({ offer: { trip, money: amounts } }: { offer: Offer }) {
  const [open, setOpen] = useState(false);
  const stops = trip.stops.length;
  const notes = trip.assistance_notes?.trim();
  return (
    <View style={styles.details}>
      <Press
        label={`${open ? 'Hide' : 'Show'} trip details and preferences`}
        expanded={open}
        onPress={() => setOpen(!open)}
        style={styles.toggle}
      >
        <Icon name="info" color={tones.driver.accent} />
        <View style={styles.fill}>
          <Txt as="value">Trip details & preferences</Txt>
          <Txt as="small" muted>
            {open ? 'Tap to collapse' : 'Payment · stops · rider requests'}
          </Txt>
        </View>
      </Press>
      {open ? (
        <>
          <Txt as="caption" header>
            YOUR RIDE AT A GLANCE
          </Txt>
          <Txt as="small" muted>
            Confirmed after acceptance
          </Txt>
          <Line title="Payment method" value={paymentMethodLabel(amounts.payment_method)} />
          <Line
            title="Added stops"
            value={stops === 0 ? 'No stops' : `${stops} ${stops === 1 ? 'stop' : 'stops'}`}
          />
          <Txt as="caption" header>
            RIDER PREFERENCES
          </Txt>
          <Line title="Conversation" value={choiceLabel(trip.conversation_preference)} />
          <Line title="Music" value={musicLabel(trip)} />
          {trip.luggage_assistance ? (
            <Line title="Extra assistance" value="Luggage assistance requested" />
          ) : null}
          {trip.assisted ? <Txt as="value">Assisted ride requested.</Txt> : null}
          {notes ? (
            <>
              <Txt as="caption" header>
                RIDER NOTES
              </Txt>
              <Txt>{notes}</Txt>
            </>
          ) : null}
          <Txt as="small" muted>
            Destination area and estimates are shown only where supplied. The trip is yours only after Vuro
            confirms acceptance.
          </Txt>
        </>
      ) : null}
    </View>
  );
}

const Place = ({ icon, title, address }: { icon: IconName; title: string; address: string }) => (
  <View style={styles.place}>
    <Icon name={icon} size={24} color={tones.driver.accent} />
    <View style={styles.fill}>
      <Txt as="small" muted>
        {title}
      </Txt>
      <Txt as="heading" lines={2}>
        {address}
      </Txt>
    </View>
  </View>
);

const Figure = ({ value, title }: { value: string; title: string }) => (
  <View style={styles.figure}>
    <Txt as="value">{value}</Txt>
    <Txt as="small" muted>
      {title}
    </Txt>
  </View>
);

const Line = ({ title, value }: { title: string; value: string }) => (
  <View style={styles.line}>
    <Txt muted>{title}</Txt>
    <Txt as="value" style={styles.shrink}>
      {value}
    </Txt>
  </View>
);

const amount = (cents: number | null | undefined) => (cents == null ? 'Unavailable' : money(cents));

/** Catches the eye of a driver who isn't looking at the phone. */
function Flash() {
  const still = useStill();
  const [opacity] = useState(() => new Animated.Value(still ? 0 : 0.14, { useNativeDriver }));
  useEffect(() => {
    const fade = Animated.timing(opacity, { toValue: 0, duration: still ? 0 : 420, useNativeDriver });
    fade.start();
    return () => fade.stop();
  }, [opacity, still]);
  return <Animated.View style={[styles.flash, { opacity }]} />;
}

const footer = 88;
const decline: ButtonLook<never> = {
  radius: radius.l,
  plain: { ...outlined(tones.driver.accent), height: 64, size: 18 },
};
const accept: ButtonLook<never> = { radius: radius.l, plain: { height: 64, size: 18 } };

const styles = StyleSheet.create({
  fill: { flex: 1 },
  shrink: { flexShrink: 1 },
  bar: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: space.s, paddingRight: space.l },
  close: { minWidth: 48, minHeight: 56 },
  countdown: {
    minHeight: 40,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    borderRadius: radius.pill,
    backgroundColor: tones.driver.accent,
  },
  urgent: { backgroundColor: shared.danger },
  time: { height: 8, backgroundColor: tones.driver.line },
  timeLeft: { height: 8, backgroundColor: tones.driver.accent },
  map: { flex: 1, minHeight: 140 },
  error: {
    position: 'absolute',
    top: space.m,
    left: space.m,
    right: space.m,
    padding: space.m,
    borderRadius: radius.m,
    backgroundColor: shared.white,
  },
  // On a short phone it gives way, never the two answers below it.
  sheet: { flexShrink: 1, backgroundColor: shared.white },
  content: { padding: space.l, gap: space.m },
  place: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  figure: {
    flexGrow: 1,
    flexBasis: 140,
    padding: space.m,
    borderRadius: radius.m,
    backgroundColor: shared.info.fill,
  },
  fare: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    gap: space.m,
  },
  details: { gap: space.s },
  toggle: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: space.m },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space.m },
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: space.m,
    padding: space.m,
    borderTopWidth: 1,
    borderTopColor: tones.driver.line,
    backgroundColor: shared.white,
  },
  flash: { ...StyleSheet.absoluteFill, backgroundColor: tones.driver.accent, pointerEvents: 'none' },
});
