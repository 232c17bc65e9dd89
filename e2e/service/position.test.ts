import { expect, test } from '@playwright/test';
import { readPosition } from '../../src/platform/location.web.ts';

const hatfield = { latitude: -25.7487, longitude: 28.238, accuracy: 10, heading: null, speed: null };

test('a browser that once said where it is may be slow about it, and is not taken for elsewhere', async () => {
  let takes = 100;
  const getCurrentPosition: Geolocation['getCurrentPosition'] = (found, fail, options) => {
    if (takes <= Number(options?.timeout)) found({ coords: hatfield } as GeolocationPosition);
    else fail?.({ code: 3 } as GeolocationPositionError);
  };
  Object.defineProperty(navigator, 'geolocation', { value: { getCurrentPosition } });

  expect(await readPosition()).toMatchObject({ lat: hatfield.latitude });
  takes = 9000;
  expect(await readPosition()).toMatchObject({ lat: hatfield.latitude });
  takes = 60_000;
  await expect(readPosition()).rejects.toMatchObject({ code: 3 });
});
