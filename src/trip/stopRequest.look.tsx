import { View } from 'react-native';
import type { Looks } from '../ui/look/Stage';
import type { RouteChange } from './routeChange';
import { StopRequestCard } from './StopRequestCard';
import { StopReview } from './StopReviewPage';
import { ago, ride, tracking } from './sampleRide';
import type { StopRequest } from './useStopRequest';

const nothing = () => undefined;
const stop: RouteChange = {
  id: 'c1',
  change_kind: 'ADD_STOP',
  proposed_stops: [
    { lat: -26.2, lng: 28, address: 'Zone 7, Meadowlands, Soweto' },
    { lat: -26.18, lng: 28.02, address: 'Clicks Pharmacy, Campus Square, Melville, Johannesburg' },
  ],
  quoted_total_before_cents: 18_450,
  quoted_total_after_cents: 21_900,
  transport_fare_delta_cents: 3450,
  expires_at: ago(-94),
};
const destination: RouteChange = {
  ...stop,
  change_kind: 'CHANGE_DESTINATION',
  proposed_stops: [],
  new_dropoff_lat: -26.18,
  new_dropoff_lng: 28.02,
  new_dropoff_address: 'Melville Koppies, Judith Road, Johannesburg',
};

const request = (changes: Partial<StopRequest>): StopRequest => ({
  job: { ...ride, job_status: 'IN_PROGRESS' },
  role: 'driver',
  used: 1,
  full: false,
  change: undefined,
  mine: false,
  sent: false,
  asked: false,
  busy: false,
  blocked: false,
  error: '',
  adding: false,
  place: null,
  reviewing: false,
  onAdd: nothing,
  onPlace: nothing,
  onKeep: nothing,
  onPreview: nothing,
  onSend: nothing,
  onAnswer: nothing,
  onReview: nothing,
  onRefresh: nothing,
  ...changes,
});
const card = (changes: Partial<StopRequest>) => (
  <View style={{ padding: 16 }}>
    <StopRequestCard request={request(changes)} />
  </View>
);
const review = (change: RouteChange, error = '') => (
  <StopReview
    request={request({ change })}
    change={change}
    tracking={tracking}
    error={error}
    onSafety={nothing}
  />
);

export default {
  'nothing asked': card({}),
  'all stops used': card({ used: 3, full: true }),
  'a stop is chosen': card({
    adding: true,
    place: { lat: -26.18, lng: 28.02, address: 'Clicks Pharmacy, Campus Square' },
  }),
  'own, to be sent': card({ change: stop, mine: true }),
  'of the rider, to be answered': card({ change: stop, asked: true, sent: true }),
  'of the driver, to be answered': card({ change: stop, asked: true, sent: true, role: 'rider' }),
  'review, a stop': review(stop),
  'review, a destination': review(destination, 'This request expired. Create a fresh request.'),
} satisfies Looks;
