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
import { button, type Panel } from '../../console.ts';
import { html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { route } from '../../core/router.ts';
import { referralsOf, runCampaign } from '../../money/driverReferrals.ts';
import { creditExtra, endedTrips } from '../../money/earnings.ts';
import { payOut } from '../../money/payouts.ts';
import { writeToInbox } from '../../notices.ts';
import { type User, userByEmail, users } from '../../world.ts';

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

function named(json: Record<string, unknown>): User {
  const user = userByEmail(String(json.email).trim().toLowerCase());
  if (!user?.driver) throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
  return user;
}

export const panel: Panel = {
  title: 'Drivers',
  draw: () =>
    [...users.values()]
      .filter((user) => user.driver?.status === 'ACTIVE' && !user.local)
      .slice(-10)
      .map((user) => {
        const { email } = user;
        const write = JSON.stringify({ email });
        return html`<p>
          ${email}<br />
          ${endedTrips(user).length ? button('Give a tip of R20', '/local/tips', { email }) : ''}
          ${button('Pay out what is due', '/local/payouts', { email })}
          ${button('Begin a payout', '/local/payouts', { email, status: 'PROCESSING' })}
          ${
            referralsOf(user).campaign
              ? button('End the referral campaign', '/local/referral-campaign', { email, open: false })
              : button('Begin a referral campaign', '/local/referral-campaign', { email, open: true })
          }
          <button data-post="/local/inbox" data-body="${write}" data-ask="What do you write?">Write to them</button>
        </p>`;
      }),
};
