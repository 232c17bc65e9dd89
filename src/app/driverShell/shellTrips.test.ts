import type { Job } from '../../core/records/trip';
import { type DrivenPage, pageOf, pastPage, shownPage, withBegun, withLatest, withLeft } from './shellTrips';

const page = (id: string, cash?: number): DrivenPage => ({ ...pageOf(id), cash });

test.each<[string, DrivenPage[], boolean, string[]]>([
  ['opens by itself', [], false, ['next']],
  ['takes the place of one that left nothing to collect', [page('last', 0)], false, ['next']],
  ['waits until its driver has read what became of the last one', [page('last', 0)], true, ['last', 'next']],
  ['comes after the cash of the last one', [page('last', 8500)], false, ['last', 'next']],
  [
    'comes after the last one also while nobody knows what to collect',
    [page('last')],
    false,
    ['last', 'next'],
  ],
])('a trip that begins %s', (_, last, reading, order) => {
  let pages = withBegun(last, 'next', { reading });
  for (const id of order) {
    expect(shownPage(pages, 'next')?.id).toBe(id);
    pages = withLeft(pages, id, 'next');
  }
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
