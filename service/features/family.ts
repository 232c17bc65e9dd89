import {
  array,
  boolean,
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
import { demoPassword, makeAccount } from '../accounts.ts';
import { button, type Desk, type Entry } from '../console.ts';
import { html } from '../core/html.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { route } from '../core/router.ts';
import { bookForFamily, closeFamilyRequest, familyRequest, fundingReview } from '../family/bookings.ts';
import { type Family, families, familyOptions, ownFamily, peopleOf } from '../family/families.ts';
import { makeFamily } from '../family/locals.ts';
import { changeMembership } from '../family/membership.ts';
import { isSharingPaused } from '../family/monitor.ts';
import { rideReport } from '../family/report.ts';
import { balanceOf, walletOf } from '../money/ledger.ts';
import { forRiders } from '../sessions.ts';
import { accountNamed, userByEmail } from '../world.ts';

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

  // Whoever was invited answers; without an account they get one with the password of the demo accounts.
  route('POST', '/local/families/:family/members/:member', async ({ params, json }) => {
    const place = families.get(params.family)?.members.find(({ id }) => id === params.member);
    if (!place) throw new Refusal(404, 'FAMILY_NOT_FOUND');
    const { email } = place;
    if (!userByEmail(email)) await makeAccount('ready', { email, password: demoPassword });
    return changeMembership(rider(email), {
      action: read(boolean(), json.accept) ? 'ACCEPT' : 'DECLINE',
      payload: { family_id: params.family, member_id: place.id, confirmed: true },
    });
  }),
];

const rider = (email: string) => accountNamed(email, 'RIDER');

const invited = ({ id, label, members }: Family): Entry[] =>
  members
    .filter(({ user }) => user === null)
    .map((place) => {
      const answer = (text: string, json: { accept: boolean }) =>
        button(text, `/local/families/${id}/members/${place.id}`, json);
      const show = html`
        <b>${place.email}</b> is invited to ${label}
        <p>${answer('They join', { accept: true })} ${answer('They decline', { accept: false })}</p>`;
      return { id: place.id, at: place.created_at, show };
    });

export const desk: Desk = {
  decisions: () => [...families.values()].flatMap(invited),
  switches: (user) =>
    user.role === 'RIDER' && !ownFamily(user)
      ? [
          button('Found a family with R500 in its wallet', '/local/families', {
            email: user.email,
            wallet_cents: 50_000,
          }),
        ]
      : [],
  panel: {
    title: 'Families',
    draw: () => {
      const paused = isSharingPaused();
      const text = paused ? 'Resume sharing rides for everybody' : 'Pause sharing rides for everybody';
      return [
        ...[...families.values()].map((family) => {
          const people = peopleOf(family).map((person) => person.email);
          const balance = (balanceOf(walletOf({ id: family.owner })) / 100).toFixed(2);
          return html`<p><b>${family.label}</b> of ${people.join(', ')}, with R${balance} in its owner’s wallet</p>`;
        }),
        html`<p>${button(text, '/local/family-sharing', { paused: !paused })}</p>`,
      ];
    },
  },
};
