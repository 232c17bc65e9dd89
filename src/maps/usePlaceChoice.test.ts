import { act, renderHook } from '@testing-library/react-native';
import { currentFix, type LocationFix, reversePlace } from './location';
import { usePlaceChoice } from './usePlaceChoice';

jest.mock('./location');
const fix: LocationFix = { lat: 1, lng: 1, accuracy_meters: 5, heading_degrees: null, speed_mps: null };
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  jest.useFakeTimers();
  jest.mocked(reversePlace).mockImplementation(async ({ lat }) => `Address ${lat}`);
});

test('a pin that was moved stays, however late the position comes', async () => {
  let arrive = (_: LocationFix) => {};
  jest.mocked(currentFix).mockReturnValue(new Promise((done) => (arrive = done)));
  const { result } = await renderHook(() => usePlaceChoice({ lat: 3, lng: 3, address: 'Home' }));
  await act(async () => void result.current.locate());
  expect(result.current.busy).toBe(true);
  await act(async () => result.current.pin({ lat: 2, lng: 2 }));
  await act(async () => arrive(fix));
  await pass(600);
  expect(result.current).toMatchObject({ place: { lat: 2, lng: 2 }, name: 'Address 2', busy: false });
});

test('a map that opens and a name that is typed drop no position', async () => {
  let arrive = (_: LocationFix) => {};
  jest.mocked(currentFix).mockReturnValue(new Promise((done) => (arrive = done)));
  const { result } = await renderHook(() => usePlaceChoice(null));
  await act(async () => void result.current.locate());
  await act(async () => result.current.rename('My door'));
  await act(async () => result.current.pin({ lat: 9, lng: 9 }));
  await act(async () => arrive(fix));
  await pass(1000);
  expect(result.current).toMatchObject({ place: fix, name: 'My door', busy: false });
});

test('a name that was typed stays, and a tremor of the map is no new place', async () => {
  const { result } = await renderHook(() => usePlaceChoice({ lat: 3, lng: 3, address: 'Home' }));
  await act(async () => result.current.rename('My door'));
  await act(async () => result.current.pin({ lat: 3.0000005, lng: 3 }));
  await pass(1000);
  expect(result.current.name).toBe('My door');
});

test('a position that is found becomes the place, with all that is known of it', async () => {
  jest.mocked(currentFix).mockRejectedValueOnce(new Error()).mockResolvedValueOnce(fix);
  const { result } = await renderHook(() => usePlaceChoice(null));
  await act(() => result.current.locate());
  expect(result.current.error).toBe('Could not find your location. Move the map or try again.');
  await act(() => result.current.locate());
  await pass(600);
  expect(result.current).toMatchObject({ place: fix, center: fix, name: 'Address 1', error: '' });
});
