import { button, type Panel } from '../../console.ts';
import { html } from '../../core/html.ts';
import { Refusal } from '../../core/refusal.ts';
import { route } from '../../core/router.ts';
import {
  activeCheckin,
  allCheckins,
  answerCheckin,
  type Checkin,
  openCheckin,
} from '../../safety/checkins.ts';
import { forDrivers } from '../../sessions.ts';
import { fixOf, isPresent } from '../../trip/duty.ts';
import { userByEmail, users } from '../../world.ts';

export const routes = [
  forDrivers('GET', '/v1/driver/dezoruvov/checkin/active', ({ user }) => ({ checkin: activeCheckin(user) })),
  forDrivers('GET', '/v1/driver/safety/checkin/active', ({ user }) => ({ checkin: activeCheckin(user) })),
  forDrivers('POST', '/v1/driver/safety/checkin/:id/respond', async ({ user, params, json }) => ({
    status: await answerCheckin(user, params.id, String(json.pin)),
  })),

  // What odd stops, delays and detours would bring about.
  route('POST', '/local/checkins', ({ json }) => {
    const driver = userByEmail(String(json.email).trim().toLowerCase());
    if (driver?.role !== 'DRIVER') throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
    return openCheckin(driver);
  }),
];

/** The safety desk is told what no phone ever is: that a driver typed the duress PIN. */
export const panel: Panel = {
  title: 'Safety check-ins',
  draw: () => [
    ...[...users.values()]
      .filter((user) => user.role === 'DRIVER' && !user.local && isPresent(user))
      .map(
        ({ email }) =>
          html`<p>${button(`Ask ${email} whether all is well`, '/local/checkins', { email })}</p>`,
      ),
    ...allCheckins().slice(-10).reverse().map(line),
  ],
};

function line({ driver_id, answered, opened_at }: Checkin) {
  const driver = users.get(driver_id);
  const place = answered === 'duress' && driver ? fixOf(driver) : null;
  return html`<p>
    ${driver?.email} ${answers[answered ?? 'open']}${place ? html`, last seen at ${place.lat}, ${place.lng}` : ''}
    <small>asked at ${opened_at.slice(11, 19)} UTC</small>
  </p>`;
}

const answers = {
  open: 'hasn’t answered yet',
  normal: 'is well',
  duress: html`<b>typed the duress PIN and needs help</b>`,
};
