import { randomUUID } from 'node:crypto';
import { Refusal } from '../core/refusal.ts';
import { landmarks } from '../map/gazetteer.ts';
import { distance, toSpot } from '../map/ground.ts';
import { type Job, type User, users } from '../world.ts';
import { cancelByRider, cancellationPreview, endEarly, previewEnding, release } from './ending.ts';
import { sendMessage } from './messages.ts';
import { previewChange, submitChange } from './routeChanges.ts';

// What the service's own people never do by themselves, and one side alone can't bring about.

export const rideTurns = ['cancel', 'stop', 'end', 'refuse'] as const;
export type RideTurn = (typeof rideTurns)[number];

/** The rides on which they agree to no other way. */
const refusals = new Set<string>();
export const refuses = (job: Job) => refusals.has(job.id);

/** Whom of this ride's people the service plays. */
export const localOf = (job: Job): User | undefined =>
  [job.driver_user_id, job.rider_user_id].map((id) => users.get(id ?? '')).find((user) => user?.local);

function playedBy(job: Job): User {
  const person = localOf(job);
  if (!person) throw new Refusal(409, 'NOBODY_OF_THE_SERVICE');
  return person;
}

export function takeRideTurn(job: Job, turn: RideTurn) {
  const person = playedBy(job);
  if (turn === 'refuse') refuses(job) ? refusals.delete(job.id) : refusals.add(job.id);
  else if (turn === 'stop') proposeStop(person, job);
  else if (turn === 'end')
    endEarly(job, previewEnding(job, { reason_code: 'OTHER', reason: 'Something came up' }).id);
  else if (person.role === 'DRIVER') release(person, job, { reason_code: 'VEHICLE_ISSUE' });
  else
    cancelByRider(person, job, {
      reason_code: 'CHANGE_OF_PLANS',
      expected_fee_cents: cancellationPreview(job).cancellation_fee_cents,
    });
}

/** At the place that people know and that lies nearest to the destination. */
function proposeStop(person: User, job: Job) {
  const goal = toSpot({ lat: job.dropoff_lat, lng: job.dropoff_lng });
  const away = ([, , lat, lng]: (typeof landmarks)[number]) => distance(goal, toSpot({ lat, lng }));
  const [place] = landmarks
    .filter((each) => away(each) > 100 && !job.stops.some(({ address }) => address === each[0]))
    .toSorted((one, other) => away(one) - away(other));
  if (!place) return;
  const [address, , lat, lng] = place;
  const { route_change } = previewChange(person, job, { add_stop: { address, lat, lng } });
  submitChange(person, job, route_change.id);
}

export const writeAs = (job: Job, body: string) =>
  sendMessage(job, playedBy(job), {
    client_id: randomUUID(),
    assignment_driver_id: job.driver_user_id,
    body,
  });
