import { picklist } from 'valibot';
import { button, type Desk } from '../../console.ts';
import { type Html, html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { route } from '../../core/router.ts';
import { confirmRefund } from '../../courier/breakdown.ts';
import { deliveryOf } from '../../courier/cash.ts';
import { endBySupport } from '../../courier/closing.ts';
import { standingPin } from '../../courier/handover.ts';
import { setTurn, type Turn, turnOf, turns } from '../../courier/locals.ts';
import { endedTrips } from '../../money/earnings.ts';
import { jobOf } from '../../trip/rides.ts';
import { vehicleProblem } from '../../trip/vehicleReviews.ts';
import { type Job, users } from '../../world.ts';

const words = { absent: 'Nobody is there', unpaid: 'Nobody pays', breakdown: 'The car breaks down' };

const broken = 'COURIER_BREAKDOWN_VEHICLE_REVIEW_REQUIRED';

/** What happens at the two doors of a parcel. */
export function parcelPart(job: Job): Html {
  const pin = standingPin(job, 'delivery') ?? standingPin(job, 'return') ?? standingPin(job, 'breakdown');
  const driver = users.get(job.driver_user_id ?? '');
  const turn = (name: Turn) =>
    button(words[name], `/local/parcels/${job.id}/turn`, { turn: name }, { pressed: turnOf(job) === name });
  const end = (words: string, body = {}) => button(words, `/local/parcels/${job.id}/end`, body);
  const { breakdown } = deliveryOf(job);
  // Only the driver says that the cash went back: support asks its sender.
  const asks = breakdown?.refundGiven && !breakdown.refundConfirmed;
  return html`
    ${pin ? html`<p>Whoever takes the parcel says <code>${pin.code}</code></p>` : ''}
    <p>
      ${driver?.local ? turns.map(turn) : ''}
      ${driver && asks ? end('Support ends it: the sender got the cash back', { refunded: true }) : ''}
      ${driver ? end(asks ? 'Support ends it: the sender got no cash back' : 'Support ends the delivery') : ''}
    </p>`;
}

export const desk: Desk = {
  decisions: () =>
    [...users.values()]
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
};

export const routes = [
  route('POST', '/local/parcels/:id/end', ({ params, json }) => {
    const job = jobOf(params.id);
    if (json.refunded === true) confirmRefund(job, deliveryOf(job).received);
    endBySupport(job);
    return {};
  }),
  route('POST', '/local/parcels/:id/turn', ({ params, json }) => {
    setTurn(jobOf(params.id), read(picklist(turns), json.turn));
    return {};
  }),
];
