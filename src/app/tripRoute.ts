import { usesRiderPickupScreen } from '../rider/pickup/pickupRules';
import { usesRiderJourney } from '../trip/journey';
import type { JobDetail, TripScreenProps } from '../trip/tripRecords';

/** The screen that shows a trip to this person, as it stands now. */
export function tripRoute(
  { job, released }: Pick<JobDetail, 'job' | 'released'>,
  role: TripScreenProps['role'],
) {
  // A driver who has given a parcel up, or lost it to another one, reads the same as of a ride.
  if (released) return 'ride';
  if (job.service_code === 'SEND') return 'courier';
  if (role === 'rider' && usesRiderPickupScreen(job)) return 'pickup';
  if (role === 'rider' && usesRiderJourney(job)) return 'journey';
  return 'ride';
}
