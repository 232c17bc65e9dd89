import type { Job } from '../core/records/trip';
import { usesRiderPickupScreen } from '../rider/pickup/pickupRules';
import { usesRiderJourney } from '../trip/journey';
import type { TripScreenProps } from '../trip/tripRecords';

/** The screen that shows a trip to this person, as it stands now. */
export function tripRoute(job: Job, role: TripScreenProps['role']) {
  if (job.service_code === 'SEND') return 'courier';
  if (role === 'rider' && usesRiderPickupScreen(job)) return 'pickup';
  if (role === 'rider' && usesRiderJourney(job)) return 'journey';
  return 'ride';
}
