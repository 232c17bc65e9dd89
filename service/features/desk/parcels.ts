import { minValue, number, picklist, pipe } from 'valibot';
import { button, called, type Desk, type Entry } from '../../console.ts';
import { type Html, html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { route } from '../../core/router.ts';
import { confirmRefund } from '../../courier/breakdown.ts';
import { deliveryOf } from '../../courier/cash.ts';
import { endBySupport, settleBySupport } from '../../courier/closing.ts';
import { deliveries, isThere, owed } from '../../courier/deliveries.ts';
import { standingPin } from '../../courier/handover.ts';
import { setTurn, type Turn, turnOf, turns } from '../../courier/locals.ts';
import { endedTrips } from '../../money/earnings.ts';
import { jobOf } from '../../trip/rides.ts';
import { vehicleProblem } from '../../trip/vehicleReviews.ts';
import { type Job, users } from '../../world.ts';

const words = { absent: 'Nobody is there', unpaid: 'Nobody pays', breakdown: 'The car breaks down' };

const asksPart = {
  asks: { question: 'How many rand has the driver been given?', as: 'paid_rand', hint: '20' },
};

const broken = 'COURIER_BREAKDOWN_VEHICLE_REVIEW_REQUIRED';

/** What happens at the two doors of a parcel. */
export function parcelPart(job: Job): Html {
  const pin = standingPin(job, 'delivery') ?? standingPin(job, 'return') ?? standingPin(job, 'breakdown');
  const driver = users.get(job.driver_user_id ?? '');
  const turn = (name: Turn) =>
    button(words[name], `/local/parcels/${job.id}/turn`, { turn: name }, { pressed: turnOf(job) === name });
  const end = (words: string, body = {}, more = {}) =>
    button(words, `/local/parcels/${job.id}/end`, body, more);
  const delivery = deliveryOf(job);
  const { breakdown } = delivery;
  // Only the driver says that the cash went back: support asks its sender.
  const asks = breakdown?.refundGiven && !breakdown.refundConfirmed;
  return html`
    ${pin ? html`<p>Whoever takes the parcel says <code>${pin.code}</code></p>` : ''}
    <p>
      ${driver?.local ? turns.map(turn) : ''}
      ${driver && asks ? end('Support ends it: the sender got the cash back', { refunded: true }) : ''}
      ${driver && isThere(delivery) && owed(delivery) ? end('Support ends it: a part was paid…', {}, asksPart) : ''}
      ${driver ? end(asks ? 'Support ends it: the sender got no cash back' : 'Support ends the delivery') : ''}
    </p>`;
}

function debt(job: Job): Entry {
  const show = html`<b>${rand(owed(deliveryOf(job)))} is owed for a parcel</b> of ${called(users.get(job.rider_user_id))}
    <p>${button('The booker has paid VURO', `/local/parcels/${job.id}/settle`)}</p>`;
  return { id: `owed-${job.id}`, at: job.updated_at, show };
}

const rand = (cents: number) => `R${(cents / 100).toFixed(2)}`;

export const desk: Desk = {
  decisions: () => [
    ...[...deliveries].flatMap(([id, { unpaid }]) => (unpaid ? debt(jobOf(id)) : [])),
    ...[...users.values()]
      .filter((user) => user.role === 'DRIVER' && !user.local && vehicleProblem(user) === broken)
      .map((driver) => ({
        id: `car-${driver.email}`,
        at: endedTrips(driver)[0]?.updated_at ?? driver.createdAt,
        show: html`<b>The car of ${driver.email}</b> has broken down
          <p>
            ${button('It is repaired', '/local/reviews', {
              email: driver.email,
              subject: 'broken-down-vehicle',
              decision: 'approve',
            })}
          </p>`,
      })),
  ],
};

export const routes = [
  route('POST', '/local/parcels/:id/end', ({ params, json }) => {
    const job = jobOf(params.id);
    const part = read(pipe(number(), minValue(0)), Number(json.paid_rand ?? 0));
    if (json.refunded === true) confirmRefund(job, deliveryOf(job).received);
    endBySupport(job, Math.round(part * 100));
    return {};
  }),
  route('POST', '/local/parcels/:id/settle', ({ params }) => {
    settleBySupport(jobOf(params.id));
    return {};
  }),
  route('POST', '/local/parcels/:id/turn', ({ params, json }) => {
    setTurn(jobOf(params.id), read(picklist(turns), json.turn));
    return {};
  }),
];
