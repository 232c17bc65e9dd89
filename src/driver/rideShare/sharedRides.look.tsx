import type { SharedJourney } from '../../trip/sharedJourney';
import type { Looks } from '../../ui/look/Stage';
import { HomeHeader } from '../../ui/page/headers';
import { SharedJourneyView } from './SharedJourneyView';
import { ShareOfferView } from './ShareOfferView';
import type { ShareOffer } from './shareOffer';

const press = () => undefined;
const offer: ShareOffer = {
  id: 'o1',
  expires_at: '',
  pickup_address: '12 Jan Shoba Street, Hatfield',
  pickup_distance_meters: 1840,
  estimated_pickup_seconds: 312,
  required_passenger_capacity: 3,
  requested_tiers: ['ECONOMY', 'COMFORT'],
};
const offerView = { offer, error: '', answering: undefined, disabled: false };
const answers = { onClose: press, onAccept: press, onDecline: press };

const stops = [
  ['PICKUP', '12 Jan Shoba Street, Hatfield', 'COMPLETED', 2],
  ['PICKUP', 'Burnett Street, Hatfield', 'ARRIVED', 1],
  ['DROPOFF', 'Church Square, Pretoria Central', 'PENDING', -2],
  ['DROPOFF', null, 'PENDING', -1],
] as const;
const journey: SharedJourney = {
  id: 'j1',
  journey_status: 'IN_PROGRESS',
  current_onboard_passengers: 2,
  available_seats: 2,
  vehicle_passenger_capacity: 4,
  peak_projected_onboard_passengers: 3,
  route_revision: 1,
  total_member_count: 2,
  stops: stops.map(([stop_type, address, stop_status, passenger_delta], index) => ({
    id: String(index),
    stop_sequence: index + 1,
    stop_type,
    address,
    stop_status,
    passenger_delta,
  })),
  members: [
    {
      id: 'a',
      requested_tier: 'ECONOMY',
      passenger_count: 2,
      member_status: 'ON_BOARD',
      rider_total_cents: 4900,
    },
    {
      id: 'b',
      requested_tier: 'COMFORT',
      passenger_count: 1,
      member_status: 'WAITING_FOR_PICKUP',
      rider_total_cents: 6300,
    },
  ],
};
journey.next_stop = journey.stops[1];
const ended = {
  ...journey,
  journey_status: 'COMPLETED',
  current_onboard_passengers: 0,
  available_seats: 4,
  next_stop: null,
  stops: journey.stops.map((stop) => ({ ...stop, stop_status: 'COMPLETED' })),
  members: journey.members.map((member) => ({ ...member, member_status: 'DROPPED_OFF' })),
};
const ride = {
  journey,
  over: false,
  old: false,
  broken: false,
  settlement: undefined,
  error: '',
  busy: false,
  follows: true,
  refreshing: false,
  mayLeave: false,
  step: press,
  navigate: press,
  lock: press,
  refresh: press,
};
const view = (change: Partial<Parameters<typeof SharedJourneyView>[0]['ride']>) => (
  <SharedJourneyView
    ride={{ ...ride, ...change }}
    header={<HomeHeader role="driver" onProfile={press} />}
    onHelp={press}
    onDone={press}
  />
);

export default {
  offer: <ShareOfferView {...offerView} {...answers} />,
  'offer with cash to collect': <ShareOfferView {...offerView} {...answers} cash={8550} />,
  'offer refused': (
    <ShareOfferView
      {...offerView}
      {...answers}
      disabled
      error="This shared Driver is no longer available. Refresh your Ride Share request before going on."
    />
  ),
  'on the way': view({
    journey: {
      ...journey,
      current_onboard_passengers: 3,
      available_seats: 1,
      next_stop: journey.stops[2],
      stops: journey.stops.map((stop, index) => (index < 2 ? { ...stop, stop_status: 'COMPLETED' } : stop)),
      members: journey.members.map((member) => ({ ...member, member_status: 'ON_BOARD' })),
    },
  }),
  'at the pickup': view({}),
  'fares open': view({ journey: ended, over: true, follows: false }),
  'ended on the way': view({ over: true, old: true, broken: true, mayLeave: true, settlement: null }),
  'fares locked': view({
    journey: ended,
    over: true,
    follows: false,
    mayLeave: true,
    settlement: { locked_rider_total_cents: 11200, member_count: 2 },
  }),
} satisfies Looks;
