import { literal, maxLength, nullable, object, picklist, pipe, string, trim, uuid } from 'valibot';
import { button, type Desk } from '../../console.ts';
import { timestamp } from '../../core/clock.ts';
import { html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { table } from '../../core/store.ts';
import { deliveries } from '../../courier/deliveries.ts';
import { isRunning, planOf } from '../../money/membership.ts';
import { payoutRecord } from '../../money/payouts.ts';
import { onFile } from '../../onboarding/onFile.ts';
import { provePassword } from '../../ownPassword.ts';
import { reviewed } from '../../reviews.ts';
import { journeyOf } from '../../rideShare/records.ts';
import { endSessions, forDrivers } from '../../sessions.ts';
import { casesOf, isOver } from '../../support/cases.ts';
import { rideOf } from '../../trip/duty.ts';
import { garageOf } from '../../trip/vehicles.ts';
import { jobs, type User, users } from '../../world.ts';

const reasons = [
  'No longer driving with Vuro',
  'Changing to another platform',
  'Unhappy with the service',
  'Technical problems',
  'Privacy concern',
  'Created another account',
  'Other',
] as const;

const Asked = object({
  request_id: pipe(string(), uuid()),
  acknowledged: literal(true),
  reason: nullable(picklist(reasons)),
  details: nullable(pipe(string(), trim(), maxLength(1000))),
});

const requests = table<{ id: string; reference: string; submitted_at: string }>('account deletions');

const rand = (cents: number) => `R${(cents / 100).toFixed(2)}`;
const amount = (count: number, what: string) => (count ? `${count} ${what}` : 'None');

/** What stands between a driver and the end of their account, and what goes with it. */
function accountOf(driver: User) {
  const plan = planOf(driver);
  const owes = plan.months.at(-1)?.paid === false;
  // A booker still owes this driver cash for a parcel, and can't book anything until the driver says that it has come.
  const lent = [...deliveries].some(
    ([id, { unpaid }]) => unpaid && jobs.get(id)?.driver_user_id === driver.id,
  );
  const rides = rideOf(driver) ?? journeyOf(driver);
  const { available_for_payout_cents, processing_cents } = payoutRecord(driver);
  const due = available_for_payout_cents + processing_cents;
  const cases = casesOf(driver, 'HELP_CASE', 'SAFETY_CASE', 'PANIC_ALERT').filter(
    (each) => !isOver(each),
  ).length;
  const waiting = onFile(driver).documents.filter(({ status }) => status === 'UPLOADED').length;
  return {
    obstacles: [
      rides && 'a running trip',
      (owes || lent || due > 0) && 'money that is due',
      cases && 'an open case',
    ],
    items: {
      active_trips: rides ? 'One trip is running' : 'None',
      vehicles: amount(garageOf(driver).length, 'registered'),
      membership: isRunning(plan) ? `Paid until ${plan.to}` : 'None',
      outstanding_payments: owes
        ? 'A month of membership is unpaid'
        : lent
          ? 'Cash for a parcel is still to come'
          : 'None',
      pending_payouts: due ? `${rand(due)} to be paid out` : 'None',
      open_cases: amount(cases, 'open'),
      documents: amount(waiting, 'waiting for review'),
    },
  };
}

const obstaclesOf = (driver: User) => accountOf(driver).obstacles.filter(Boolean);

function requestOf(driver: User) {
  const request = requests.get(driver.id);
  if (!request) return null;
  const { reference, submitted_at } = request;
  const obstacles = obstaclesOf(driver);
  return {
    reference,
    submitted_at,
    status: obstacles.length ? `Under review, held up by ${obstacles.join(' and ')}` : 'Under review',
  };
}

export const routes = [
  forDrivers('GET', '/v1/driver/phase10/deletion/review', ({ user }) => ({
    deletion: requestOf(user),
    account_status: { label: user.driver?.status === 'ACTIVE' ? 'Active' : 'Not active yet' },
    items: Object.fromEntries(
      Object.entries(accountOf(user).items).map(([key, value]) => [
        key,
        { verified: true, value, label: value },
      ]),
    ),
  })),

  /** Taken from every driver, also with money or a case still open: that is settled while the request is under review. */
  forDrivers('POST', '/v1/driver/phase10/deletion/requests', async ({ user, json }) => {
    const { request_id: id } = read(Asked, json, 'INVALID_DELETION_REQUEST');
    await provePassword(user, json.current_password);
    const known = requests.get(user.id);
    if (known && known.id !== id) throw new Refusal(409, 'ACCOUNT_DELETION_ALREADY_PENDING');
    if (!known)
      requests.set(user.id, {
        id,
        reference: `DEL-${id.slice(0, 8).toUpperCase()}`,
        submitted_at: timestamp(),
      });
    return { request: requestOf(user) };
  }),
];

/** An approval deletes the account for good. It is refused while money, a trip or a case is still open. */
reviewed('DRIVER', 'deletion', (user, approved) => {
  const settled = !obstaclesOf(user).length;
  if (!requests.has(user.id) || (approved && !settled)) throw new Refusal(409, 'NOTHING_TO_REVIEW');
  requests.delete(user.id);
  if (!approved) return;
  endSessions(user);
  users.delete(user.id);
});

export const desk: Desk = {
  decisions: () =>
    [...requests].flatMap(([id, { reference, submitted_at }]) => {
      const user = users.get(id);
      if (!user) return [];
      const { email } = user;
      const decide = (text: string, decision: string) =>
        button(text, '/local/reviews', { email, subject: 'deletion', decision });
      const obstacles = obstaclesOf(user);
      const show = html`
        <b>${email}</b> wants their account deleted <small>${reference}</small>
        <p>
          ${obstacles.length ? html`First ${obstacles.join(' and ')} must be settled. ` : decide('Delete the account', 'approve')}
          ${decide('Keep it', 'reject')}
        </p>`;
      return [{ id: reference, at: submitted_at, show }];
    }),
};
