import { AppState } from 'react-native';
import { learnServiceTime } from '../core/serviceTime';
import * as phone from '../platform/location';
import * as permissions from '../platform/permissions';
import {
  currentFix,
  findNamedPlaces,
  findPlaces,
  reverseAddress,
  reversePlace,
  suggestPlaces,
} from './location';

jest.mock('../platform/location');
jest.mock('../platform/permissions');
const { readPosition, geocode, reverseGeocode } = jest.mocked(phone);
const askPermission = jest.mocked(permissions.askPermission);

const address = { name: null, streetNumber: null, street: null, district: null, city: null, region: null };
const here = { lat: -25.7, lng: 28.1 };

beforeEach(() => {
  jest.clearAllMocks();
  jest.useFakeTimers({ now: 1_000_000 });
  AppState.currentState = 'active';
  askPermission.mockResolvedValue({ status: 'granted', precise: true, canAsk: false });
});

const position = { ...here, accuracy: 100, heading: 0, speed: null, takenAt: 980_000 };

test('who declines Android’s more exact search is found without it, and is asked once only', async () => {
  const declined = new Error('Call to function has been rejected.');
  readPosition.mockImplementation(async (how) => {
    if (how?.quietly) return position;
    throw declined;
  });
  expect(await currentFix()).toMatchObject(here);
  expect(await currentFix()).toMatchObject(here);
  expect(readPosition.mock.calls).toEqual([[{ quietly: false }], [{ quietly: true }], [{ quietly: true }]]);
  readPosition.mockRejectedValue(declined);
  await expect(currentFix()).rejects.toThrow(/^Your phone can’t tell where you are/);
});

test('a fix carries what the backend takes', async () => {
  readPosition.mockResolvedValue({ ...position, heading: -1 });
  expect(await currentFix()).toEqual({
    ...here,
    accuracy_meters: 100,
    heading_degrees: null,
    speed_mps: null,
  });
});

test.each([
  ['too old', { takenAt: 979_999 }, 'A fresh location is needed while this app is open.'],
  ['too rough', { accuracy: 100.5 }, /^GPS accuracy is too low/],
  ['of unknown accuracy', { accuracy: null }, /^GPS accuracy is too low/],
])('a position that is %s is no fix', async (_, flaw, text) => {
  readPosition.mockResolvedValue({ ...position, ...flaw });
  await expect(currentFix()).rejects.toThrow(text);
});

test('a fix fails without permission, after 18 seconds, and when the app was left', async () => {
  askPermission.mockResolvedValueOnce({ status: 'denied', precise: true, canAsk: false });
  await expect(currentFix()).rejects.toThrow('Allow location access in phone settings to use this feature.');
  readPosition.mockReturnValueOnce(new Promise(() => undefined));
  const waiting = expect(currentFix()).rejects.toThrow(/^A fresh GPS position is taking too long/);
  await jest.advanceTimersByTimeAsync(18_000);
  await waiting;
  readPosition.mockResolvedValue(position);
  AppState.currentState = 'background';
  await expect(currentFix()).rejects.toThrow('A fresh location is needed while this app is open.');
});

test('who refused is not asked again by what asks all the time, only by a press', async () => {
  const denied = { status: 'denied', precise: true, canAsk: true } as const;
  jest.mocked(permissions.readPermission).mockResolvedValue(denied);
  await expect(currentFix({ quietly: true })).rejects.toThrow(/^Allow location access/);
  expect(askPermission).not.toHaveBeenCalled();
  readPosition.mockResolvedValue(position);
  await currentFix();
  expect(askPermission).toHaveBeenCalled();
});

test('who allows only an approximate position is told so', async () => {
  askPermission.mockResolvedValue({ status: 'granted', precise: false, canAsk: false });
  readPosition.mockResolvedValue({ ...position, accuracy: 2000 });
  await expect(currentFix()).rejects.toThrow(/only your approximate position/);
});

test.each([
  [
    {
      streetNumber: '12',
      street: 'Church Street',
      district: 'Pretoria',
      city: 'Pretoria',
      region: 'Gauteng',
    },
    '12 Church Street, Pretoria, Gauteng',
  ],
  [{ name: 'Union Buildings', city: 'Pretoria' }, 'Union Buildings, Pretoria'],
])('an address line has no gaps and no repetitions', async (parts, line) => {
  reverseGeocode.mockResolvedValue([{ ...address, ...parts }]);
  expect(await reversePlace(here)).toBe(line);
});

test('a slow or failed lookup names the own position "Current location"', async () => {
  reverseGeocode.mockReturnValueOnce(new Promise(() => undefined));
  const slow = reverseAddress(here);
  await jest.advanceTimersByTimeAsync(1800);
  expect(await slow).toBe('Current location');
  reverseGeocode.mockResolvedValueOnce([]);
  expect(await reverseAddress(here)).toBe('Current location');
});

test('a geocoder that never answers ends the search', async () => {
  geocode.mockReturnValue(new Promise(() => undefined));
  const search = expect(findPlaces('church')).rejects.toThrow(/^No matching location was found/);
  await jest.advanceTimersByTimeAsync(6000);
  await search;
});

test('short texts search nothing, and no search asks whether the phone may tell where it is', async () => {
  expect(await findPlaces(' ab ')).toEqual([]);
  expect(await findNamedPlaces(' ab ')).toEqual([]);
  expect(geocode).not.toHaveBeenCalled();
  geocode.mockResolvedValue([here]);
  reverseGeocode.mockResolvedValue([{ ...address, name: 'Zoo' }]);
  for (const find of [findPlaces, findNamedPlaces, suggestPlaces]) expect(await find('zoo')).toHaveLength(1);
  expect(askPermission).not.toHaveBeenCalled();
});

test('found places keep their order; one without an address is called as it was asked for', async () => {
  geocode.mockResolvedValue([here, { lat: 1, lng: 2 }]);
  reverseGeocode.mockRejectedValueOnce(new Error()).mockResolvedValueOnce([{ ...address, name: 'Zoo' }]);
  expect(await findPlaces(' my zoo ')).toEqual([
    { ...here, address: 'my zoo' },
    { lat: 1, lng: 2, address: 'Zoo' },
  ]);
});

test('named places show a street once, and a place once', async () => {
  geocode.mockResolvedValue([
    { lat: -25.747901, lng: 28 },
    { lat: -25.747904, lng: 28 },
  ]);
  reverseGeocode.mockResolvedValue([
    { ...address, name: 'MAIN ROAD', street: 'Main Road', city: 'Pretoria' },
  ]);
  expect(await findNamedPlaces('main')).toEqual([
    {
      name: 'MAIN ROAD',
      subtitle: 'Pretoria',
      point: { lat: -25.747901, lng: 28, address: 'MAIN ROAD, Pretoria' },
    },
  ]);
});

test('a phone that is minutes fast is found by the satellites, which go right', async () => {
  learnServiceTime(new Date(280_000).toUTCString(), Date.now());
  readPosition.mockResolvedValue({ ...position, takenAt: 275_000 });
  expect(await currentFix()).toMatchObject(here);
});
