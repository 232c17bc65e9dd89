/*
 * Lets the desk give a driver a tip in place of a rider. The panel's button posts the driver's
 * email, the route finds the driver and a completed trip, and the tip is credited to that trip as
 * an extra earning.
 */
import { minValue, number, object, optional, pipe, safeInteger } from 'valibot';
import { button, type Panel } from '../console.ts';
import { html } from '../core/html.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { route } from '../core/router.ts';
import { creditExtra, endedTrips } from '../money/earnings.ts';
import { type User, userByEmail, users } from '../world.ts';

/**
 * Amounts are whole cents from 1 up. The panel's button sends none, so the default of 2000 makes
 * the R20 it promises.
 */
const Tip = object({ amount_cents: optional(pipe(number(), safeInteger(), minValue(1)), 2000) });

// What drivers get from others.
export const routes = [
  // Riders can't tip in their app yet.
  route('POST', '/local/tips', ({ json }) => {
    const driver = named(json);
    const { amount_cents } = read(Tip, json, 'INVALID_TIP');
    // A tip needs a trip to belong to: the first completed one in the list is taken, and trips
    // that ended otherwise are passed over.
    const job = endedTrips(driver).find(({ job_status }) => job_status === 'COMPLETED');
    if (!job) throw new Refusal(409, 'NO_COMPLETED_TRIP');
    return creditExtra(driver, {
      kind: 'TIP',
      job_id: job.id,
      amount_cents,
      payment_method: 'CARD',
      description: 'Tip from your rider',
    });
  }),
];

/**
 * Spaces around the email and capital letters don't matter. A rider's account is refused just like
 * an unknown one.
 */
function named(json: Record<string, unknown>): User {
  const user = userByEmail(String(json.email).trim().toLowerCase());
  if (!user?.driver) throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
  return user;
}

export const panel: Panel = {
  title: 'What drivers earned',
  // Shows at most ten drivers, the last ones in the order of `users`, and leaves out local
  // accounts and drivers without an ended trip.
  draw: () =>
    [...users.values()]
      .filter((user) => user.driver && !user.local && endedTrips(user).length > 0)
      .slice(-10)
      .map(({ email }) => html`<p>${email} ${button('Give a tip of R20', '/local/tips', { email })}</p>`),
};
