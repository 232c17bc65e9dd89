import type { Job } from '../../core/records/trip';
import { type DrivenPage, followActiveTrip, pastPage, withLatest } from './shellTrips';

const none = new Set<string>();
const page = (id: string, cash = 0): DrivenPage => ({ id, from: 'home', cash });

test.each([
  ['at the start, a running trip opens without a word', undefined, null, false, none, [true, false]],
  ['one that began by itself opens and is told', null, null, false, none, [true, true]],
  ['also when the last one was left open behind another page', null, page('j0'), false, none, [true, true]],
  ['one that goes on does neither', 'j1', null, false, none, [false, false]],
  ['before who reads of another trip it is only told', null, page('j0'), true, none, [false, true]],
  ['one that is open already is no news', null, page('j1'), true, none, [false, false]],
  ['one that the driver asked for opens at once', null, page('j0'), true, new Set(['j1']), [true, false]],
  ['but after the cash of the last one', null, page('j0', 8500), true, new Set(['j1']), [false, false]],
  ['and so does one that began by itself', null, page('j0', 8500), false, none, [false, true]],
])('%s', (_, before, driven, reading, acceptedByHand, [opens, announced]) => {
  const active = 'j1';
  expect(followActiveTrip({ active, before, driven, reading, acceptedByHand })).toEqual({ opens, announced });
});

test('a past trip takes the place of the page on which it was chosen', () => {
  expect([pastPage('a', 'home').tab, pastPage('a', 'money').tab]).toEqual(['history', 'money']);
});

test('a trip that leaves the first page stays in the list, and every trip is as it was last read', () => {
  const job = (id: string, job_status = 'COMPLETED') => ({ id, job_status }) as Job;
  expect(withLatest([job('c'), job('b')], [job('b', 'IN_PROGRESS'), job('a'), job('older')])).toEqual(
    ['c', 'b', 'a', 'older'].map((id) => job(id)),
  );
});
