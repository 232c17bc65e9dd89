import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { endParcelPrices } from '../courier/quotes.ts';
import { openCharge } from '../money/cardRide.ts';
import { endCard } from '../money/cards.ts';
import { answerNext } from '../money/charges.ts';
import { endMonth } from '../money/membership.ts';
import { isActive, jobs, type User } from '../world.ts';
import { activeRide } from './booking.ts';
import { decide } from './cardCharges.ts';
import { endSearch, offersOf, runOut, searchOf } from './dispatch.ts';
import { passHours } from './duty.ts';
import { note } from './machine.ts';
import { latestQuote } from './quotes.ts';
import { bringForward, waitingRides, waitsForTime } from './schedule.ts';

export const hurries = [
  ...['quote', 'pickup', 'search', 'offer', 'wait', 'toll', 'days', 'hours', 'membership', 'card'],
  // What the bank says to a charge that waits, or else to the next one.
  ...['decline', 'pay', 'delay', 'action'],
] as const;

/**
 * What this person waits for happens now. At the door ten minutes pass; on the way a toll is due; for trips that are
 * over, three days pass; for drivers all hours that they may drive, or have to rest.
 */
export function hurry(user: User, what: (typeof hurries)[number]) {
  const ride = activeRide(user);
  const searching = jobs
    .values()
    .find((job) => job.rider_user_id === user.id && job.job_status === 'SEARCHING' && !waitsForTime(job));
  const [scheduled] = waitingRides(user);
  const charged = jobs.values().find((job) => job.rider_user_id === user.id && openCharge(job));
  const offer = user.role === 'DRIVER' ? offersOf(user)[0] : searching && searchOf(searching)?.offer;
  if (what === 'quote' && endPrices(user)) return;
  if (what === 'pickup' && scheduled) bringForward(scheduled);
  else if (what === 'search' && searching) endSearch(searching);
  else if (what === 'offer' && offer) runOut(offer);
  else if (what === 'wait' && ride?.driver_arrived_at && !ride.started_at)
    note(ride, { driver_arrived_at: timestamp(Date.parse(ride.driver_arrived_at) - 600_000) });
  else if (what === 'toll' && ride?.job_status === 'IN_PROGRESS')
    note(ride, { actual_tolls_cents: ride.actual_tolls_cents + 1500 });
  else if (charged && (what === 'pay' || what === 'decline')) decide(charged, what === 'pay');
  else if (what === 'decline' || (user.role === 'RIDER' && (what === 'delay' || what === 'action')))
    answerNext(user, what);
  else if (what === 'membership' && endMonth(user)) return;
  else if (what === 'card' && endCard(user)) return;
  else if (what === 'days') age(user);
  else if (what === 'hours' && user.driver) passHours(user);
  else throw new Refusal(409, 'NOTHING_TO_HURRY');
}

function age(user: User) {
  const earlier = <At extends string | null>(at: At) =>
    (at && timestamp(Date.parse(at) - 3 * 86_400_000)) as At;
  for (const job of jobs.values())
    if ([job.rider_user_id, job.driver_user_id].includes(user.id) && !isActive(job))
      note(job, {
        created_at: earlier(job.created_at),
        completed_at: earlier(job.completed_at),
        ended_early_at: earlier(job.ended_early_at),
        cancelled_at: earlier(job.cancelled_at),
      });
}

/** Tells whether this person has asked for a price at all. */
function endPrices(user: User): boolean {
  const quote = latestQuote(user);
  if (quote) quote.expires_at = timestamp();
  return endParcelPrices(user) || Boolean(quote);
}
