import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { choiceLabel } from '../../core/records/trip';
import { paymentMethodLabel } from '../../trip/payment';
import { rideTierLabel } from '../../trip/rideCatalogue';
import { bookedFor } from '../../trip/rideTexts';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { FoldArrow } from '../../ui/FoldArrow';
import { money } from '../../ui/formats/money';
import { Icon } from '../../ui/Icon';
import { Pill } from '../../ui/Pill';
import { Figure, OfferFrame, type OfferFrameProps, Place } from './OfferFrame';
import type { Offer } from './offer';
import { distanceLabel, durationLabel, musicLabel } from './offerRules';

export type DriverOfferViewProps = OfferFrameProps & { offer: Offer };

/** One ride on offer: what it asks, and what it brings. */
export const DriverOfferView = ({ offer, ...frame }: DriverOfferViewProps) => (
  <OfferFrame
    {...frame}
    title="New trip request"
    hide="Minimise trip request"
    over="Expired"
    accept={{ title: 'Accept trip' }}
    decline={{ title: 'Decline', label: 'Decline trip' }}
  >
    <Trip offer={offer} />
    <Details offer={offer} />
  </OfferFrame>
);

function Trip({ offer: { trip, pickup, route, money: amounts, destination_area } }: { offer: Offer }) {
  const { passenger_count: count } = trip;
  const passengers =
    count == null ? 'Passengers not supplied' : `${count} ${count === 1 ? 'passenger' : 'passengers'}`;
  return (
    <>
      <View style={styles.fare}>
        <View style={styles.amount}>
          <Txt as="display" grow={1.5}>
            {amount(amounts.estimated_driver_earnings_cents)}
          </Txt>
          <Txt as="small" muted>
            Estimated Driver earnings
          </Txt>
        </View>
        <View style={styles.amount}>
          <Txt as="heading">{amount(amounts.passenger_fare_cents)}</Txt>
          <Txt as="small" muted>
            Rider fare (est.)
          </Txt>
        </View>
      </View>
      <Pill icon="car" text={`${rideTierLabel(trip.vehicle_tier_code)} · ${passengers}`} />
      <Place
        icon="locate"
        title={bookedFor(trip.scheduled_pickup_at) || 'Pickup'}
        address={pickup.address || 'Pickup address unavailable'}
      />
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
        <FoldArrow open={open} color={tones.driver.accent} />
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

const Line = ({ title, value }: { title: string; value: string }) => (
  <View style={styles.line}>
    <Txt muted>{title}</Txt>
    <Txt as="value" style={styles.shrink}>
      {value}
    </Txt>
  </View>
);

const amount = (cents: number | null | undefined) => (cents == null ? 'Unavailable' : money(cents));

const styles = StyleSheet.create({
  fill: { flex: 1 },
  shrink: { flexShrink: 1 },
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  fare: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    gap: space.m,
  },
  amount: { flexShrink: 1 },
  details: { gap: space.s },
  toggle: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: space.m },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space.m },
});
