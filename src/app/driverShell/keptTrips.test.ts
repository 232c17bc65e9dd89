import { act, renderHook } from '@testing-library/react-native';
import { writeLocalValue } from '../../core/localStore';
import * as phone from '../../platform/secureStore';
import { recallTrips, useKeptPages } from './keptTrips';

test('a phone that can’t read its store for a moment keeps the pages that a driver hasn’t left', async () => {
  await writeLocalValue('vuro.driver.trip-page.d1', 'j1 j2');
  const read = jest.spyOn(phone, 'readSecure').mockRejectedValue(new Error('locked'));
  const { result } = await renderHook(() => useKeptPages('d1'));
  await act(async () => {});
  expect(result.current).toMatchObject({ recalled: true, pages: [] });
  read.mockRestore();
  expect(await recallTrips('d1')).toEqual(['j1', 'j2']);
});
