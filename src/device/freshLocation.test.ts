import { freshLocation } from './freshLocation';

const now = 1_700_000_000_000;
const coords = { latitude: -25.7, longitude: 28.2, accuracy: 8, heading: 90, speed: 12 };

test.each([
  [{ timestamp: now - 20_000 }, true],
  [{ timestamp: now - 20_001 }, false],
  [{ timestamp: now + 5000 }, true],
  [{ timestamp: now + 5001 }, false],
  [{ accuracy: 100 }, true],
  [{ accuracy: 100.5 }, false],
  [{ accuracy: -1 }, false],
  [{ accuracy: null }, false],
  [{ latitude: Number.NaN }, false],
  [{ longitude: 181 }, false],
])('%o is fit: %s', (change, fit) => {
  const { timestamp = now, ...rest } = change as { timestamp?: number };
  expect(freshLocation({ timestamp, coords: { ...coords, ...rest } }, now) !== null).toBe(fit);
});

test.each([
  [{ heading: 359.9, speed: 0 }, 359.9, 0],
  [{ heading: 360, speed: -1 }, null, null],
  [{ heading: -1, speed: null }, null, null],
])('%o is reported as %s and %s', (change, heading_degrees, speed_mps) => {
  const fix = freshLocation({ timestamp: now, coords: { ...coords, ...change } }, now);
  expect(fix).toMatchObject({ heading_degrees, speed_mps });
});
