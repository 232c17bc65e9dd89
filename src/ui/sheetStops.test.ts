import { nearestSheet, sheetStops } from './sheetStops';

test.each([
  [[700], [120, 350, 628]],
  [[701], [120, 351, 629]],
  [[300], [120, 152, 228]],
  [[200], [120, 152, 208]],
  [[Number.NaN], [120, 350, 628]],
  [
    [700, 226],
    [226, 350, 628],
  ],
  [
    [400, 120, 200],
    [120, 176, 200],
  ],
] as const)('the stops for %j are %j', ([height, ...more], [map, half, full]) => {
  expect(sheetStops(height, ...more)).toEqual({ map, half, full });
});

test.each([
  ['midway goes to the lower stop', 235, 0, 'map'],
  ['midway goes to the lower stop', 489, 0, 'half'],
  ['a flick down lowers', 600, 2, 'half'],
  ['a flick up lifts', 200, -1, 'half'],
  ['a flick up lifts', 500, -1.5, 'full'],
  ['beyond the end', 900, 0, 'full'],
])('a release rests at the nearest stop: %s', (_, height, velocity, stop) => {
  expect(nearestSheet(700, height, velocity)).toBe(stop);
});
