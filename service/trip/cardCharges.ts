import { now } from '../core/clock.ts';
import { decideFare, openCharge } from '../money/cardRide.ts';
import { isActive, type Job, jobs } from '../world.ts';
import { releaseUnpaid } from './dispatch.ts';

const bankSeconds = 20;
/** Whoever hasn't answered the bank by then doesn't pay. */
const riderSeconds = 600;

/** Some charges are decided only after the driver has set out. */
export const passCharges = (): boolean => [...jobs.values()].filter(isActive).map(passCharge).includes(true);

function passCharge(job: Job): boolean {
  const charge = openCharge(job);
  const slow = charge?.state === 'UNKNOWN';
  const waited = charge ? (now() - Date.parse(charge.asked_at)) / 1000 : 0;
  if (waited < (slow ? bankSeconds : riderSeconds)) return false;
  decide(job, slow);
  return true;
}

/** Without the money, the ride loses its driver. */
export function decide(job: Job, paid: boolean) {
  if (!decideFare(job, paid)) releaseUnpaid(job);
}
