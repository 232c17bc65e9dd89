import { appApi } from '../core/build';
import type { Job } from '../core/records/trip';
import { freshTracking, type LiveMap, readLiveMap } from './tripTracking';

const now = 1_000_000_000;
const at = (seconds: number) => new Date(now + seconds * 1000).toISOString();
const job = { id: 'a', job_status: 'IN_PROGRESS' } as Job;
const answer = (expires = 10, calculated = 0): LiveMap => ({
  job_id: 'a',
  job_status: 'IN_PROGRESS',
  driver: { location: { lat: 1, lng: 2, expires_at: at(expires) } },
  route: { calculated_at: at(calculated), geometry: null },
});

test.each<[string, LiveMap, string, string[]]>([
  ['a fresh answer', answer(), '', ['data', 'location', 'route']],
  ['a failed poll', answer(), 'No connection', ['data']],
  ['an expired position', answer(-1), '', ['data']],
  ['a route of 90 seconds ago', answer(10, -90), '', ['data', 'location']],
  ['a route from a clock that is 4 seconds ahead', answer(10, 4), '', ['data', 'location', 'route']],
  ['a route from the far future', answer(10, 6), '', ['data', 'location']],
  ['another job', { ...answer(), job_id: 'b' }, '', []],
  ['an earlier status', { ...answer(), job_status: 'DRIVER_ARRIVED' }, '', []],
])('%s', (_, live, error, kept) => {
  const tracking = freshTracking(job, live, error, now);
  expect(Object.entries(tracking).flatMap(([name, value]) => (value ? [name] : []))).toEqual(kept);
});

test('an odd part hides neither the driver nor the plate', async () => {
  const driver = { name: 'Sipho', vehicle: { registration_number: 'JB 42 KT GP' } };
  const undrawable = { calculated_at: at(0), geometry: { type: 'LineString', coordinates: [[28, -25]] } };
  const odd = { lat: null, lng: null, expires_at: at(10) };
  const request = jest.spyOn(appApi, 'request');
  for (const route of [undrawable, { geometry: null }, 'none']) {
    request.mockResolvedValue({ ...answer(), driver: { ...driver, location: odd }, route });
    expect(await readLiveMap(appApi, 'a')).toMatchObject({ job_id: 'a', driver });
  }
});
