import type { Job } from '../core/trip';
import { usesRiderPickupScreen } from '../rider/journey/pickupRules';
import type { TripScreenProps } from './tripRecords';

const underWayOrOver = ['IN_PROGRESS', 'COMPLETED', 'PAYMENT_CAPTURED', 'ENDED_EARLY', 'CANCELLED'];

/** The screen that shows a trip to this person, as it stands now. */
export function tripRoute(job: Job, role: TripScreenProps['role']) {
  if (job.service_code === 'SEND') return 'courier';
  if (role === 'rider' && usesRiderPickupScreen(job)) return 'pickup';
  if (role === 'rider' && underWayOrOver.includes(job.job_status)) return 'journey';
  return 'ride';
}
