import type { Job } from '../../core/trip';
import { followActiveTrip, liveTrip, pastTrip, withLatest } from './shellTrips';

const none = new Set<string>();
const past = pastTrip('old', 'home');

test.each([
  ['at the start, a running trip opens without a word', 'j1', undefined, null, none, [true, false]],
  ['one that began by itself opens and is told', 'j1', null, null, none, [true, true]],
  ['one that goes on does neither', 'j1', 'j1', null, none, [false, false]],
  ['behind an open past trip it is only told', 'j1', null, past, none, [false, true]],
  ['one that is open already is no news', 'j1', null, liveTrip('j1'), new Set(['j1']), [false, false]],
  ['one that the driver asked for is no news', 'j1', null, null, new Set(['j1']), [true, false]],
  ['and it opens also over a past one', 'j1', null, past, new Set(['j1']), [true, false]],
  ['the end of a trip is none', null, 'j1', null, none, [false, false]],
])('%s', (_, active, before, open, acceptedByHand, [opens, announced]) => {
  expect(followActiveTrip({ active, before, open, acceptedByHand })).toEqual({ opens, announced });
});

test('a past trip takes the place of the page on which it was chosen', () => {
  expect([pastTrip('a', 'home').tab, pastTrip('a', 'money').tab]).toEqual(['history', 'money']);
});

test('a trip that leaves the first page stays in the list, and every trip is as it was last read', () => {
  const job = (id: string, job_status = 'COMPLETED') => ({ id, job_status }) as Job;
  expect(withLatest([job('c'), job('b')], [job('b', 'IN_PROGRESS'), job('a'), job('older')])).toEqual(
    ['c', 'b', 'a', 'older'].map((id) => job(id)),
  );
});
