import type { LiveMap } from '../../maps/tripTracking';
import { callable } from '../../platform/links';
import { liveLine, livePosition } from './liveRide';

const now = Date.parse('2026-07-01T10:00:00Z');
const at = (seconds: number) => new Date(now + seconds * 1000).toISOString();
const line = (points: number) => ({
  type: 'LineString' as const,
  coordinates: Array.from({ length: points }, (): [number, number] => [28, -26]),
});
const live = (position: object = {}, route: object = {}): LiveMap => ({
  job_id: 'j1',
  job_status: 'IN_PROGRESS',
  driver: { location: { lat: -26, lng: 28, recorded_at: at(0), expires_at: at(30), ...position } },
  route: { calculated_at: at(0), estimated_seconds: 600, geometry: line(2), ...route },
});

test.each([
  [{ recorded_at: at(-30) }, true],
  [{ recorded_at: at(-31) }, false],
  [{ recorded_at: at(5) }, true],
  [{ recorded_at: at(6) }, false],
  [{ recorded_at: undefined }, false],
  [{ expires_at: at(0) }, false],
  [{ lat: 91 }, false],
])('whether a driver with %j is where the phone says: %s', (position, counts) => {
  expect(livePosition(live(position), now) !== null).toBe(counts);
});

test.each([
  [{}, { calculated_at: at(-89) }, true],
  [{}, { calculated_at: at(-90) }, false],
  [{}, { geometry: line(20_001) }, false],
  [{}, { geometry: null }, false],
  [{ recorded_at: at(-31) }, {}, false],
])('whether the way is drawn with the position %j and the route %j: %s', (position, route, counts) => {
  expect(liveLine(live(position, route), now) !== null).toBe(counts);
});

test.each([
  ['+27821234567', true],
  ['27821234567', false],
  ['+0821234567', false],
  ['+2782123', false],
  [null, false],
])('%s can be called: %s', (phone, can) => {
  expect(callable(phone)).toBe(can);
});
