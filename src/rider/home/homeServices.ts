import { isCompleted, type Job } from '../../core/records/trip';
import type { RideTier, RideTierCode } from '../../trip/rideCatalogue';
import type { SchedulePolicy } from '../../trip/schedule';

export type ServiceId =
  'luxury' | 'women' | 'send' | 'schedule' | 'comfort' | 'together' | 'share' | 'assisted';

export type ServiceCard = {
  id: ServiceId;
  label: string;
  description: string;
  /** The service is open while one of these categories can be booked; the others have rules of their own. */
  tiers: readonly RideTierCode[];
  /** Why the service can't be opened. */
  unavailable: string;
};

const unconfirmed = 'Availability could not be confirmed. Refresh Home and try again.';

/** What the rider's home offers, in its order. */
export const serviceCards: readonly ServiceCard[] = [
  {
    id: 'luxury',
    label: 'Ride luxury',
    description: 'Explore eligible Luxury vehicles.',
    tiers: ['PREMIUM', 'XL_LUXURY', 'XXL_LUXURY'],
    unavailable: unconfirmed,
  },
  {
    id: 'women',
    label: 'Women only',
    description: 'Choose Women+ or Women++ matching.',
    tiers: ['ECONOMY', 'COMFORT'],
    unavailable:
      'Women+ and Women++ require Economy or Comfort availability plus your existing Women ride eligibility.',
  },
  {
    id: 'send',
    label: 'Try Send',
    description: 'Explore parcel delivery availability.',
    tiers: [],
    unavailable:
      'Public parcel delivery is not available. Existing approved Courier testing keeps its current access rules.',
  },
  {
    id: 'schedule',
    label: 'Schedule ride',
    description: 'Choose a future pickup time.',
    tiers: [],
    unavailable: unconfirmed,
  },
  {
    id: 'comfort',
    label: 'Choose comfort',
    description: 'Explore eligible Comfort vehicles.',
    tiers: ['COMFORT'],
    unavailable: unconfirmed,
  },
  {
    id: 'together',
    label: 'Ride together',
    description: 'Explore XL, XXL, XL Luxury and XXL Luxury.',
    tiers: ['XL', 'XXL', 'XL_LUXURY', 'XXL_LUXURY'],
    unavailable: 'No XL, XXL, XL Luxury or XXL Luxury category is configured for booking right now.',
  },
  {
    id: 'share',
    label: 'Ride share',
    description: 'Explore shared ride options and availability.',
    tiers: ['ECONOMY', 'COMFORT', 'PREMIUM', 'XL', 'XXL'],
    unavailable: 'Ride Share is unavailable for the currently configured passenger categories.',
  },
  {
    id: 'assisted',
    label: 'Assisted',
    description: 'Request a CARE-capable Driver for extra mobility support.',
    tiers: ['ECONOMY', 'COMFORT', 'PREMIUM', 'XL', 'XXL', 'XL_LUXURY', 'XXL_LUXURY'],
    unavailable:
      'Assisted needs a bookable passenger category and matches only a CARE-capable Driver/vehicle. Wheelchair accessibility is not promised.',
  },
];

export function serviceAvailable(
  id: string,
  tiers: readonly RideTier[],
  policy: SchedulePolicy | null | undefined,
  courier = false,
): boolean {
  if (id === 'send') return courier;
  if (id === 'schedule') return policy?.enabled === true;
  const card = serviceCards.find((service) => service.id === id);
  return tiers.some((tier) => tier.bookable && card?.tiers.includes(tier.code));
}

/** The latest rides that the home offers to take again, one to each place. */
export function completedHomeTrips<J extends Job>(jobs: readonly J[]): J[] {
  const time = (job: J) => Date.parse(job.completed_at || job.created_at || '') || 0;
  const places = new Set<string>();
  return jobs
    .filter((job) => job.service_code === 'RIDE' && isCompleted(job))
    .sort((a, b) => time(b) - time(a))
    .filter(({ id, dropoff_address }) => {
      const place = dropoff_address || id;
      return !places.has(place) && places.add(place);
    })
    .slice(0, 3);
}
