import { act, renderHook } from '@testing-library/react-native';
import { type MenuPage, useMenuPages } from './useMenuPages';

test('pages lie on one another until their way back is taken, and the menu opens afresh', async () => {
  const all: MenuPage[] = ['drawer', 'promotions', 'referrals', 'work'];
  const { result, rerender } = await renderHook((token: number) => useMenuPages(token), { initialProps: 0 });
  const shown = () => all.filter((page) => result.current.has(page));
  expect(shown()).toEqual([]);
  await rerender(1);
  await act(() => result.current.open('promotions'));
  await act(() => result.current.open('referrals'));
  await act(() => result.current.open('referrals'));
  expect(shown()).toEqual(['drawer', 'promotions', 'referrals']);
  expect(result.current.below('referrals')).toBe('promotions');

  await act(() => result.current.leave('referrals'));
  // Its answer came late: the page is gone already.
  await act(() => result.current.leave('referrals'));
  expect(shown()).toEqual(['drawer', 'promotions']);
  await rerender(2);
  expect(shown()).toEqual(['drawer']);
  await act(() => result.current.open('work'));
  await act(() => result.current.leave('drawer'));
  expect(shown()).toEqual([]);
  await rerender(0);
  expect(shown()).toEqual([]);
});
