import {
  maxLength,
  minLength,
  minValue,
  number,
  object,
  optional,
  picklist,
  pipe,
  safeInteger,
  string,
  trim,
} from 'valibot';
import { button, type Desk, type Entry, hurry } from '../../console.ts';
import { now } from '../../core/clock.ts';
import { html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { route } from '../../core/router.ts';
import { referralsOf, runCampaign } from '../../money/driverReferrals.ts';
import { creditExtra, endedTrips, tripEarnings } from '../../money/earnings.ts';
import { payOut } from '../../money/payouts.ts';
import { writeToInbox } from '../../notices.ts';
import { askFor, errands, isUnasked, riderAround } from '../../trip/company.ts';
import { hasHours, isOnline, isPresent } from '../../trip/duty.ts';
import { rate, ratingsFor } from '../../trip/ratings.ts';
import { jobOf } from '../../trip/rides.ts';
import { accountNamed, type User, users } from '../../world.ts';

const Tip = object({ amount_cents: optional(pipe(number(), safeInteger(), minValue(1)), 2000) });

const Payout = object({ status: optional(picklist(['PROCESSING', 'PAID']), 'PAID') });
const words = pipe(string(), trim(), minLength(1), maxLength(2000));
const Message = object({
  title: optional(words, 'From VURO'),
  text: words,
  /** What it leads to, such as a SCHEDULED_RIDE. */
  target_kind: optional(string()),
  target_id: optional(string()),
});

// What drivers get from others.
export const routes = [
  // Riders can't tip in their app yet.
  route('POST', '/local/tips', ({ json }) => {
    const driver = named(json);
    const { amount_cents } = read(Tip, json, 'INVALID_TIP');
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

  // The service's own riders rate nobody by themselves.
  route('POST', '/local/rides/:id/rating', ({ params, json }) => {
    const job = jobOf(params.id);
    const rider = users.get(job.rider_user_id);
    if (!rider?.local) throw new Refusal(409, 'NOBODY_OF_THE_SERVICE');
    const tags = json.score === 5 ? ['Friendly driver', 'Clean car'] : [];
    rate(job, rider, { score: json.score, tags });
    return {};
  }),

  route('POST', '/local/drivers/:id/request', ({ params, json }) => {
    const driver = users.get(params.id);
    if (!driver?.driver) throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
    askFor(driver, read(picklist(errands), json.errand));
    return {};
  }),

  route('POST', '/local/payouts', ({ json }) => {
    const { status } = read(Payout, json, 'INVALID_PAYOUT');
    const payout = payOut(named(json), status);
    if (!payout) throw new Refusal(409, 'NO_BANK_ACCOUNT');
    return payout;
  }),

  route('POST', '/local/referral-campaign', ({ json }) => {
    runCampaign(named(json), json.open === true);
    return {};
  }),

  route('POST', '/local/inbox', ({ json }) => {
    const driver = named(json);
    const { title, text, ...more } = read(Message, json, 'INVALID_MESSAGE');
    const message = writeToInbox(driver, { kind: 'UPDATES', title, body: text, ...more });
    return { id: message.key, ...message };
  }),
];

const named = ({ email }: Record<string, unknown>) => accountNamed(email, 'DRIVER');

export const desk: Desk = {
  decisions: () => activeDrivers().flatMap(lastTrip),
  underWay: () =>
    activeDrivers()
      .filter((driver) => !driver.area && isUnasked(driver))
      .map(lonely),
  switches: (user) => {
    const { email } = user;
    const account = (decision: string) => ({ email, subject: 'account', decision });
    if (user.driver?.status === 'SUSPENDED')
      return [button('End the suspension', '/local/reviews', account('approve'))];
    if (user.driver?.status !== 'ACTIVE') return [];
    const { campaign } = referralsOf(user);
    return [
      ...(isOnline(user) ? [hurry('Use up the driving time', user, 'hours')] : []),
      ...(hasHours(user) ? [] : [hurry('Rest for six hours', user, 'hours')]),
      ...(user.driver.careCapable
        ? []
        : [
            button('Train them to assist people', '/local/reviews', {
              email,
              subject: 'care',
              decision: 'approve',
            }),
          ]),
      button('Pay out what is due', '/local/payouts', { email }),
      button('Begin a payout', '/local/payouts', { email, status: 'PROCESSING' }),
      button(
        campaign ? 'End the referral campaign' : 'Begin a referral campaign',
        '/local/referral-campaign',
        { email, open: !campaign },
      ),
      button(
        'Write to their inbox…',
        '/local/inbox',
        { email },
        { asks: { question: 'What do you write?', as: 'text' } },
      ),
      button('Suspend them', '/local/reviews', account('reject')),
    ];
  },
};

const activeDrivers = () =>
  [...users.values()].filter((user) => user.driver?.status === 'ACTIVE' && !user.local);

/** For an hour after a trip, there are buttons by which its rider tips or rates the driver. */
function lastTrip(driver: User): Entry[] {
  const job = endedTrips(driver).find(({ job_status }) => job_status === 'COMPLETED');
  const rider = users.get(job?.rider_user_id ?? '');
  if (!job?.completed_at || now() - Date.parse(job.completed_at) > 3_600_000) return [];
  const { email } = driver;
  const buttons = [
    ...(tripEarnings(job).tip ? [] : [button('Tip R20', '/local/tips', { email })]),
    ...(rider?.local && ratingsFor(job, rider).can_rate
      ? [5, 3].map((score) => button(`Give ${score} stars`, `/local/rides/${job.id}/rating`, { score }))
      : []),
  ];
  const show = html`<b>${rider?.displayName}</b> was driven by ${email} to ${job.dropoff_address}
    <p>${buttons}</p>`;
  return buttons.length ? [{ id: `trip-${job.id}`, at: job.completed_at, show }] : [];
}

const requests = { ride: 'Ask for a ride', parcel: 'Send a parcel', share: 'Share a ride' };

/** A driver who is online and has nothing to do. */
function lonely(driver: User): Entry {
  const { email } = driver;
  const rider = riderAround();
  const why = !isPresent(driver)
    ? 'The driver app is closed, so nobody asks.'
    : rider
      ? `Nobody asks by themselves while ${rider.email} may book.`
      : 'Lerato (of the service) asks in a moment.';
  const show = html`<b>${email}</b> is online and waits for a request. ${why}
    <p>
      Lerato:
      ${errands.map((errand) => button(requests[errand], `/local/drivers/${driver.id}/request`, { errand }))}
    </p>`;
  return { id: email, at: '', show };
}
