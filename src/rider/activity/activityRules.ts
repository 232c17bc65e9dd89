import { courierStatusLabel, isActive, isCompleted, type Job, jobStatusLabel } from '../../core/records/trip';
import { journeyFare } from '../../trip/journey';
import { rideTierLabel } from '../../trip/rideCatalogue';

/** A trip with who it was ordered for, which only the order categories know. */
export type ActivityJob = Job & { order_category?: 'BUSINESS' | 'FAMILY' | null };
export type ActivityTab = 'upcoming' | 'past';

export type ActivityFilters = {
  order: 'ALL' | 'BUSINESS' | 'FAMILY';
  service: 'ALL' | 'RIDE' | 'SEND';
  status: 'ALL' | 'ACTIVE' | 'SCHEDULED' | 'COMPLETED' | 'CANCELLED' | 'FARE_REVIEW';
};
export const emptyActivityFilters: ActivityFilters = { order: 'ALL', service: 'ALL', status: 'ALL' };

export const filterLabels: Readonly<Record<string, string>> = {
  BUSINESS: 'Business',
  FAMILY: 'Family',
  RIDE: 'Trips',
  SEND: 'Send',
  ACTIVE: 'Active',
  SCHEDULED: 'Scheduled',
  COMPLETED: 'Completed',
  CANCELLED: 'Cancelled',
  FARE_REVIEW: 'Fare review',
};

const isCourier = (job: Job) => job.service_code === 'SEND';
const inReview = (job: Job) => job.ending_disposition === 'REVIEW_PENDING';

/** A ride booked ahead that has not begun. */
export const activityScheduled = (job: Job) =>
  isActive(job) && job.booking_mode === 'SCHEDULED' && job.job_status !== 'IN_PROGRESS' && !job.started_at;

export const activityWhen = (job: Job): string =>
  job.scheduled_pickup_at || job.started_at || job.created_at || '';

const instant = (time: unknown) => (typeof time === 'string' && Date.parse(time)) || 0;

/** What runs first, then what is to come, the next first, then the past from today backwards. */
const groupOf = (job: Job) => (activityScheduled(job) ? 1 : isActive(job) ? 0 : 2);

/** The rider's own trips, each once and as it stands now. Lists that were read one after the other may disagree. */
export function ownedActivityJobs(jobs: readonly Job[], owner: string): Job[] {
  const kept = new Map<string, Job>();
  for (const job of jobs) {
    if (!job?.id || job.rider_user_id !== owner || typeof job.job_status !== 'string') continue;
    const known = kept.get(job.id);
    const newer = known && instant(job.updated_at) - instant(known.updated_at);
    if (!known || Number(newer) > 0 || (newer === 0 && isActive(known) && !isActive(job)))
      kept.set(job.id, job);
  }
  return [...kept.values()]
    .map((job) => ({ job, group: groupOf(job), at: instant(activityWhen(job)) }))
    .sort(
      (a, b) =>
        a.group - b.group || (a.group === 1 ? a.at - b.at : b.at - a.at) || a.job.id.localeCompare(b.job.id),
    )
    .map(({ job }) => job);
}

const hasStatus: Record<ActivityFilters['status'], (job: Job) => boolean> = {
  ALL: () => true,
  ACTIVE: (job) => isActive(job) && !activityScheduled(job),
  SCHEDULED: activityScheduled,
  COMPLETED: (job) => isCompleted(job) && !inReview(job),
  CANCELLED: (job) => job.job_status === 'CANCELLED' && !inReview(job),
  FARE_REVIEW: inReview,
};

export function matchesActivity(
  job: ActivityJob,
  query: string,
  tab: ActivityTab,
  { order, service, status }: ActivityFilters,
): boolean {
  if (isActive(job) !== (tab === 'upcoming')) return false;
  if (order !== 'ALL' && job.order_category !== order) return false;
  if (service !== 'ALL' && isCourier(job) !== (service === 'SEND')) return false;
  if (!hasStatus[status](job)) return false;
  const words = query.toLowerCase().split(/\s+/).filter(Boolean);
  if (words.length === 0) return true;
  const text = `${job.pickup_address ?? ''} ${job.dropoff_address ?? ''} ${job.id}`.toLowerCase();
  return words.every((word) => text.includes(word));
}

/** The tab on which the wanted status can stand at all. */
export const activityFilterScope = ({ status }: ActivityFilters, tab: ActivityTab): ActivityTab =>
  status === 'ALL' ? tab : status === 'ACTIVE' || status === 'SCHEDULED' ? 'upcoming' : 'past';

export const activityFilterChips = (filters: ActivityFilters) =>
  (['order', 'service', 'status'] as const)
    .filter((key) => filters[key] !== 'ALL')
    .map((key) => ({ key, label: filterLabels[filters[key]] ?? '' }));

export function activityStatus(job: Job): string {
  if (inReview(job)) return 'Fare review';
  // A parcel may be over and back where it came from.
  if (isCompleted(job)) return job.courier_status ? courierStatusLabel(job) : 'Completed';
  if (job.job_status === 'CANCELLED') return 'Cancelled';
  return activityScheduled(job) ? 'Scheduled' : jobStatusLabel(job);
}

export type FareSummary = {
  label: string;
  /** Undefined where no amount is certain; 0 where nothing is charged. */
  cents?: number;
};
export function activityFare(job: Job): FareSummary {
  if (isCourier(job)) return { label: 'Delivery totals' };
  if (inReview(job)) return { label: 'Fare under review' };
  if (job.currency && job.currency !== 'ZAR') return { label: 'Fare unavailable' };
  if (job.ending_disposition === 'WAIVED') return { label: 'Fare waived', cents: 0 };
  if (job.job_status === 'NO_DRIVER_FOUND') return { label: 'No ride completed' };
  if (isActive(job)) {
    const quoted = job.quoted_total_cents;
    const sure = Number.isSafeInteger(quoted) && Number(quoted) >= 0;
    return { label: 'Booked estimate', cents: sure ? Number(quoted) : undefined };
  }
  const label = job.job_status === 'CANCELLED' ? 'Cancellation fee' : 'Final fare';
  const cents = journeyFare(job) ?? undefined;
  return { label: cents === undefined ? `${label} unavailable` : label, cents };
}

export const activityService = (job: Job) =>
  isCourier(job) ? 'Send · Courier' : rideTierLabel(job.vehicle_tier_code);
