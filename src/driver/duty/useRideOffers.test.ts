import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError, lostAnswer } from '../../core/apiError';
import { useAction } from '../../core/useAction';
import type { Offer } from './offer';
import { useRideOffers } from './useRideOffers';

const mockHandled = jest.fn(async (_: readonly string[]) => undefined);
jest.mock('../../device/driverAlerts', () => ({
  announceDriverOffer: async () => undefined,
  clearHandledOffers: (answerable: readonly string[]) => mockHandled(answerable),
}));
jest.mock('../../maps/location', () => ({ currentFix: async () => ({ lat: 0, lng: 0 }) }));

const offer = (id: string) => ({ id, job_id: `job-${id}` }) as Offer;
const both = [offer('a'), offer('b')];

/** The shell around the offers: what the backend answers, and what the driver's next snapshot says. */
async function open(respond: (path: string) => Promise<object>, activeJob: string | null = null) {
  AppState.currentState = 'active';
  const onAccepted = jest.fn();
  const onMissed = jest.fn();
  const api = { request: respond, epoch: 0, session: { user: { id: 'd1' } } } as never;
  const snapshot = { duty: { active_job_id: activeJob }, offers: both as readonly Offer[] };
  const refresh = async () => snapshot as never;
  const { result, rerender } = await renderHook(
    ({ live }: { live: Offer[] }) => {
      const action = useAction();
      const rest = { onOffer: () => undefined, onAccept: () => undefined, onAccepted, onMissed };
      return useRideOffers({ api, action, live, refresh, ...rest });
    },
    { initialProps: { live: both } },
  );
  return { onAccepted, onMissed, snapshot, offers: () => result.current, rerender };
}

const refused = (path: string) =>
  path.endsWith('/accept') ? Promise.reject(new Error('Somebody was faster.')) : Promise.resolve({});

test('an accepted trip opens, and nothing of the old offers lies over it', async () => {
  const { onAccepted, offers } = await open(async (path) =>
    path.endsWith('/accept') ? { job: { id: 'trip' } } : {},
  );
  await act(() => offers().accept(offer('a')));
  expect(onAccepted.mock.calls).toEqual([['trip']]);
  expect(offers().offer).toBeUndefined();
});

test('a trip is the driver’s also when the answer was lost', async () => {
  const { onAccepted, offers } = await open(refused, 'job-a');
  await act(() => offers().accept(offer('a')));
  expect(onAccepted.mock.calls).toEqual([['job-a']]);
  expect(offers().error).toBe('');
});

test('a refusal shows on its own offer only', async () => {
  const { onAccepted, offers, rerender } = await open(refused);
  await act(() => offers().accept(offer('a')));
  expect([offers().offer?.id, offers().error]).toEqual(['a', 'Somebody was faster.']);
  await rerender({ live: [offer('b')] });
  expect(mockHandled).toHaveBeenLastCalledWith(['b']);
  expect([offers().offer?.id, offers().error, offers().rings]).toEqual(['b', '', true]);
  expect(onAccepted).not.toHaveBeenCalled();
});

test('why there is no ride is news for a driver who wanted it, not for one who didn’t', async () => {
  const { offers, onMissed } = await open(async () => {
    throw new ApiError('RIDER_CARD_DECLINED', 409);
  });
  await act(() => offers().decline(offer('a')));
  expect(onMissed).not.toHaveBeenCalled();
  await act(() => offers().accept(offer('a')));
  expect(onMissed.mock.calls).toEqual([[expect.stringMatching(/^The rider’s card was declined/)]]);
});

test('a driver whose acceptance was lost reads that the ride is gone once it is', async () => {
  const { offers, onMissed, snapshot } = await open(async () => {
    throw lostAnswer();
  });
  await act(() => offers().accept(offer('a')));
  expect(onMissed).toHaveBeenLastCalledWith(expect.stringMatching(/^Connection interrupted/));
  snapshot.offers = [offer('b')];
  await act(() => offers().accept(offer('a')));
  expect(onMissed).toHaveBeenLastCalledWith('This ride is no longer available.');
});

test('while one offer is answered, no other takes its place', async () => {
  let answer = (_: object) => {};
  const { offers, rerender } = await open(
    () =>
      new Promise((done) => {
        answer = done;
      }),
  );
  await act(async () => void offers().decline(offer('a')));
  await rerender({ live: [offer('b')] });
  expect(offers().offer).toBeUndefined();
  await act(async () => answer({}));
  expect(offers().offer?.id).toBe('b');
});

test('an offer that was put aside comes back only when the driver asks, and then without a ring', async () => {
  const { offers } = await open(async () => ({}));
  await act(() => offers().minimise('a'));
  expect(offers().offer?.id).toBe('b');
  await act(() => offers().recall?.());
  expect([offers().offer?.id, offers().rings]).toEqual(['a', false]);
});
