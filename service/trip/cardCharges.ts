import { now } from '../core/clock.ts';
import { tellPickupIsOff } from '../driverNews.ts';
import { decideCharge, openCharge } from '../money/cardRide.ts';
import { type Job, jobs, users } from '../world.ts';
import { releaseUnpaid } from './dispatch.ts';

const bankSeconds = 20;
/** Whoever hasn't answered the bank by then doesn't pay. */
const riderSeconds = 600;

/** Some charges are decided only after the driver has set out, or long after the ride. */
export const passCharges = (): boolean => [...jobs.values()].map(passCharge).includes(true);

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
  if (decideCharge(job, { paid })) return;
  const driver = users.get(job.driver_user_id ?? '');
  releaseUnpaid(job);
  tellPickupIsOff(driver, job, 'Your rider’s card payment failed');
}
