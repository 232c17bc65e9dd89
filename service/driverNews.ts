import { goesBack } from './courier/deliveries.ts';
import { notifyDriver } from './notices.ts';
import { kinds } from './onboarding/kinds.ts';
import { push } from './pushes.ts';
import { afterReview } from './reviews.ts';
import { journeyOf } from './rideShare/records.ts';
import { afterStep } from './trip/machine.ts';
import { type Job, type User, users } from './world.ts';

// Much of what a driver finds in the notification centre follows from what happened elsewhere.

afterReview((user, subject, approved, reason) => {
  // A new driver hears already that the account is approved, and a refused application changes nothing for an active one.
  const settled = subject === 'application' && (approved || user.driver?.status === 'ACTIVE');
  if (user.role !== 'DRIVER' || settled) return;
  const what = subject.toLowerCase().replaceAll(/[_-]/g, ' ');
  const about =
    subject in kinds || subject === 'PRDP' ? 'DOCUMENT' : subject.endsWith('vehicle') ? 'VEHICLE' : 'ACCOUNT';
  notifyDriver(user, {
    category: about,
    title: approved ? `Approved: ${what}` : `Needs your attention: ${what}`,
    body: approved ? 'There is nothing more for you to do.' : (reason ?? 'Open it to see what is missing.'),
    target_kind: about,
  });
});

afterStep((job, step) => {
  const driver = users.get(job.driver_user_id ?? '');
  const shared = job.payment_method === 'RIDE_SHARE';
  if (step === 'complete')
    tell(
      driver,
      job,
      goesBack(job) ? 'Parcel returned' : 'Trip completed',
      shared
        ? 'Do not collect or hand over cash for this shared ride.'
        : job.final_driver_earnings_cents === null
          ? 'It isn’t paid for yet.'
          : 'Your earnings of this trip stand under Earnings.',
    );
  if (step === 'cancel') tellPickupIsOff(driver, job, 'Your rider cancelled');
  if (step === 'settle' && shared && driver && journeyOf(driver)) return tellOfOneLess(driver, job);
  // The app may lie closed, and shows no ride when it is opened.
  const ended = 'VURO ended your trip';
  if (step === 'settle' && tell(driver, job, ended, 'It stands under Trips.'))
    push(driver, ended, 'Open Driver to see what is next.', { job_id: job.id }, 3600);
});

/** A driver who follows the route in a maps app would otherwise drive on to a door where nobody waits. */
export function tellPickupIsOff(driver: User | undefined, job: Job, title: string) {
  if (!tell(driver, job, title, 'You can take the next trip.')) return;
  push(driver, title, 'This pickup is off. Open Driver for your next trip.', { job_id: job.id }, 3600);
}

/** Support has taken a rider out of a shared ride, whose driver may be on the way to that very door. */
function tellOfOneLess(driver: User, job: Job) {
  const title = 'One rider less on your shared ride';
  if (tell(driver, job, title, 'Nobody waits there or gets out there any more.'))
    push(driver, title, 'Open Driver to see your next stop.', {}, 3600);
}

function tell(driver: User | undefined, job: Job, title: string, text: string): driver is User {
  if (!driver || driver.local) return false;
  const body = `${job.pickup_address} → ${job.dropoff_address}. ${text}`;
  notifyDriver(driver, { category: 'TRIP', title, body, target_kind: 'TRIP' });
  return true;
}
