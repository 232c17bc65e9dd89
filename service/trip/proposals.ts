import { now } from '../core/clock.ts';
import { table } from '../core/store.ts';
import { isActive, type Job } from '../world.ts';

type Point = { lat: number; lng: number; address: string };

/** Another way for a running ride, at a price that both of its people have to agree to. */
export type RouteChange = {
  id: string;
  job_id: string;
  route_change_status: 'PENDING' | 'ACCEPTED' | 'DECLINED';
  change_kind: 'ADD_STOP' | 'CHANGE_DESTINATION';
  /** All stops as they would be; an added one is the last. */
  proposed_stops: Point[];
  new_dropoff_lat: number | null;
  new_dropoff_lng: number | null;
  new_dropoff_address: string | null;
  quoted_total_before_cents: number;
  quoted_total_after_cents: number;
  transport_fare_delta_cents: number;
  distance_meters: number;
  duration_seconds: number;
  expires_at: string;
  requested_by_user_id: string;
  /** When whoever asks agreed to the price and sent the request on. */
  requester_confirmed_at: string | null;
  /** Whom the rider asked, or who asked: if another driver takes over, the request is void. */
  driver_user_id: string | null;
  /** Whether the ride was under way: then the price counts from where the car was. */
  started: boolean;
};

const changes = table<RouteChange[]>('route changes');

export const changesOf = (job: Job): RouteChange[] => changes.get(job.id) ?? [];

export const propose = (change: RouteChange) => changes.of(change.job_id, () => []).push(change);

/** The one that waits for an answer; there is never more than one. */
export const pendingChange = (job: Job): RouteChange | undefined =>
  changesOf(job).findLast((change) => waits(change, job));

/** Who has to answer the change that waits. */
export function awaitedOf(job: Job): string | null {
  const change = pendingChange(job);
  if (!change?.requester_confirmed_at) return null;
  return change.requested_by_user_id === job.rider_user_id ? job.driver_user_id : job.rider_user_id;
}

export const waits = (change: RouteChange, job: Job) =>
  change.route_change_status === 'PENDING' &&
  Date.parse(change.expires_at) > now() &&
  change.driver_user_id === job.driver_user_id &&
  isActive(job);
