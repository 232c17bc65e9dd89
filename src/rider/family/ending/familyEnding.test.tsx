import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../../core/apiClient';
import { fakeBackend } from '../../../core/fakeBackend';
import { useAction } from '../../../core/useAction';
import { ride } from '../../../trip/sampleRide';
import { RiderEndingCard } from '../../pickup/RiderEndingCard';
import { reviewCancellation, reviewEnding } from './endingReview';

const owner = '80000000-0000-4000-8000-000000000000';
const previewId = '10000000-0000-4000-8000-000000000000';
const job = { ...ride, payment_method: 'FAMILY_WALLET' as const };
const path = `/v1/jobs/${ride.id}`;
const reason = { reason_code: 'RIDER_REQUEST', reason: '' };

const fee = { cancellation_fee_cents: 120, driver_compensation_cents: 100 };
const wallet = {
  ...{ contract: 'VURO_FAMILY_CANCELLATION_1', job_id: ride.id, currency: 'ZAR', ...fee },
  ...{ disposition: 'SETTLE_RESERVED', reserved_cents: 500, platform_retained_cents: 20 },
  ...{ returned_cents: 380 as number | null, reason: null as string | null },
  ...{ read_only: true, creation_enabled: false, live_collection_integrated: false },
};
const shown = { ok: true, can_cancel: true, payment_method: 'FAMILY_WALLET', currency: 'ZAR', ...fee };
const free = { cancellation_fee_cents: 0, driver_compensation_cents: 0 };
const cancel = `GET ${path}/family-cancellation-preview`;

test.each([
  ['a fee from the reserved money', {}, {}, true],
  ['one that doesn’t add up', { returned_cents: 381 }, {}, false],
  ['another fee beside it', {}, { cancellation_fee_cents: 0 }, false],
  ['all back, less a fee', { disposition: 'RETURN_ALL' }, {}, false],
  [
    'all back',
    { ...free, disposition: 'RETURN_ALL', platform_retained_cents: 0, returned_cents: 500 },
    free,
    true,
  ],
  ['a review that gives back', { disposition: 'REVIEW_REQUIRED', reason: 'WALLET_REVIEW' }, {}, false],
  [
    'a review',
    { disposition: 'REVIEW_REQUIRED', reason: 'WALLET_REVIEW', returned_cents: null, reserved_cents: 100 },
    {},
    true,
  ],
  ['another ride', { job_id: 'other' }, {}, false],
  ['money that moves', { live_collection_integrated: true }, {}, false],
])('cancelling shows %s: %p', async (_, change, beside, valid) => {
  const answer = { ...shown, ...beside, family_wallet: { ...wallet, ...change } };
  const { api } = fakeBackend({ [cancel]: answer }, owner);
  const review = reviewCancellation({ api, owner, jobId: ride.id }).then(
    () => true,
    (error) => error.message !== 'FAMILY_CANCELLATION_PREVIEW_INVALID' && error,
  );
  expect(await review).toBe(valid);
});

const begun = {
  ...{ id: previewId, job_id: ride.id, actor_role: 'RIDER', reason_code: 'RIDER_REQUEST', reason_text: null },
  ...{ disposition: 'REVIEW_PENDING', expires_at: '2027-03-01T10:00:30Z', fare: null },
};
const ending = {
  ...{ ok: true, contract: 'VURO_FAMILY_EARLY_ENDING_1', user_id: owner, job_id: ride.id },
  ...{ preview_id: previewId, expires_at: '2027-03-01T10:00:30Z', server_time: '2027-03-01T10:00:00Z' },
  ...{ recorded_cents: null, reserved_cents: 500, currency: 'ZAR', review_first: true },
  ...{ payment_confirmed: false, creation_enabled: false, live_collection_integrated: false },
};
test.each([
  [{}, {}, true],
  [{ disposition: 'CALCULATED' }, {}, false],
  [{ reason_text: '' }, {}, false],
  [{}, { reserved_cents: 0 }, false],
  [{}, { server_time: '2027-03-01T09:59:59Z' }, false],
  [{}, { server_time: '2027-03-01T10:00:30Z' }, false],
  [{}, { payment_confirmed: true }, false],
])('ending early begins with %j and goes on with %j: %p', async (first, then, valid) => {
  const answers = {
    [`POST ${path}/ending-preview`]: { ok: true, preview: { ...begun, ...first } },
    [`GET ${path}/family-ending-previews/${previewId}`]: { ...ending, ...then },
  };
  const { api } = fakeBackend(answers, owner);
  const review = reviewEnding({ api, owner, jobId: ride.id }, reason).then(
    () => true,
    (error) => error.message !== 'FAMILY_ENDING_PREVIEW_INVALID' && error,
  );
  expect(await review).toBe(valid);
});

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

function Host({ early = false, ...props }: { api: ApiClient; onDone: () => Promise<void>; early?: boolean }) {
  const action = useAction();
  const at = early ? { ...job, job_status: 'IN_PROGRESS' as const } : job;
  return <RiderEndingCard {...props} job={at} action={action} />;
}

test('a rider confirms what they have just read, and reads it again after a while or an absence', async () => {
  AppState.currentState = 'active';
  const listeners = new Set<(state: 'active' | 'background') => void>();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  });
  const sent: unknown[] = [];
  const { api } = fakeBackend(
    {
      [cancel]: { ...shown, family_wallet: wallet },
      [`POST ${path}/cancel`]: (body) => {
        sent.push(body);
        return { ok: true };
      },
    },
    owner,
  );
  const done = jest.fn(async () => undefined);
  await render(<Host api={api} onDone={done} />);
  await press('Cancel ride');
  await fireEvent.press(screen.getByRole('radio', { name: 'Change of plans' }));
  await press('Review cancellation');
  expect(screen.getByText('R3.80')).toBeOnTheScreen();
  await act(async () => {
    for (const state of ['background', 'active'] as const) for (const tell of [...listeners]) tell(state);
  });
  expect(screen.queryByRole('button', { name: 'Confirm cancellation' })).toBeNull();

  await press('Review cancellation');
  await press('Confirm cancellation');
  expect(sent).toEqual([{ reason_code: 'CHANGE_OF_PLANS', reason: '', expected_fee_cents: 120 }]);
  expect(done).toHaveBeenCalledTimes(1);
  expect(screen.getByRole('button', { name: 'Cancel ride' })).toBeOnTheScreen();
});

test('a ride ends early only by what was reviewed, and after a refusal it is reviewed anew', async () => {
  const reviewed = [previewId, owner];
  const sent: unknown[] = [];
  const asked: unknown[] = [];
  const { api, answers } = fakeBackend(
    {
      [`POST ${path}/ending-preview`]: (body) => {
        asked.push(body);
        return { ok: true, preview: { ...begun, id: reviewed[asked.length - 1] } };
      },
      [`GET ${path}/family-ending-previews/${previewId}`]: ending,
      [`GET ${path}/family-ending-previews/${owner}`]: { ...ending, preview_id: owner },
      [`POST ${path}/end-early`]: 409,
    },
    owner,
  );
  const done = jest.fn(async () => undefined);
  await render(<Host early api={api} onDone={done} />);
  await press('End ride early');
  await fireEvent.press(screen.getByRole('radio', { name: 'I want to finish here' }));
  await press('Review recorded journey');
  expect(screen.getByText('R5.00')).toBeOnTheScreen();
  await press('Confirm early ending');
  expect(screen.queryByRole('button', { name: 'Confirm early ending' })).toBeNull();
  expect(done).toHaveBeenCalledTimes(1);

  answers[`POST ${path}/end-early`] = (body) => {
    sent.push(body);
    return { ok: true };
  };
  await press('Request fare review instead');
  await press('Confirm early ending');
  expect(asked).toEqual([false, true].map((review_only) => ({ ...reason, review_only })));
  expect(sent).toEqual([{ preview_id: owner }]);
  expect(done).toHaveBeenCalledTimes(2);
  expect(screen.getByRole('button', { name: 'End ride early' })).toBeOnTheScreen();
});
