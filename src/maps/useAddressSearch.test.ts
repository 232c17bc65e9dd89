import { act, renderHook, waitFor } from '@testing-library/react-native';
import * as platform from '../platform/location';
import * as permissions from '../platform/permissions';
import { useAddressSearch } from './useAddressSearch';

jest.mock('../platform/location');
jest.mock('../platform/permissions');
const { geocode, reverseGeocode } = jest.mocked(platform);

test.each<[string, () => Promise<{ lat: number; lng: number }[]>, string, string[]]>([
  ['finds nothing', async () => [], 'No matching location was found. Try a more complete address.', []],
  [
    'fails',
    async () => {
      throw new Error('grpc failed');
    },
    'Suggestions are unavailable. You can pinpoint this place on the map.',
    [],
  ],
  [
    'finds a place twice',
    async () => [
      { lat: -26.2, lng: 28 },
      { lat: -26.2001, lng: 28 },
    ],
    '',
    ['Long Street, Rosebank'],
  ],
])('an address search that %s', async (_, find, message, addresses) => {
  jest
    .mocked(permissions.askPermission)
    .mockResolvedValue({ status: 'granted', precise: true, canAsk: true });
  const nowhere = { name: null, streetNumber: null, city: null, region: null };
  reverseGeocode.mockResolvedValue([{ ...nowhere, street: 'Long Street', district: 'Rosebank' }]);
  geocode.mockImplementation(find);
  const { result } = await renderHook(() => useAddressSearch(null, false));
  await act(async () => {
    result.current.setFocused(true);
    result.current.type('long street');
  });
  await waitFor(() => {
    expect(result.current.message).toBe(message);
    expect(result.current.suggestions.map(({ address }) => address)).toEqual(addresses);
  });
});
