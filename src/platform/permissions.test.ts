import * as Location from 'expo-location';
import { askPermission } from './permissions';

jest.mock('expo-location');
const read = jest.mocked(Location.getForegroundPermissionsAsync);
const ask = jest.mocked(Location.requestForegroundPermissionsAsync);

test.each([
  ['precise', { status: 'granted', canAskAgain: true, android: { accuracy: 'fine' } }, 0],
  ['never asked', { status: 'undetermined', canAskAgain: true }, 3],
  [
    'approximate, or refused for good',
    { status: 'granted', canAskAgain: true, android: { accuracy: 'coarse' } },
    1,
  ],
])('a permission that is %s', async (_, answer, times) => {
  ask.mockReset().mockResolvedValue(answer as never);
  read.mockResolvedValue(answer as never);
  for (let press = 0; press < 3; press++) await askPermission('location');
  expect(ask).toHaveBeenCalledTimes(times);
});
