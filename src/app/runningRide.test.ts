import type { JobStatus } from '../core/records/trip';
import { serviceNow } from '../core/serviceTime';
import { forgetRide, hearFromLists, hearFromPage, rideInReach } from './runningRide';

const lists = (running: string | null) => () => hearFromLists(running);
const page = (job_status: JobStatus, { settles = false, id = 'j1' } = {}) => {
  let leave = () => {};
  const opened = () => {
    leave = hearFromPage({ id, job_status }, { settles });
  };
  return Object.assign(opened, { left: () => leave() });
};
const waits = page('DRIVER_ARRIVED');
const gone = page('CANCELLED');
const owed = page('COMPLETED', { settles: true });
const earlier = page('COMPLETED', { id: 'j0' });

test.each<[string, boolean, boolean, (() => void)[]]>([
  ['the lists tell of a ride', true, true, [lists('j1')]],
  ['its page has heard of it sooner', true, true, [lists(null), page('DRIVER_ASSIGNED')]],
  ['its page hears later that it is over', true, true, [lists('j1'), page('IN_PROGRESS'), lists(null)]],
  ['its driver is still sought', false, false, [page('SEARCHING')]],
  ['it was cancelled on the way', false, false, [page('DRIVER_EN_ROUTE'), gone]],
  ['it was cancelled at the pickup', true, false, [lists('j1'), waits, gone, lists(null), gone.left]],
  ['that happened while its page was closed', true, false, [lists('j1'), waits, waits.left, lists(null)]],
  ['its driver gave it up at the pickup', true, false, [waits, page('SEARCHING')]],
  ['it ended after the pickup', false, false, [waits, page('IN_PROGRESS'), page('COMPLETED')]],
  ['people read what they owe, and look up another', true, true, [owed, earlier, earlier.left]],
  ['they have read it', false, false, [owed, owed.left]],
])('where %s, help is in reach: %s, and a quarter of an hour later: %s', (_, now, later, heard) => {
  forgetRide();
  for (const hear of heard) hear();
  expect(rideInReach()).toBe(now ? 'j1' : null);
  expect(rideInReach(serviceNow() + 15 * 60_000)).toBe(later ? 'j1' : null);
});
