/*
 * Keeps the money of family wallet rides in step with how the rides end. A ride's full quote moves
 * from the owner's wallet into an account held for that job, and settle later divides it between
 * driver, platform and wallet, or leaves it there while the status is undecided. putWalletRide
 * forces a ride into a chosen status, whereas settleAsEnded, hooked to trip steps and fare
 * reviews, derives the status from the job. Both end in settle, which undoes an earlier division
 * first, so a ride can change status repeatedly. walletPayment reads the resulting record.
 */
import { now, timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { balanceOf, cardAccount, move, walletOf } from '../money/ledger.ts';
import { afterReview } from '../reviews.ts';
import { driverShare } from '../trip/fares.ts';
import { sendDriver } from '../trip/localPeople.ts';
import { afterStep, place } from '../trip/machine.ts';
import { makeTrip } from '../trip/made.ts';
import { ownRide } from '../trip/rides.ts';
import { type Job, type JobStatus, jobs, type User } from '../world.ts';
import { keepWalletRide } from './bookings.ts';
import { families, isOf } from './families.ts';

// Rides that a family's wallet pays for. Nobody can book one yet; those that there are come from the page /local/.

const fee = 2500;
/**
 * A status without final has no known cost yet, and one without settled keeps the whole reserve in
 * its held account.
 */
type Stand = {
  job: JobStatus;
  /** What the ride costs then, as far as anybody knows. */
  final?: (reserved: number) => number;
  settled?: 'paid' | 'returned';
};
/**
 * With a reserve of 10000, ABOVE_LIMIT costs 11500 and stays unsettled, SETTLED costs 9500 and
 * gives 500 back, and EARLY_SETTLED costs 5000. satisfies checks the entries yet keeps their
 * literal keys, from which WalletStatus is derived.
 */
const stands = {
  RESERVED: { job: 'IN_PROGRESS' },
  ABOVE_LIMIT: { job: 'COMPLETED', final: (reserved) => reserved + 1500 },
  CANCELLATION_REVIEW: { job: 'CANCELLED', final: () => fee },
  EARLY_REVIEW: { job: 'ENDED_EARLY' },
  REVIEW_REQUIRED: { job: 'COMPLETED', final: (reserved) => reserved },
  SETTLED: { job: 'COMPLETED', final: (reserved) => reserved - 500, settled: 'paid' },
  CANCELLATION_SETTLED: { job: 'CANCELLED', final: () => fee, settled: 'paid' },
  EARLY_SETTLED: { job: 'ENDED_EARLY', final: (reserved) => Math.floor(reserved / 2), settled: 'paid' },
  RELEASED: { job: 'CANCELLED', final: () => 0, settled: 'returned' },
  EARLY_WAIVED: { job: 'ENDED_EARLY', final: () => 0, settled: 'returned' },
  SEARCH_RETRY: { job: 'NO_DRIVER_FOUND' },
  NO_DRIVER_RETURN_PENDING: { job: 'NO_DRIVER_FOUND', final: () => 0 },
  NO_DRIVER_REVIEW: { job: 'NO_DRIVER_FOUND', final: () => 0 },
  NO_DRIVER_RETURNED: { job: 'NO_DRIVER_FOUND', final: () => 0, settled: 'returned' },
} satisfies Record<string, Stand>;
export type WalletStatus = keyof typeof stands;
export const walletStatuses = Object.keys(stands) as WalletStatus[];

type Payment = { to: string; cents: number };
export type WalletRide = {
  job: string;
  family: string;
  /** The family may be gone by now, but not who paid. */
  label: string;
  payer: string;
  driver: string;
  reserved: number;
  status: WalletStatus;
  final: number | null;
  /** Where the reserved money went. */
  paid: { driver: Payment; platform: Payment; back: Payment } | null;
  confirmed_at: string | null;
};
const rides = table<WalletRide>('family wallet rides');
export const walletRideOf = (job: Pick<Job, 'id'>) => rides.get(job.id);

/** What is still set aside for this family's rides. */
export function reservedIn(family: string) {
  // paid is null until the reserve has been divided, so a ride above the limit or under review
  // still counts as set aside.
  const open = [...rides.values()].filter((ride) => ride.family === family && !ride.paid);
  return {
    reserved_cents: open.reduce((sum, { reserved }) => sum + reserved, 0),
    reserved_count: open.length,
  };
}

/**
 * The account name contains the job id, so each ride's reserve is kept apart from the others, even
 * those from the same wallet.
 */
const held = ({ job }: WalletRide) => `reserved ${job}`;

/**
 * A ride of this member of a family, paid from its wallet, stands in this status; asked again, the same ride moves on.
 * One that is reserved runs already, unless its driver is still `coming`.
 */
export function putWalletRide(rider: User, status: WalletStatus, { coming = false } = {}): Job {
  const { job: then, final = () => null }: { job: JobStatus; final?: (reserved: number) => number | null } =
    stands[status];
  const to = coming && status === 'RESERVED' ? 'DRIVER_EN_ROUTE' : then;
  // With several wallet rides of the same rider in the table, the last one is moved on.
  const known = [...rides.values()].findLast(({ job }) => jobs.get(job)?.rider_user_id === rider.id);
  // A new ride starts out running, or with its driver on the way, even if it is to end at once;
  // place then takes it to its end.
  const ride = known ?? reserve(rider, to === 'DRIVER_EN_ROUTE' ? to : 'IN_PROGRESS');
  const job = jobOf(ride);
  // The job is placed before settle runs, because splitOf reads job_status to decide whether the
  // booking fee counts.
  place(job, to, {
    ...endingOf(job, to, status, final(ride.reserved)),
    driver_user_id: to === 'NO_DRIVER_FOUND' ? null : ride.driver,
  });
  settle(ride, status, final(ride.reserved));
  return job;
}

function jobOf({ job }: WalletRide): Job {
  const found = jobs.get(job);
  if (!found) throw new Refusal(404, 'JOB_NOT_FOUND');
  return found;
}

const pickup = { lat: -25.7463, lng: 28.1881, address: 'Church Square · Pretoria Central' };
const destination = { lat: -25.7545, lng: 28.2314, address: 'University of Pretoria · Hatfield' };

function reserve(rider: User, job_status: JobStatus): WalletRide {
  const family =
    families.values().find(({ members }) => members.some(({ user }) => user === rider.id)) ??
    families.values().find(isOf(rider));
  if (!family) throw new Refusal(404, 'FAMILY_NOT_FOUND');
  const driver = sendDriver(pickup, 'ECONOMY');
  const people = { rider_user_id: rider.id, driver_user_id: driver.id };
  const job = makeTrip({ ...people, job_status, pickup, destination, speed: 1 });
  job.payment_method = 'FAMILY_WALLET';
  keepWalletRide(rider, family, job);
  const reserved = job.quoted_total_cents;
  const ride: WalletRide = {
    ...{
      job: job.id,
      family: family.id,
      label: family.label,
      payer: family.owner,
      driver: driver.id,
      reserved,
    },
    ...{ status: 'RESERVED', final: null, paid: null, confirmed_at: null },
  };
  rides.set(job.id, ride);
  const wallet = walletOf({ id: family.owner });
  const short = reserved - balanceOf(wallet);
  // The wallet is topped up by just what it lacks, so the reserve can be moved in full: a quote of
  // 8000 and a balance of 3000 need 5000 first, a balance of 9000 needs nothing.
  if (short > 0)
    move(cardAccount(`of ${family.owner}`), wallet, short, { entry_type: 'TOP_UP', description: 'Top-up' });
  move(wallet, held(ride), reserved, { entry_type: 'RESERVED', description: `Reserved for ${family.label}` });
  return ride;
}

/** What the ride itself says of its end. */
function endingOf(job: Job, to: JobStatus, status: WalletStatus, final: number | null): Partial<Job> {
  const at = timestamp();
  // Earlier end times and dispositions are cleared, so a ride moved from CANCELLED to COMPLETED
  // doesn't keep both endings.
  const ended = { completed_at: null, cancelled_at: null, ended_early_at: null, ending_disposition: null };
  // A cost of 9500 with a booking fee of 500 leaves a transport fare of 9000. Null stays null and
  // 0 stays 0, so a ride that costs nothing doesn't get a negative fare.
  const fare = {
    final_total_cents: final,
    final_transport_fare_cents: final && final - job.booking_fee_cents,
    cancellation_fee_cents: null,
  };
  if (to === 'COMPLETED') return { ...ended, ...fare, completed_at: at };
  // The cost of a cancelled ride is noted as its cancellation fee and not as a total, and
  // settleAsEnded looks for it there.
  if (to === 'CANCELLED')
    return { ...ended, ...fare, final_total_cents: null, cancelled_at: at, cancellation_fee_cents: final };
  if (to !== 'ENDED_EARLY') return { ...ended, ...fare };
  const dispositions = { EARLY_REVIEW: 'REVIEW_PENDING', EARLY_WAIVED: 'WAIVED' } as const;
  const ending_disposition =
    status === 'EARLY_REVIEW' || status === 'EARLY_WAIVED' ? dispositions[status] : 'CALCULATED';
  return { ...ended, ...fare, ended_early_at: at, ending_disposition };
}

/** Who gets how much of the reserved money when the ride costs this. */
export function splitOf(ride: WalletRide, final: number) {
  const { job_status, booking_fee_cents } = jobOf(ride);
  const wasDriven = job_status === 'COMPLETED' || job_status === 'ENDED_EARLY';
  // The booking fee counts for a ride that took place, capped at the cost: a cost of 300 with a
  // fee of 500 passes on 300.
  const credit = driverShare(final, wasDriven ? Math.min(booking_fee_cents, final) : 0, ride.driver);
  // The three shares add up to the reserve: of 10000, with a cost of 9500 and a driver's credit of
  // 8000, the platform gets 1500 and the wallet 500. A cost above the reserve makes the share
  // going back negative; ABOVE_LIMIT has no settled, so settle moves none of it.
  return {
    driver: { to: `credit of ${ride.driver}`, cents: credit },
    platform: { to: 'platform', cents: final - credit },
    back: { to: walletOf({ id: ride.payer }), cents: ride.reserved - final },
  };
}

/** The reserved money goes where the status says, and first comes back from where another one had sent it. */
function settle(ride: WalletRide, status: WalletStatus, final: number | null) {
  const { settled }: Stand = stands[status];
  const text = `Ride for ${ride.label}`;
  // What was paid out returns to the held account before anything is paid anew; without this,
  // settling a ride twice would take the reserve out of that account twice.
  for (const { to, cents } of Object.values(ride.paid ?? {}))
    if (cents > 0) move(to, held(ride), cents, { entry_type: 'CORRECTED', description: text });
  const paid = splitOf(ride, final ?? 0);
  if (settled)
    for (const { to, cents } of Object.values(paid))
      if (cents > 0) move(held(ride), to, cents, { entry_type: 'SETTLED', description: text });
  // For an unsettled status paid becomes null, which makes reservedIn count the ride again and
  // leaves nothing to take back next time.
  Object.assign(ride, {
    ...{ status, final },
    paid: settled ? paid : null,
    confirmed_at: settled ? timestamp() : null,
  });
}

/** A ride that ends by itself is settled as it ended. */
function settleAsEnded(job: Job) {
  const ride = rides.get(job.id);
  if (!ride) return;
  const cost = job.job_status === 'CANCELLED' ? job.cancellation_fee_cents : job.final_total_cents;
  const status = naturalStatus(job, cost ?? 0, ride.reserved);
  if (status) settle(ride, status, status === 'EARLY_REVIEW' ? null : (cost ?? 0));
}
afterStep(settleAsEnded);
// A fare that somebody at the company has to look at is settled once they have decided.
afterReview(({ id }, subject) => {
  // Reviews of other subjects match no ride. If the job is still REVIEW_PENDING, naturalStatus
  // answers EARLY_REVIEW again and the money stays held.
  const open = [...rides.values()].filter(({ status }) => subject === 'fare' && status === 'EARLY_REVIEW');
  for (const job of open.map(jobOf)) if (job.rider_user_id === id) settleAsEnded(job);
});

/**
 * The order of the checks matters: a pending review outranks the cost, and a cost above the
 * reserve outranks the way the ride ended, so a COMPLETED ride of 11500 on a reserve of 10000 is
 * ABOVE_LIMIT and not SETTLED. Null means that the ride hasn't ended, and settleAsEnded then
 * leaves its record alone.
 */
function naturalStatus(job: Job, cost: number, reserved: number): WalletStatus | null {
  if (job.job_status === 'NO_DRIVER_FOUND') return 'NO_DRIVER_RETURNED';
  if (job.ending_disposition === 'REVIEW_PENDING') return 'EARLY_REVIEW';
  if (cost > reserved) return 'ABOVE_LIMIT';
  if (job.job_status === 'COMPLETED') return 'SETTLED';
  if (job.job_status === 'CANCELLED') return cost > 0 ? 'CANCELLATION_SETTLED' : 'RELEASED';
  if (job.job_status === 'ENDED_EARLY') return cost > 0 ? 'EARLY_SETTLED' : 'EARLY_WAIVED';
  return null;
}

/** The record of a ride's payment for whoever rode, paid or drove. */
export function walletPayment(user: User, id: string) {
  const ride = rides.get(id);
  const pays = ride?.payer === user.id;
  // The payer needn't have ridden or driven, so the job is fetched for them directly; everybody
  // else goes through ownRide.
  const job = ride && pays ? jobOf(ride) : ownRide({ user, params: { id } });
  const envelope = {
    contract: 'VURO_FAMILY_WALLET_SETTLEMENT_1',
    user_id: user.id,
    job_id: job.id,
    applies: ride !== undefined,
  };
  if (!ride) return envelope;
  const { status, final, paid } = ride;
  const { settled }: Stand = stands[status];
  // An owner who rides on their own wallet counts as TRAVELLER, because that is checked first.
  const role = job.rider_user_id === user.id ? 'TRAVELLER' : pays ? 'PAYER' : 'DRIVER';
  return {
    ...envelope,
    role,
    family_id: ride.family,
    family_label: role === 'DRIVER' ? 'Family wallet' : ride.label,
    job_status: job.job_status,
    currency: 'ZAR',
    status,
    reserved_cents: ride.reserved,
    final_cents: final,
    charged_cents: paid ? (final ?? 0) : null,
    returned_cents: paid?.back.cents ?? null,
    driver_credit_cents: paid?.driver.cents ?? null,
    platform_cents: paid?.platform.cents ?? null,
    confirmed_at: ride.confirmed_at,
    payment_confirmed: settled === 'paid',
    wallet_settled: settled !== undefined,
    bank_payout_confirmed: false,
    read_only: true,
    creation_enabled: false,
    live_collection_integrated: false,
    no_driver_final: job.job_status === 'NO_DRIVER_FOUND' && status !== 'SEARCH_RETRY',
    retry_until: status === 'SEARCH_RETRY' ? timestamp(now() + 1_800_000) : null,
    server_time: timestamp(),
  };
}
