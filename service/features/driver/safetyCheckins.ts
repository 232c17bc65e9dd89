/*
 * Carries a check-in from the question to the help. A local call opens one for a driver, the
 * driver's phone fetches it and answers with a PIN, and the desk reads the outcome from the same
 * list of check-ins. An unanswered one shows as under way, one answered with the duress PIN
 * becomes a decision, and the button on that decision posts back here to note that help has come.
 */
import { button, type Desk } from '../../console.ts';
import { type Html, html } from '../../core/html.ts';
import { route } from '../../core/router.ts';
import {
  activeCheckin,
  allCheckins,
  answerCheckin,
  type Checkin,
  noteHelp,
  openCheckin,
} from '../../safety/checkins.ts';
import { forDrivers } from '../../sessions.ts';
import { fixOf } from '../../trip/duty.ts';
import { accountNamed, users } from '../../world.ts';

export const routes = [
  forDrivers('GET', '/v1/driver/dezoruvov/checkin/active', ({ user }) => ({ checkin: activeCheckin(user) })),
  forDrivers('GET', '/v1/driver/safety/checkin/active', ({ user }) => ({ checkin: activeCheckin(user) })),
  forDrivers('POST', '/v1/driver/safety/checkin/:id/respond', async ({ user, params, json }) => ({
    status: await answerCheckin(user, params.id, String(json.pin)),
  })),

  // Asks a driver whether they are safe, as a real backend does after an odd stop, delay or detour.
  route('POST', '/local/checkins', ({ json }) => openCheckin(accountNamed(json.email, 'DRIVER'))),
  route('POST', '/local/checkins/:id/help', ({ params }) => {
    noteHelp(params.id);
    return {};
  }),
];

/** The safety desk is told what no phone ever is: that a driver typed the duress PIN. */
export const desk: Desk = {
  // A duress answer stays among the decisions until its `helped` is set, so it can't drop off the
  // desk merely because time has passed.
  decisions: () =>
    allCheckins()
      .filter(({ answered, helped }) => answered === 'duress' && !helped)
      .map((checkin) => entry(checkin, inNeed(checkin))),
  underWay: () =>
    allCheckins()
      .filter(({ answered }) => !answered)
      .map((checkin) => entry(checkin, html`hasn’t answered yet whether all is well`)),
  switches: (user) => {
    // Only active drivers get the button, so nobody still applying can be asked from here.
    if (user.driver?.status !== 'ACTIVE') return [];
    // Only the last check-in in the list counts. If that one is still open or was answered under
    // duress, the desk shows the button without the note that all was well. The slice keeps the
    // hours and minutes of the timestamp, such as 09:30.
    const last = allCheckins().findLast(({ driver_id }) => driver_id === user.id);
    return [
      button('Ask whether all is well', '/local/checkins', { email: user.email }),
      ...(last?.answered === 'normal'
        ? [html`<small>All was well at ${last.opened_at.slice(11, 16)} UTC.</small> `]
        : []),
    ];
  },
};

const entry = ({ id, driver_id, opened_at }: Checkin, words: Html) => ({
  id,
  at: opened_at,
  show: html`<b>${users.get(driver_id)?.email}</b> ${words}`,
});

function inNeed({ id, driver_id }: Checkin) {
  const driver = users.get(driver_id);
  // Without a known position the sentence just ends earlier; the button for help is there either
  // way.
  const place = driver && fixOf(driver);
  return html`<b>typed the duress PIN</b> and needs help${place ? html`, last seen at ${place.lat}, ${place.lng}` : ''}
    <p>${button('Help has come', `/local/checkins/${id}/help`)}</p>`;
}
