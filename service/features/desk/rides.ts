import { minValue, number, picklist, pipe } from 'valibot';
import { button, called, type Desk, driveButtons, type Entry, hurry } from '../../console.ts';
import { type Html, html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { route } from '../../core/router.ts';
import { deliveries } from '../../courier/deliveries.ts';
import { openCharge } from '../../money/cardRide.ts';
import { pinOf } from '../../trip/driving.ts';
import { fixOf, rideOf } from '../../trip/duty.ts';
import { openFares } from '../../trip/fareReviews.ts';
import { localOf, type RideTurn, refuses, rideTurns, takeRideTurn, writeAs } from '../../trip/localTurns.ts';
import { jumpAhead, phoneFix, setSpeed, speedOf } from '../../trip/phones.ts';
import { pendingChange } from '../../trip/proposals.ts';
import { jobOf } from '../../trip/rides.ts';
import { isActive, type Job, jobs, type User, users } from '../../world.ts';
import { parcelPart } from './parcels.ts';
import { searching } from './searching.ts';

/** One person plays both sides: the car drives by itself, and nobody waits for a clock. */
export const desk: Desk = {
  decisions: () => [...openFares().map(openFare), ...[...jobs.values()].filter(openCharge).map(openPayment)],
  underWay: () =>
    [...jobs.values()].filter(isActive).map((job) => ({ id: job.id, at: job.created_at, show: card(job) })),
};

function openFare(job: Job): Entry {
  const email = users.get(job.rider_user_id)?.email;
  const decide = (text: string, decision: string) =>
    button(text, '/local/reviews', { email, subject: 'fare', decision });
  const show = html`
    <b>The fare of a ride that ended early</b> of ${email}<br />
    <small>${wayOf(job)}</small>
    <p>${decide('Charge the way that was driven', 'approve')} ${decide('Charge nothing', 'reject')}</p>`;
  return { id: `fare-${job.id}`, at: job.ended_early_at ?? job.updated_at, show };
}

/** Whoever sits here is the bank, too: before a ride, or for what it cost more than was paid. */
function openPayment(job: Job): Entry {
  const rider = users.get(job.rider_user_id);
  const show = html`
    <b>A card payment</b> of ${called(rider)}<br />
    <small>${wayOf(job)}</small>
    <p>${hurry('Confirm it', rider, 'pay')} ${hurry('Decline it', rider, 'decline')}</p>`;
  return { id: `payment-${job.id}`, at: openCharge(job)?.asked_at ?? job.updated_at, show };
}

const wayOf = ({ pickup_address, dropoff_address }: Job) => `${pickup_address} → ${dropoff_address}`;

function card(job: Job): Html {
  const rider = users.get(job.rider_user_id);
  const driver = users.get(job.driver_user_id ?? '');
  const parcel = deliveries.get(job.id)?.parcel;
  const pin = pinOf(job);
  return html`
    <b>${parcel ? parcel.parcel_description : 'Ride'}</b> of ${called(rider)}<br />
    <small>${wayOf(job)}</small>
    ${driver ? html`<p>${called(driver)} ${doing(job)}.</p>` : ''}
    ${pin ? html`<p>${parcel ? 'The sender' : 'The rider'} says the PIN <code>${pin.code}</code></p>` : ''}
    ${driver ? driveButtons(driver) : searching(job)}
    ${parcel ? parcelPart(job) : driver ? more(job, rider) : ''}`;
}

/** What the driver of this ride does, and whom everybody waits for. */
function doing(job: Job): string {
  if (openCharge(job)) return 'waits for the bank to confirm the card payment';
  if (pendingChange(job)) return 'waits until both have agreed to another way';
  if (job.start_pin_verified_at && job.job_status !== 'IN_PROGRESS') return 'knows the PIN and starts next';
  return steps[job.job_status] ?? '';
}
const steps: Partial<Record<Job['job_status'], string>> = {
  DRIVER_ASSIGNED: 'has accepted and sets out next',
  DRIVER_EN_ROUTE: 'is on the way to the pickup',
  DRIVER_ARRIVED: 'waits at the pickup; the rider reveals the PIN next',
  WAITING_FOR_VERIFICATION: 'waits at the pickup and types the PIN next',
  IN_PROGRESS: 'drives to the destination',
};

/** What the other side, time or the bank might do. */
function more(job: Job, rider: User | undefined): Html {
  const other = localOf(job);
  const started = job.job_status === 'IN_PROGRESS';
  const turn = (text: string, name: RideTurn, pressed?: boolean) =>
    button(text, `/local/rides/${job.id}/turn`, { turn: name }, { pressed });
  return html`<details>
    <summary>What else can happen</summary>
    ${other && !started ? turn(`${other.displayName} cancels`, 'cancel') : ''}
    ${
      other && !started
        ? button(
            `${other.displayName} writes…`,
            `/local/rides/${job.id}/message`,
            {},
            { asks: { question: 'What do they write?', as: 'text', hint: 'I wait at the gate.' } },
          )
        : ''
    }
    ${other ? turn(`${other.displayName} asks for a stop`, 'stop') : ''}
    ${other ? turn(`${other.displayName} refuses other ways`, 'refuse', refuses(job)) : ''}
    ${other && started ? turn(`${other.displayName} ends the ride here`, 'end') : ''}
    ${job.driver_arrived_at && !started ? hurry('Wait ten minutes at the door', rider, 'wait') : ''}
    ${started ? hurry('Pay a toll of R15', rider, 'toll') : ''}
  </details>`;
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

  // What the service's own rider or driver does beside what they do by themselves.
  route('POST', '/local/rides/:id/turn', ({ params, json }) => {
    takeRideTurn(jobOf(params.id), read(picklist(rideTurns), json.turn));
    return {};
  }),
  route('POST', '/local/rides/:id/message', ({ params, json }) =>
    writeAs(jobOf(params.id), String(json.text)),
  ),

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
