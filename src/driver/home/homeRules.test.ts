import { carMarkers, isFresh } from './carPosition';
import { destinationDetail, type HomeInsights, ratingLabel, scheduledLabel } from './homeAnswers';
import { type HomeSheetPosition, homeSnap, homeStops } from './homeSheet';

test.each([
  [700, 74, [104, 252, 614]],
  [800, 120, [104, 252, 668]],
  [400, 74, [104, 242, 314]],
  [200, 74, [104, 173, 245]],
  [640, 50, [104, 252, 558]],
])('a home %s high under a header of %s has its stops at %s', (height, header, stops) => {
  expect(Object.values(homeStops(height, header))).toEqual(stops);
});

test('the home rises for what has to show, and leaves some map', () => {
  expect([0, 148, 200, 900].map((content) => homeStops(700, 74, content).collapsed)).toEqual([
    252, 252, 304, 542,
  ]);
});

test.each<[HomeSheetPosition, number, number, HomeSheetPosition]>([
  ['collapsed', -181, 0, 'collapsed'],
  ['collapsed', -182, 0, 'expanded'],
  ['collapsed', 74, 0, 'collapsed'],
  ['collapsed', 75, 0, 'immersive'],
  ['expanded', 0, 1, 'expanded'],
  ['expanded', 10, 3, 'collapsed'],
  ['immersive', 0, -1.2, 'collapsed'],
])('from %s, a drag of %s let go at %s comes to rest %s', (from, dy, vy, to) => {
  expect(homeSnap(homeStops(700, 74), from, dy, vy)).toBe(to);
});

test('the car leaves the map once its position is half a minute old', () => {
  const now = Date.now();
  const car = (age: number) => ({ lat: 0, lng: 0, recorded_at: new Date(now - age).toISOString() });
  expect([29_000, 30_000].map((age) => isFresh(car(age), now))).toEqual([true, false]);
  expect(carMarkers(car(0))).toMatchObject([{ expires_at: new Date(now + 30_000).toISOString() }]);
  expect(carMarkers({ lat: 0, lng: 0, recorded_at: 'now' })).toEqual([]);
});

test.each<[HomeInsights, string, string]>([
  [{}, '—', 'Checking rides…'],
  [{ rating: {}, scheduled_rides: { items: [] } }, 'No ratings yet', 'No upcoming rides'],
  [
    { rating: { average: 4.8 }, scheduled_rides: { items: [1], has_more: true } },
    '★ 4.8',
    '1+ upcoming rides',
  ],
])('%j reads %s and %s', (insights, rating, rides) => {
  expect([ratingLabel(insights), scheduledLabel(insights)]).toEqual([rating, rides]);
});

test.each([
  ['AUTO_HOME', 61, '2 min driving time remaining'],
  ['AUTO_HOME', 0, '0 min driving time remaining'],
  ['AUTO_HOME', null, 'Destination filter active'],
  ['MANUAL', 61, 'Destination filter active'],
])('a destination set %s with %s seconds left reads %s', (mode, remaining_seconds, text) => {
  const active = { mode, label: 'Home', point: { address: '', lat: 0, lng: 0 } };
  expect(destinationDetail({ active, remaining_seconds })).toBe(text);
});
