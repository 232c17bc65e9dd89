import { type RideSheetPosition, restingPosition, rideSheetStops } from './rideSheet';

test.each([
  [800, [56, 272, 545]],
  [600, [56, 226, 386]],
  [1000, [70, 340, 745]],
])('on a page %d high the sheet begins at %j', (height, tops) => {
  const { expanded, partial, collapsed } = rideSheetStops(height);
  expect([expanded, partial, collapsed].map((shown) => height - shown)).toEqual(tops);
});

test('a summary in large text gets the room that it needs, below the list’s position', () => {
  expect(rideSheetStops(800, 300).collapsed).toBe(300);
  expect(rideSheetStops(800, 700).collapsed).toBe(528 - 24);
});

test.each<[RideSheetPosition, dy: number, vy: number, RideSheetPosition]>([
  ['partial', -45, 0, 'expanded'],
  ['partial', -10, -0.5, 'expanded'],
  ['partial', -40, 0, 'partial'],
  ['partial', 40, 0, 'partial'],
  ['partial', 45, 0, 'collapsed'],
  ['collapsed', -700, -3, 'partial'],
  ['collapsed', 100, 1, 'collapsed'],
  ['expanded', 700, 3, 'partial'],
  // A drag down that is flicked back up goes up.
  ['partial', 60, -0.5, 'expanded'],
])('from %s, a drag of %d at %d ends in %s', (from, dy, vy, to) => {
  const stops = rideSheetStops(800);
  expect(restingPosition(stops, stops[from] - dy, vy, from)).toBe(to);
});
