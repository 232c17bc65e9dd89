import { View } from 'react-native';
import * as v from 'valibot';
import { sampleFare } from '../../courier/sampleFare';
import type { Looks } from '../../ui/look/Stage';
import { CourierOfferView, type CourierOfferViewProps } from './CourierOfferView';
import { offerSchema } from './offer';
import { sampleFrame } from './sampleFrame';

const base: CourierOfferViewProps = {
  ...sampleFrame,
  offer: v.parse(offerSchema, {
    id: 'o1',
    job_id: 'j1',
    expires_at: '',
    destination_area: 'Menlyn, Pretoria East',
    pickup: { address: '12 Jan Shoba Street, Hatfield', distance_meters: 1840, estimated_seconds: 312 },
    route: { distance_meters: 9400, duration_seconds: 1130 },
    money: { estimated_driver_earnings_cents: 9480, payment_method: 'CASH' },
    trip: { service_code: 'SEND', vehicle_tier_code: 'SCOOTER_COURIER', passenger_count: 0 },
  }),
  destination: '3 Atterbury Road, Menlyn',
  parcel: {
    offer_id: 'o1',
    fare: sampleFare,
    cash_payer: 'SENDER',
    details: { parcel_description: 'A sealed envelope with two keys', total_weight_grams: 250 },
  },
  ready: true,
};
const look = (change: Partial<CourierOfferViewProps>) => (
  <View style={{ flex: 1 }}>
    <CourierOfferView {...base} {...change} />
  </View>
);
export default {
  new: look({}),
  loading: look({ parcel: undefined, ready: false, destination: null }),
  hurry: look({ secondsLeft: 6, shareLeft: 0.2, ready: false }),
} satisfies Looks;
