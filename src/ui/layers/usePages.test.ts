import { act, renderHook } from '@testing-library/react-native';
import { usePages } from './usePages';

test('pages lie on one another until their way back is taken', async () => {
  const all = ['promotions', 'referrals', 'work'] as const;
  const { result } = await renderHook(() => usePages<(typeof all)[number]>());
  const shown = () => all.filter((page) => result.current.has(page));
  expect(shown()).toEqual([]);
  await act(() => result.current.open('promotions'));
  await act(() => result.current.open('referrals'));
  await act(() => result.current.open('referrals'));
  expect(shown()).toEqual(['promotions', 'referrals']);
  expect(result.current.below('referrals')).toBe('promotions');

  await act(() => result.current.leave('referrals'));
  // Its answer came late: the page is gone already.
  await act(() => result.current.leave('referrals'));
  expect(shown()).toEqual(['promotions']);
  await act(() => result.current.open('work'));
  await act(() => result.current.leave('promotions'));
  expect(shown()).toEqual([]);
});
