/*
 * Follows the unread count of a ride through a chat that is closed, opened and closed again, and
 * listens to what is announced for accessibility. The count comes from a polled ride whose next
 * answer the test sets by hand.
 */
import { act, renderHook } from '@testing-library/react-native';
import { AccessibilityInfo, AppState } from 'react-native';
import { usePolling } from '../../core/usePolling';
import type { JobDetail } from '../tripRecords';
import { useUnread } from './useUnread';

test('a closed chat tells of each new message once, and of none that was read while it was open', async () => {
  jest.useFakeTimers();
  AppState.currentState = 'active';
  const say = jest.spyOn(AccessibilityInfo, 'announceForAccessibility').mockReturnValue();
  let waiting = 0;
  const { result, rerender } = await renderHook(
    ({ open }: { open: boolean }) => {
      const trip = usePolling(async () => ({ unread_messages: waiting }) as unknown as JobDetail, 'j1');
      return useUnread(trip, { role: 'rider', open });
    },
    { initialProps: { open: false } },
  );
  const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  waiting = 1;
  await pass(20_000);
  expect(result.current).toBe(1);
  waiting = 2;
  await pass(20_000);
  // The second announcement gives the whole count of 2, not the one message that was added.
  expect(say.mock.calls).toEqual([['New message from your driver'], ['2 new messages from your driver']]);

  await rerender({ open: true });
  await pass(1000);
  // The ride was last read before the chat was.
  waiting = 0;
  await rerender({ open: false });
  // Closing shows 0 at once, though the last count the ride brought while the chat was closed was
  // 2.
  expect(result.current).toBe(0);
  await pass(20_000);
  waiting = 2;
  await pass(20_000);
  expect(result.current).toBe(2);
  // Counted from the start: two announcements before the chat was opened, and one for the messages
  // that came after it closed.
  expect(say).toHaveBeenCalledTimes(3);
  jest.useRealTimers();
});
