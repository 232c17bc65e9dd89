import { act, renderHook } from '@testing-library/react-native';
import type { Answer } from '../../core/apiClient';
import { useOlderTrips } from './useOlderTrips';

const page = (id: string, next_offset: number | null) => ({
  jobs: [{ id, job_status: 'COMPLETED' as const, rider_user_id: 'u1', stops: [] }],
  next_offset,
});

test('older trips follow on the first page, and go when a trip that ends moves them all', async () => {
  const asked: string[] = [];
  let answer: () => void = () => undefined;
  const request = (path: string) => {
    asked.push(path.split('&').at(-1) ?? '');
    return new Promise<Answer>((resolve) => {
      answer = () => resolve(page(`older ${asked.length}`, asked.length === 1 ? 50 : null));
    });
  };
  let first = page('newest', 25);
  const { result, rerender } = await renderHook(() => useOlderTrips({ request } as never, 'u1', first));
  const load = async (meanwhile?: () => Promise<void>) => {
    const loading = result.current.load().catch((error: Error) => error.message);
    await meanwhile?.();
    return act(() => {
      answer();
      return loading;
    });
  };
  const shown = () => [result.current.jobs.map(({ id }) => id), result.current.more];

  await load();
  expect(shown()).toEqual([['older 1'], true]);
  await load();
  expect(shown()).toEqual([['older 1', 'older 2'], false]);
  expect(asked).toEqual(['offset=25', 'offset=50']);

  first = page('just over', 25);
  await rerender(undefined);
  expect(shown()).toEqual([[], true]);
  const late = await load(async () => {
    first = page('over since', 25);
    await rerender(undefined);
  });
  expect(late).toMatch('Your recent trips changed.');
  expect(shown()).toEqual([[], true]);
});
