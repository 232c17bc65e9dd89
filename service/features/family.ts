import {
  array,
  integer,
  maxLength,
  minLength,
  minValue,
  number,
  object,
  optional,
  pipe,
  string,
  trim,
} from 'valibot';
import { button, type Panel } from '../console.ts';
import { html } from '../core/html.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { route } from '../core/router.ts';
import { bookForFamily, closeFamilyRequest, familyRequest, fundingReview } from '../family/bookings.ts';
import { families, familyOptions, ownFamily, peopleOf } from '../family/families.ts';
import { makeFamily } from '../family/locals.ts';
import { rideReport } from '../family/report.ts';
import { balanceOf, walletOf } from '../money/ledger.ts';
import { forRiders } from '../sessions.ts';
import { type User, userByEmail } from '../world.ts';

const cash = '/v1/me/family/ride-bookings';
const wallet = '/v1/me/family/funded-bookings';

const Wanted = object({
  email: string(),
  members: optional(array(string()), []),
  label: optional(pipe(string(), trim(), minLength(1), maxLength(60)), 'Mokoena family'),
  wallet_cents: optional(pipe(number(), integer(), minValue(0)), 0),
});

export const routes = [
  forRiders('GET', '/v1/me/family/ride-options', ({ user }) => familyOptions(user)),

  forRiders('POST', cash, ({ user, json }) => bookForFamily(user, json)),
  forRiders('GET', `${cash}/:quote`, ({ user, params }) => familyRequest(user, 'cash', params.quote)),
  forRiders('POST', `${cash}/:quote/close`, ({ user, params, json }) =>
    closeFamilyRequest(user, 'cash', params.quote, json),
  ),

  forRiders('POST', wallet, () => {
    throw new Refusal(403, 'FAMILY_WALLET_BOOKING_NOT_AVAILABLE');
  }),
  forRiders('GET', `${wallet}/:quote`, ({ user, params }) => familyRequest(user, 'wallet', params.quote)),
  forRiders('POST', `${wallet}/:quote/close`, ({ user, params, json }) =>
    closeFamilyRequest(user, 'wallet', params.quote, json),
  ),
  forRiders('GET', '/v1/me/family/:id/ride-report', ({ user, params, query }) =>
    rideReport(user, params.id, query),
  ),
  forRiders('GET', '/v1/me/family/:id/funding-review', ({ user, params, query }) =>
    fundingReview(user, params.id, query),
  ),

  // Tests need families that stand already; people found theirs in the app.
  route('POST', '/local/families', ({ json }) => {
    const { email, members, label, wallet_cents } = read(Wanted, json);
    return { family: makeFamily(rider(email), label, members.map(rider), wallet_cents) };
  }),
];

function rider(email: string): User {
  const user = userByEmail(email.trim().toLowerCase());
  if (user?.role !== 'RIDER') throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
  return user;
}

const email = 'rider@vuro.test';
const founds = () => {
  const demo = userByEmail(email);
  return demo !== undefined && ownFamily(demo) === undefined;
};

export const panel: Panel = {
  title: 'Families',
  draw: () => [
    ...[...families.values()].map((family) => {
      const people = peopleOf(family).map(({ email }) => email);
      const balance = (balanceOf(walletOf({ id: family.owner })) / 100).toFixed(2);
      return html`<p><b>${family.label}</b> of ${people.join(', ')}, with R${balance} in its owner’s wallet</p>`;
    }),
    founds()
      ? html`<p>${button(`Found a family for ${email}`, '/local/families', { email, wallet_cents: 50_000 })}</p>`
      : html``,
  ],
};
