import { StyleSheet, View } from 'react-native';
import { choiceLabel } from '../../core/records/trip';
import type { CourierOfferDetails } from '../../courier/details';
import { courierTierLabel } from '../../courier/form';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { Figure, OfferFrame, type OfferFrameProps, Place } from './OfferFrame';
import type { Offer } from './offer';
import { distanceLabel, durationLabel } from './offerRules';

export type CourierOfferViewProps = OfferFrameProps & {
  offer: Offer;
  /** Its address, once the map knows it. */
  destination: string | null | undefined;
  parcel: CourierOfferDetails | undefined;
  /** Parcel, price and the courier service are as they have to be. */
  ready: boolean;
};

/** One parcel on offer. */
export function CourierOfferView({ offer, destination, parcel, ready, ...frame }: CourierOfferViewProps) {
  const { trip, pickup, route, money: amounts } = offer;
  const stops = trip.stops.length;
  return (
    <OfferFrame
      {...frame}
      acceptDisabled={frame.acceptDisabled || !ready}
      title="Incoming courier request"
      subtitle={`${courierTierLabel(trip.vehicle_tier_code)} · ${choiceLabel(trip.conversation_preference)}`}
      hide="Minimise ride request"
      caption="Time to respond"
      over="0s"
      accept={{ title: 'Accept courier' }}
      decline={{ title: 'Decline courier' }}
    >
      <View style={styles.earnings}>
        <View style={{ flexShrink: 1 }}>
          <Txt as="display">{money(amounts.estimated_driver_earnings_cents)}</Txt>
          <Txt as="small" muted>{`Estimated earnings · ${amounts.payment_method ?? ''}`}</Txt>
        </View>
        <Txt as="value">{`${stops} ${stops === 1 ? 'stop' : 'stops'}`}</Txt>
      </View>
      {parcel ? (
        <View>
          <Txt as="value">
            {`${parcel.details.parcel_description} · ${parcel.details.total_weight_grams} g`}
          </Txt>
          <Txt as="small" muted>
            {`Cash payer: ${parcel.cash_payer === 'SENDER' ? 'sender' : 'recipient'}. Earnings including a verified return: ${money(parcel.fare.return_terms.total_driver_earnings_cents)}.`}
          </Txt>
        </View>
      ) : (
        <Txt muted>Loading parcel details…</Txt>
      )}
      {ready ? null : (
        <Txt as="value" color={shared.bad.ink}>
          Courier acceptance is not available yet.
        </Txt>
      )}
      <Place icon="locate" title="Pickup" address={pickup.address || 'Pickup'} />
      <Place
        icon="pin"
        title="Destination"
        address={destination || offer.destination_area || 'Destination area'}
      />
      <View style={styles.figures}>
        <Figure
          value={`${distanceLabel(pickup.distance_meters)} · ${durationLabel(pickup.estimated_seconds)}`}
          title="To pickup"
        />
        <Figure
          value={`${distanceLabel(route.distance_meters)} · ${durationLabel(route.duration_seconds)}`}
          title="Trip"
        />
        <Figure value={String(trip.passenger_count ?? 'Unavailable')} title="Passengers" />
      </View>
      <Txt as="small" muted>
        Respond only while safely stopped. Pickup and trip estimates may change.
      </Txt>
    </OfferFrame>
  );
}

const styles = StyleSheet.create({
  earnings: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    gap: space.m,
  },
  figures: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
});
