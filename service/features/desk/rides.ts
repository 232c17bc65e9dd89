import { minValue, number, pipe } from 'valibot';
import { button, type Panel } from '../../console.ts';
import { html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { route } from '../../core/router.ts';
import { openCharge } from '../../money/cardRide.ts';
import { payingCardsOf } from '../../money/cards.ts';
import { pinOf } from '../../trip/driving.ts';
import { fixOf, rideOf } from '../../trip/duty.ts';
import { openFares } from '../../trip/fareReviews.ts';
import { jumpAhead, phoneFix, setSpeed, speedOf } from '../../trip/phones.ts';
import { openQuotes, type Quote } from '../../trip/quotes.ts';
import { isActive, type Job, jobs, type User, users } from '../../world.ts';

const speeds = [0, 1, 10, 50];
const words: Partial<Record<Job['job_status'], string>> = {
  SEARCHING: 'looks for a driver',
  DRIVER_ASSIGNED: 'is accepted; the driver sets out next',
  DRIVER_EN_ROUTE: 'is on the way to the pickup',
  DRIVER_ARRIVED: 'waits at the pickup; the rider reveals the PIN next',
  WAITING_FOR_VERIFICATION: 'waits at the pickup; the driver types the PIN next',
  IN_PROGRESS: 'is under way',
};

/** One person plays both sides: the car drives by itself, and nobody waits for a clock. */
export const panel: Panel = {
  title: 'Rides now',
  first: true,
  draw: () => [
    ...[...jobs.values()].filter(isActive).slice(-10).reverse().map(card),
    ...openQuotes().slice(-3).reverse().map(price),
    ...openFares().slice(-10).reverse().map(openFare),
    ...[...jobs.values()].filter((job) => !isActive(job) && openCharge(job)).map(openRest),
  ],
};

function price(quote: Quote) {
  const rider = users.get(quote.rider_user_id);
  return html`<article>
    <b>${quote.pickup_address} → ${quote.dropoff_address}</b> has a price of R${(quote.standard_total_cents / 100).toFixed(2)}<br />
    <small>${rider?.email}</small>
    <p>
      ${hurry('Let the price expire', rider, 'quote')}
      ${rider && payingCardsOf(rider).length ? hurry('Let the newest card expire', rider, 'card') : ''}
    </p>
  </article>`;
}

function openFare(job: Job) {
  const email = users.get(job.rider_user_id)?.email;
  const decide = (text: string, decision: string) =>
    button(text, '/local/reviews', { email, subject: 'fare', decision });
  return html`<article>
    <b>${job.pickup_address} → ${job.dropoff_address}</b> ended early, and its fare is under review<br />
    <small>${email}</small>
    <p>${decide('Charge the way that was driven', 'approve')} ${decide('Charge nothing', 'reject')}</p>
  </article>`;
}

/** What a ride cost more than was paid for it. */
function openRest(job: Job) {
  const rider = users.get(job.rider_user_id);
  return html`<article>
    <b>${job.pickup_address} → ${job.dropoff_address}</b> is over, and the bank still thinks about the rest of its fare<br />
    <small>${rider?.email}</small>
    <p>${bank(job, rider)}</p>
  </article>`;
}

function card(job: Job) {
  const rider = users.get(job.rider_user_id);
  const driver = users.get(job.driver_user_id ?? '');
  const pin = pinOf(job);
  return html`<article>
    <b>${job.pickup_address} → ${job.dropoff_address}</b> ${words[job.job_status]}<br />
    <small>
      ${rider?.email}${driver ? html`, driven by ${driver.local ? driver.displayName : driver.email}` : ''}
    </small>
    ${pin ? html`<p>The rider’s PIN is <code>${pin.code}</code></p>` : ''}
    ${driver ? driving(driver) : waiting(rider)}
    <p>${aside(job, rider)}</p>
  </article>`;
}

const hurry = (text: string, rider: User | undefined, what: string) =>
  button(text, '/local/hurry', { email: rider?.email, what });

const waiting = (rider: User | undefined) => html`<p>
  ${hurry('Let the offer run out', rider, 'offer')} ${hurry('Find no driver', rider, 'search')}
</p>`;

/** What makes a ride dearer, or its payment fail. */
const aside = (job: Job, rider: User | undefined) => [
  job.driver_arrived_at && !job.started_at ? hurry('Wait ten minutes at the door', rider, 'wait') : '',
  ...(job.payment_method === 'CARD' ? bank(job, rider) : []),
];

const bank = (job: Job, rider: User | undefined) =>
  openCharge(job)
    ? [hurry('Confirm the card payment', rider, 'pay'), hurry('Decline the card payment', rider, 'decline')]
    : [
        hurry('Decline the next card payment', rider, 'decline'),
        hurry('Delay the next card payment', rider, 'delay'),
        hurry('Ask the rider to approve the next card payment', rider, 'action'),
      ];

function driving(driver: User) {
  const path = `/local/drivers/${driver.id}`;
  return html`<p>
    ${speeds.map((speed) =>
      button(speed ? `${speed}×` : 'Stop', `${path}/speed`, { speed }, speedOf(driver) === speed),
    )}
    ${button('Be there now', `${path}/jump`)}
  </p>`;
}

export const routes = [
  // Where the phone of a driver at a desk is; browsers ask here before they ask for their own position.
  route('GET', '/local/phone', ({ query }) => {
    const driver = users.get(query.get('user') ?? '');
    const fix = driver && phoneFix(driver, rideOf(driver));
    if (!fix) return { position: null };
    return {
      position: {
        lat: fix.lat,
        lng: fix.lng,
        accuracy: fix.accuracy_meters,
        heading: fix.heading_degrees,
        speed: fix.speed_mps,
        takenAt: Date.parse(fix.recorded_at),
      },
    };
  }),

  route('POST', '/local/drivers/:id/speed', ({ params, json }) => {
    const driver = find(params.id);
    setSpeed(driver, read(pipe(number(), minValue(0)), json.speed), fixOf(driver));
    return {};
  }),
  route('POST', '/local/drivers/:id/jump', ({ params }) => {
    const driver = find(params.id);
    setSpeed(driver, speedOf(driver), fixOf(driver));
    phoneFix(driver, rideOf(driver));
    jumpAhead(driver);
    return {};
  }),
];

function find(id: string): User {
  const driver = users.get(id);
  if (!driver) throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
  return driver;
}
