import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { forgetOutcomes, outcomes } from '../../core/outcomes';
import type { Job } from '../../core/records/trip';
import type { JourneyRatings } from '../../trip/journeyRatings';
import { useRideFeedback } from './useRideFeedback';

const job: Job = {
  id: 'j1',
  stops: [],
  job_status: 'COMPLETED',
  rider_user_id: 'u1',
  driver_user_id: 'd1',
};
const open: JourneyRatings = {
  ok: true,
  job: { id: 'j1', job_status: 'COMPLETED' },
  can_rate: true,
  my_rating: null,
  counterparty_reputation: null,
};
const closed = { ...open, can_rate: false };
const rated: JourneyRatings = {
  ...closed,
  my_rating: {
    id: 'r1',
    job_id: 'j1',
    rater_user_id: 'u1',
    rated_user_id: 'd1',
    rating_type: 'RIDER_RATES_DRIVER',
    score: 5,
    tags: [],
    submitted_at: '2026-07-01T10:00:00Z',
  },
};

/** A rider who has chosen five stars; `reads` is what the ratings are each time they are read again. */
async function afterRide(reads: (JourneyRatings | undefined)[], answer: object | number = {}) {
  AppState.currentState = 'active';
  const { api, calls } = fakeBackend({ 'POST /v1/jobs/j1/rating': answer });
  const props = { api, job, visible: true, state: open, fresh: true, refresh: async () => reads.shift() };
  const page = await renderHook((given: typeof props) => useRideFeedback(given), { initialProps: props });
  const now = () => page.result.current;
  await act(async () => now().onChange({ score: 5, tags: [], comment: 'Thanks' }));
  return {
    api,
    calls,
    props,
    now,
    submit: () => act(async () => now().onSubmit()),
    check: () => act(async () => now().onCheck()),
    show: (visible: boolean) => page.rerender({ ...props, visible }),
  };
}

const saved = { error: '', uncertain: false, rating: { id: 'r1' } };
const unsure = {
  error: 'The submission result is not confirmed. Check feedback status before trying again.',
  uncertain: true,
  canSubmit: false,
};
const refused = {
  error: 'Feedback was not saved. Your changes are still here; review them and try again.',
  uncertain: false,
  canSubmit: true,
};
test.each<[string, object | number, JourneyRatings | undefined, object]>([
  ['was saved', {}, rated, saved],
  ['was saved though its answer was lost', 500, rated, saved],
  ['cannot be read back', {}, undefined, unsure],
  ['may yet be saved', 500, open, unsure],
  ['was refused', 400, open, refused],
  ['was refused, as far as one can tell', 400, undefined, unsure],
])('a rating that %s', async (_, answer, after, shown) => {
  const { now, submit } = await afterRide([open, after], answer);
  await submit();
  expect(now()).toMatchObject({ ...shown, feedback: { score: 5, comment: 'Thanks' } });
});

test.each<[string, JourneyRatings | undefined, string]>([
  ['has a rating from another phone', rated, ''],
  ['can no longer be rated', closed, 'Refresh the trip before submitting feedback.'],
  ['is out of reach', undefined, 'Refresh the trip before submitting feedback.'],
])('nothing is sent for a ride that %s', async (_, before, error) => {
  const { calls, now, submit } = await afterRide([before]);
  await submit();
  expect(calls).toEqual([]);
  expect(now()).toMatchObject({ error, rating: before?.my_rating ?? null });
});

test.each<[string, number | object, JourneyRatings | undefined, RegExp]>([
  ['was saved', {}, rated, /^Your 5-star rating has been saved/],
  ['was refused', 400, open, /^Feedback was not saved/],
  ['may have been lost', 500, undefined, /^The submission result is not confirmed/],
])('whoever leaves while their rating is sent hears that it %s', async (_, answer, after, text) => {
  let read: (ratings: JourneyRatings | undefined) => void = () => undefined;
  const page = await afterRide([], answer);
  const reads = [
    async () => open,
    () => new Promise<JourneyRatings | undefined>((resolve) => (read = resolve)),
  ];
  page.props.refresh = () => reads.shift()?.() ?? Promise.resolve(undefined);
  await page.show(true);
  await page.submit();
  await page.show(false);
  await act(async () => read(after));
  expect(outcomes.get()).toEqual([expect.objectContaining({ text: expect.stringMatching(text) })]);
  await act(async () => forgetOutcomes());
});

test.each<[string, (page: Awaited<ReturnType<typeof afterRide>>) => unknown]>([
  ['the page was closed', ({ show }) => show(false)],
  ['somebody else signed in', ({ api }) => api.clear()],
  ['the app was left', () => (AppState.currentState = 'background')],
])('nothing is sent once %s', async (_, meanwhile) => {
  let send: (ratings: JourneyRatings) => void = () => undefined;
  const page = await afterRide([]);
  page.props.refresh = () => new Promise((resolve) => (send = resolve));
  await page.show(true);
  await page.submit();
  await meanwhile(page);
  await act(async () => send(open));
  expect(page.calls).toEqual([]);
  expect(page.now()).toMatchObject({ busy: false, error: '' });
});

test('an open outcome is settled by a check', async () => {
  const { now, submit, check } = await afterRide([open, undefined, undefined, closed, open]);
  await submit();
  await check();
  expect(now()).toMatchObject({
    uncertain: true,
    error: 'Feedback status is unavailable. Check again before submitting.',
  });
  await check();
  expect(now()).toMatchObject({ uncertain: true, error: 'Feedback is not available for this trip.' });
  await check();
  expect(now()).toMatchObject({ uncertain: false, error: '', canSubmit: true });
});
