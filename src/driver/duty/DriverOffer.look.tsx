import { View } from 'react-native';
import * as v from 'valibot';
import type { Looks } from '../../ui/look/Stage';
import { DriverOfferView, type DriverOfferViewProps } from './DriverOfferView';
import { offerSchema } from './offer';
import { sampleFrame } from './sampleFrame';

const base: DriverOfferViewProps = {
  ...sampleFrame,
  offer: v.parse(offerSchema, {
    id: 'o1',
    job_id: 'j1',
    expires_at: '',
    destination_area: 'Menlyn, Pretoria East',
    pickup: { address: '12 Jan Shoba Street, Hatfield', distance_meters: 1840, estimated_seconds: 312 },
    route: { distance_meters: 9400, duration_seconds: 1130 },
    money: {
      passenger_fare_cents: 11850,
      estimated_driver_earnings_cents: 9480,
      payment_method: 'CASH',
    },
    trip: {
      vehicle_tier_code: 'ECONOMY',
      passenger_count: 2,
      stops: [1],
      conversation_preference: 'QUIET',
      audio_preference: 'MUSIC_REQUEST',
      music_request: 'Soft amapiano',
      luggage_assistance: true,
      assistance_notes: 'I use a walking stick.',
    },
  }),
};
const look = (change: Partial<DriverOfferViewProps>) => (
  <View style={{ flex: 1 }}>
    <DriverOfferView {...base} {...change} />
  </View>
);
export default {
  new: look({}),
  'cash to collect': look({ cash: 8550 }),
  hurry: look({ secondsLeft: 6, shareLeft: 0.2 }),
  accepting: look({ answering: 'accept', disabled: true, acceptDisabled: true }),
  failed: look({ error: 'GPS accuracy is too low. Move to a clearer area and refresh your location.' }),
  expired: look({ secondsLeft: 0, shareLeft: 0 }),
  // Between the bars of a small phone, both answers are still there.
  short: <View style={{ height: 540 }}>{look({})}</View>,
  bare: look({ offer: v.parse(offerSchema, { id: 'o2', job_id: 'j2', expires_at: '' }) }),
} satisfies Looks;
