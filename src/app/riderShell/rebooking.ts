import type { ApiClient } from '../../core/apiClient';
import { activityRebookTrip } from '../../rider/activity/activityRebookTrip';
import type { EarlierTrip } from '../../rider/booking/plan';
import { familyOfRide } from '../../rider/family/familyOutcome';
import { type JobDetail, readJobDetail } from '../../trip/tripRecords';
import type { BookerBalance, BookingAvailability } from './bookingGates';
import type { RiderRidesSnapshot } from './riderRides';
import { hasSaved, type ShellState } from './shellState';

type World = {
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>;
  owner: string;
  refresh: {
    rides: () => Promise<RiderRidesSnapshot | undefined>;
    availability: () => Promise<BookingAvailability | undefined>;
    balance: () => Promise<BookerBalance | undefined>;
  };
};

const read = async (api: World['api'], id: string) =>
  readJobDetail(await api.request(`/v1/jobs/${encodeURIComponent(id)}`));

/** With the family whose ride it was, or none if that can't be read: the rider sees which before they ask again. */
async function readWithFamily(
  { api, owner }: Pick<World, 'api' | 'owner'>,
  id: string,
): Promise<EarlierTrip> {
  const trip = await read(api, id);
  return { ...trip, familyId: await familyOfRide(api, owner, trip.job).catch(() => null) };
}

/** A ride that found no driver, as it stands now, to be asked for once more. */
export async function tripToRetry(
  { api, owner, refresh }: World,
  shell: ShellState,
  paidUp: boolean,
  id: string,
): Promise<EarlierTrip> {
  if (!paidUp) throw new Error('Check your unpaid Courier balance before booking again.');
  if (!shell.restored || hasSaved(shell)) throw new Error('Recover the saved booking before rebooking.');
  const [rides, trip, availability] = await Promise.all([
    refresh.rides(),
    readWithFamily({ api, owner }, id),
    refresh.availability(),
  ]);
  if (!rides || !availability) throw new Error('Refresh your rides before rebooking.');
  if (!availability.can_plan) {
    throw new Error(
      'Open your active ride before making another booking. Future scheduled rides that are still waiting for dispatch do not block a new booking.',
    );
  }
  const { job_status, dispatch_pause_reason } = trip.job;
  const over =
    job_status === 'NO_DRIVER_FOUND' ||
    (job_status === 'CANCELLED' && dispatch_pause_reason === 'RIDER_SAFETY_MISMATCH');
  if (!over) throw new Error('This ride changed. Refresh it before rebooking.');
  return trip;
}

/** A past trip, as the start of a new booking. */
export async function tripToRepeat(
  { api, owner, refresh }: World,
  shell: ShellState,
  id: string,
): Promise<JobDetail> {
  if (!shell.restored || hasSaved(shell)) {
    throw new Error('Recover your saved booking before starting another.');
  }
  const [rides, trip, balance, availability] = await Promise.all([
    refresh.rides(),
    read(api, id),
    refresh.balance(),
    refresh.availability(),
  ]);
  if (!rides || !availability?.can_plan) {
    throw new Error(
      'Check your active trips before starting another booking. Future scheduled rides that are still waiting for dispatch do not block a new booking.',
    );
  }
  if (!balance || balance.booking_blocked) throw new Error('Check your unpaid balance before booking.');
  if (trip.job.id !== id) throw new Error('This trip could not be confirmed.');
  return activityRebookTrip(trip, owner);
}
