import { picklist } from 'valibot';
import { button, type Panel } from '../../console.ts';
import { html } from '../../core/html.ts';
import { read } from '../../core/read.ts';
import { Refusal } from '../../core/refusal.ts';
import { route } from '../../core/router.ts';
import { endBySupport } from '../../courier/closing.ts';
import { deliveries } from '../../courier/deliveries.ts';
import { standingPin } from '../../courier/handover.ts';
import { setTurn, turnOf, turns } from '../../courier/locals.ts';
import { drivesSafely } from '../../trip/vehicleReviews.ts';
import { isActive, type Job, jobs, users } from '../../world.ts';

const words = { absent: 'Nobody is there', unpaid: 'Nobody pays', breakdown: 'The car breaks down' };

/** What happens at the two doors of a parcel, and at the garage. */
export const panel: Panel = {
  title: 'Parcels now',
  first: true,
  draw: () => [
    ...[...jobs.values()].filter((job) => isActive(job) && deliveries.has(job.id)).map(card),
    ...[...users.values()]
      .filter((user) => user.role === 'DRIVER' && !user.local && !drivesSafely(user))
      .map(
        ({ email }) => html`<p>
          The car of ${email} has broken down.
          ${button('It is repaired', '/local/reviews', { email, subject: 'broken-down-vehicle', decision: 'approve' })}
        </p>`,
      ),
  ],
};

function card(job: Job) {
  const pin = standingPin(job, 'delivery') ?? standingPin(job, 'return') ?? standingPin(job, 'breakdown');
  const driver = users.get(job.driver_user_id ?? '');
  return html`<article>
    <b>${deliveries.get(job.id)?.parcel.parcel_description}</b> from ${job.pickup_address} to ${job.dropoff_address}
    ${pin ? html`<p>Whoever takes it says <code>${pin.code}</code></p>` : ''}
    ${
      driver?.local
        ? html`<p>
            ${turns.map((turn) =>
              button(words[turn], `/local/parcels/${job.id}/turn`, { turn }, turnOf(job) === turn),
            )}
          </p>`
        : ''
    }
    ${driver ? html`<p>${button('Support ends the delivery', `/local/parcels/${job.id}/end`, {})}</p>` : ''}
  </article>`;
}

export const routes = [
  route('POST', '/local/parcels/:id/end', ({ params }) => {
    const job = jobs.get(params.id);
    if (!job) throw new Refusal(404, 'JOB_NOT_FOUND');
    endBySupport(job);
    return {};
  }),
  route('POST', '/local/parcels/:id/turn', ({ params, json }) => {
    const job = jobs.get(params.id);
    if (!job) throw new Refusal(404, 'JOB_NOT_FOUND');
    setTurn(job, read(picklist(turns), json.turn));
    return {};
  }),
];
