import { button, called, hurry } from '../../console.ts';
import { type Html, html } from '../../core/html.ts';
import { route } from '../../core/router.ts';
import { cardRideOf } from '../../money/cardRide.ts';
import { areApart, askedNow, obstacle, wasAsked } from '../../trip/dispatch.ts';
import { comesByItself, sendFor } from '../../trip/locals.ts';
import { jobOf } from '../../trip/rides.ts';
import { waitsForTime } from '../../trip/schedule.ts';
import { type Job, type User, users } from '../../world.ts';

// Why somebody still looks for a driver, and how to go on.

export const routes = [
  route('POST', '/local/rides/:id/driver', ({ params }) => {
    sendFor(jobOf(params.id));
    return {};
  }),
];

export function searching(job: Job): Html {
  const rider = users.get(job.rider_user_id);
  const asked = askedNow(job);
  if (waitsForTime(job)) return waiting(job, rider);
  if (job.payment_method === 'CARD' && cardRideOf(job).status === 'RELEASED')
    return html`<p>The card was declined: the rider has to pay another way first.</p>`;
  if (asked)
    return html`<p>${asked.local ? `${called(asked)} is about to accept.` : `Offered to ${asked.email}, who can accept it in the driver app.`}</p>
      <p>${hurry('Let the offer run out', rider, 'offer')} ${hurry('Find no driver', rider, 'search')}</p>`;

  const comes = comesByItself(job);
  return html`<p>${comes ? 'Naledi (of the service) is about to come, since nobody else can:' : 'Nobody can be asked now:'}</p>
    <ul>${driversNear(rider).map((driver) => html`<li>${driver.email} ${reason(driver, job)}.</li>`)}</ul>
    <p>
      ${comes ? '' : button('Send Naledi (of the service)', `/local/rides/${job.id}/driver`)}
      ${hurry('Find no driver', rider, 'search')}
    </p>`;
}

function waiting(job: Job, rider: User | undefined): Html {
  if (job.dispatch_pause_reason !== 'SCHEDULED_WAIT')
    return html`<p>At that hour riders are picked up only once their identity is approved.</p>
      <p>
        ${button('Approve it', '/local/reviews', { email: rider?.email, subject: 'identity', decision: 'approve' })}
      </p>`;
  return html`<p>Drivers are asked from ${clock.format(Date.parse(job.scheduled_dispatch_at ?? ''))} on.</p>
    <p>${hurry('Ask them now', rider, 'pickup')}</p>`;
}

const clock = new Intl.DateTimeFormat('en-ZA', {
  weekday: 'long',
  hour: '2-digit',
  minute: '2-digit',
  timeZone: 'Africa/Johannesburg',
});

/** The drivers whom the desk names beside a search, none of another test's. */
const driversNear = (rider: User | undefined) =>
  [...users.values()]
    .filter((user) => user.driver?.status === 'ACTIVE' && !user.local && user.area === (rider?.area ?? null))
    .slice(0, 5);

const reason = (driver: User, job: Job) =>
  wasAsked(job, driver.id)
    ? 'has let it pass'
    : areApart(job.rider_user_id, driver.id)
      ? 'is kept apart from this rider for a day, since one of them felt unsafe'
      : (obstacle(driver, { lat: job.pickup_lat, lng: job.pickup_lng }, job) ??
        'is being asked by somebody else');
