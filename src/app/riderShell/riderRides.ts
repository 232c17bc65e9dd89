import * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { Answer, ApiClient } from '../../core/apiClient';
import { createShared } from '../../core/bus';
import { errorMessage } from '../../core/errorMessage';
import { eachOnce, type JobPage, jobPageSchema } from '../../core/records/jobPage';
import { activeStatuses, hasDriver, isActive, type Job, type JobStatus } from '../../core/records/trip';
import { homeCalls } from './homeCalls';

/** The rider's trips as the last poll found them. */
export type RiderRidesSnapshot = {
  /** Running and scheduled ones */
  active: JobPage;
  /** The first page of those that are over, which an answer that failed to come leaves as it was */
  recent: JobPage;
  recentLoaded: boolean;
  recentError: string;
};

/** Reads both lists at once. Only the running trips must be there: the past ones may be as old as the last good answer. */
export function ridesReader(api: Pick<ApiClient, 'request'>): () => Promise<RiderRidesSnapshot> {
  let recent: JobPage = { jobs: [], next_offset: null };
  let recentLoaded = false;
  return async () => {
    const [active, past] = await Promise.allSettled([readActiveTrips(api), readPage(api, homeCalls.recent)]);
    if (active.status === 'rejected') throw active.reason;
    if (past.status === 'fulfilled') {
      recent = past.value;
      recentLoaded = true;
    }
    const recentError = past.status === 'rejected' ? errorMessage(past.reason) : '';
    return { active: active.value, recent, recentLoaded, recentError };
  };
}

/** Its driver is on it, or being looked for. A ride that was booked ahead isn't, until its time comes. */
export const isUnderWay = (job: Pick<Job, 'job_status' | 'booking_mode' | 'scheduled_dispatch_started_at'>) =>
  job.job_status !== 'SEARCHING' ||
  job.booking_mode !== 'SCHEDULED' ||
  Boolean(job.scheduled_dispatch_started_at);

/** Whether any trip of the rider is, also a parcel or one that still looks for its driver. */
export const tripUnderWay = createShared(false);

/** The home and the account's setup both ask. Each answer also tells the whole app whether a trip is under way. */
export async function readActiveTrips(api: Pick<ApiClient, 'request'>): Promise<JobPage> {
  const page = await readPage(api, homeCalls.active);
  tripUnderWay.set(page.jobs.some(isUnderWay));
  return page;
}

const readPage = async (api: Pick<ApiClient, 'request'>, path: string) =>
  readAnswer(jobPageSchema, await api.request(path));

/** Changes when a trip has ended, which moves everything on the pages after the first. */
export const pageKey = ({ jobs }: JobPage) => jobs.map(({ id }) => id).join(' ');

export const olderTripsPath = (offset: number) => `${homeCalls.recent}&offset=${offset}`;

/** A further page of past trips, which must be the rider's own and lead on. */
export function readOlderTrips(answer: Answer, owner: string, offset: number): JobPage {
  const page = v.safeParse(jobPageSchema, answer);
  const sound =
    page.success &&
    page.output.jobs.every((job) => job.rider_user_id === owner) &&
    (page.output.next_offset === null || page.output.next_offset > offset);
  if (!sound) throw new Error('Could not confirm this history page. Refresh your trips and try again.');
  return page.output;
}

/** A trip of the lists, or as much as is known of a shared ride. */
type Trip = Pick<Job, 'id' | 'job_status'> & Partial<Job>;

/** The rider is in its car, or waits for it: not so with a parcel that they send, or a ride that they booked ahead. */
export const takesTheRider = (job: Trip) => job.service_code !== 'SEND' && isUnderWay(job);

const progress: readonly JobStatus[] = activeStatuses;
/** Of two cars on their way, the sooner one. Of two rides that run, the later one: a driver forgot to end the first. */
const turn = ({ started_at, scheduled_pickup_at, created_at }: Trip) =>
  started_at ? -Date.parse(started_at) : Date.parse(scheduled_pickup_at || created_at || '') || 0;

/**
 * The ride that its rider is on. Whoever has booked two ahead may still sit in the first car as the second finds its
 * driver: the car in which they sit comes first, then the one at their door, then the one on its way.
 */
export const nearestRide = <Ride extends Trip>(trips: readonly Ride[]): Ride | undefined =>
  trips
    .filter((job) => takesTheRider(job) && hasDriver(job))
    .sort(
      (one, other) =>
        progress.indexOf(other.job_status) - progress.indexOf(one.job_status) || turn(one) - turn(other),
    )[0];

export const pastTrips = (recent: readonly Job[], older: readonly Job[]): Job[] =>
  eachOnce([...recent, ...older]).filter((job) => !isActive(job));
