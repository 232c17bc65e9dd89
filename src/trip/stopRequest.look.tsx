import { View } from 'react-native';
import type { Looks } from '../ui/look/Stage';
import type { RouteChange } from './routeChange';
import { StopRequestCard } from './StopRequestCard';
import { StopReview } from './StopReviewPage';
import { sampleRequest, sampleStop } from './sampleRequest';
import { tracking } from './sampleRide';
import type { StopRequest } from './useStopRequest';

const nothing = () => undefined;
const destination: RouteChange = {
  ...sampleStop,
  change_kind: 'CHANGE_DESTINATION',
  proposed_stops: [],
  new_dropoff_lat: -26.18,
  new_dropoff_lng: 28.02,
  new_dropoff_address: 'Melville Koppies, Judith Road, Johannesburg',
};

const request = (changes: Partial<StopRequest>): StopRequest => ({
  ...sampleRequest,
  adding: false,
  place: null,
  reviewing: false,
  onAdd: nothing,
  onPlace: nothing,
  onKeep: nothing,
  onPreview: nothing,
  onReview: nothing,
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
  'the last one agreed': card({ ended: 'The stop is agreed. The new fare is R219.00.' }),
  'all stops used': card({ used: 3, full: true }),
  'a stop is chosen': card({
    adding: true,
    place: { lat: -26.18, lng: 28.02, address: 'Clicks Pharmacy, Campus Square' },
  }),
  'own, to be sent': card({ change: sampleStop, mine: true }),
  'of the rider, to be answered': card({ change: sampleStop, asked: true, sent: true }),
  'of the driver, to be answered': card({ change: sampleStop, asked: true, sent: true, role: 'rider' }),
  'review, a stop': review(sampleStop),
  'review, a destination': review(destination, 'This request expired. Create a fresh request.'),
} satisfies Looks;
