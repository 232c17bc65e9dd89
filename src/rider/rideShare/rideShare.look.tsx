import type { Looks } from '../../ui/look/Stage';
import { RideShareView } from './RideShareView';
import type { RideShareStored } from './rideSharePending';
import type { RideShareRequest } from './rideShareRequest';

const press = () => undefined;
const record: RideShareStored = {
  userId: 'u1',
  quoteId: 'q1',
  requestId: 'r1',
  plan: {
    pickup: { lat: -26, lng: 28, address: '12 Rivonia Road, Sandton' },
    destination: { lat: -26, lng: 28, address: 'Rosebank Mall, Rosebank' },
    stops: [],
    choice: 'NO_PREFERENCE',
    passengers: 1,
    tierCode: 'ECONOMY',
    rideShare: true,
  },
};
const request = { id: 'r1', status: 'WAITING', vehicle_tier_code: 'ECONOMY', passenger_count: 1 };
const group = { id: 'g1', search_ends_at: '2026-06-01T14:32:00Z', driver_asked: true };
const journey = {
  id: 'j1',
  journey_status: 'IN_PROGRESS',
  current_onboard_passengers: 2,
  available_seats: 2,
  vehicle_passenger_capacity: 4,
  next_stop: { stop_type: 'DROPOFF', address: 'Rosebank Mall, Rosebank' },
  stops: [
    {
      id: 'a',
      stop_sequence: 1,
      stop_type: 'PICKUP',
      address: 'Sandton',
      stop_status: 'DONE',
      passenger_delta: 2,
    },
    {
      id: 'b',
      stop_sequence: 2,
      stop_type: 'DROPOFF',
      address: null,
      stop_status: 'PENDING',
      passenger_delta: -1,
    },
  ],
  members: [{ rider_user_id: 'u1', member_status: 'ON_BOARD' }],
};
const ended = {
  ...journey,
  journey_status: 'COMPLETED',
  current_onboard_passengers: 0,
  available_seats: 4,
  next_stop: null,
  stops: journey.stops.map((stop) => ({ ...stop, stop_status: 'COMPLETED' })),
  members: [{ rider_user_id: 'u1', member_status: 'DROPPED_OFF' }],
};
const driver = {
  name: 'Nomsa',
  vehicle: { make: 'Toyota', model: 'Corolla', registration_number: 'XB 51 BN GP', colour: 'Grey' },
};
const settlement = {
  members: [
    {
      rider_user_id: 'u1',
      rider_total_cents: 5600,
      original_standard_total_cents: 8000,
      discount_cents: 2400,
    },
  ],
};

const view = (data: Partial<RideShareRequest> | null, more = {}, saved = record) => (
  <RideShareView
    ride={{
      data: data && { request, group: null, journey: null, settlement: null, ...data },
      error: '',
      busy: false,
      sending: false,
      recovering: false,
      refreshing: false,
      over: false,
      reserved: false,
      refresh: press,
      recover: press,
      findDriver: press,
      retry: press,
      done: press,
      convert: press,
      ...more,
    }}
    record={saved}
    owner="u1"
    onBack={press}
    onHelp={press}
  />
);

export default {
  sending: view(null, { sending: true }, { ...record, requestId: undefined }),
  recovering: view(null, { recovering: true }, { ...record, requestId: undefined }),
  waiting: view({}),
  'finding a driver': view({ request: { ...request, status: 'MATCHED' }, group }),
  'no driver free': view({
    request: { ...request, status: 'MATCHED' },
    group: { ...group, driver_asked: false },
  }),
  'on the way': view({ request: { ...request, status: 'MATCHED' }, journey, driver }),
  'fare open': view({ request: { ...request, status: 'MATCHED' }, journey: ended }),
  done: view({ request: { ...request, status: 'MATCHED' }, journey: ended, settlement }),
  'left out by support': view(
    {
      request: { ...request, status: 'CANCELLED', taken_out_at: '2026-06-01T14:32:00Z' },
      group: { ...group, reserved_driver_user_id: 'd1' },
    },
    { over: true },
  ),
  'ended by support': view(
    { request: { ...request, status: 'CANCELLED' }, group: { id: 'g1', reserved_driver_user_id: 'd1' } },
    { over: true },
  ),
  'nobody found': view({ request: { ...request, status: 'EXPIRED' } }, { over: true }),
} satisfies Looks;
