import { Refusal } from '../core/refusal.ts';
import { settleFare } from '../money/cardRide.ts';
import { takeFromWallet } from '../money/walletDues.ts';
import { reviewed } from '../reviews.ts';
import { type Job, jobs } from '../world.ts';
import { endings } from './ending.ts';
import { note } from './machine.ts';

/** Rides that ended early, and of which nobody knows yet what they cost: the latest of each rider. */
export const openFares = (): Job[] => {
  const open = jobs.values().filter(({ ending_disposition }) => ending_disposition === 'REVIEW_PENDING');
  return [...new Map(open.map((job) => [job.rider_user_id, job])).values()];
};

const nothing = {
  final_transport_fare_cents: 0,
  booking_fee_cents: 0,
  priority_surcharge_cents: 0,
  waiting_fee_cents: 0,
  stop_wait_fee_cents: 0,
  actual_tolls_cents: 0,
  final_total_cents: 0,
  final_driver_earnings_cents: 0,
};

/** The rider pays for the way that was driven, or nothing; nothing, too, where that way isn't known. */
reviewed('RIDER', 'fare', (rider, approved) => {
  const job = openFares().find(({ rider_user_id }) => rider_user_id === rider.id);
  if (!job) throw new Refusal(409, 'NOTHING_TO_REVIEW');
  const fare = approved && endings.get(job.id)?.fare;
  note(
    job,
    fare ? { ...fare, ending_disposition: 'CALCULATED' } : { ...nothing, ending_disposition: 'WAIVED' },
  );
  settleFare(job);
  // The driver has left, so that no cash passes between them any more.
  if (job.payment_method === 'CASH')
    takeFromWallet(job, job.final_total_cents ?? 0, {
      entry_type: 'REVIEWED_FARE',
      description: 'Fare after review',
    });
});
