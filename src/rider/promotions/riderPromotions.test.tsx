import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { createKeptDraft } from '../../core/sending/keptDraft';
import { LayerHost } from '../../ui/layers/LayerHost';
import type { PromotionsDraft } from './promotionsDraft';
import { RiderPromotions } from './RiderPromotions';

const key = 'vuro.rider.promotions.u1.pending.v1';
const path = '/v1/me/promotion-codes';
const requestId = '6f1d0b52-3c1e-4c53-9a52-0d3b0c1f7a10';
const answer = { ok: true, contract: 'VURO_PROMOTIONS_1', user_id: 'u1' };
const catalogue = {
  ...answer,
  server_time: '2027-01-01T00:00:00Z',
  catalogue_available: true,
  activation_available: true,
  booking_discount_enabled: false,
  referral_rewards_integrated: false,
  campaigns: [],
  codes: [],
};
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

async function open(answers: Parameters<typeof fakeBackend>[0]) {
  const backend = fakeBackend({ 'GET /v1/me/promotions': catalogue, ...answers });
  const draft = createKeptDraft<PromotionsDraft>({ tab: 'Offers', code: '' });
  await render(
    <LayerHost>
      <RiderPromotions api={backend.api} active draft={draft} onBack={jest.fn()} onReferrals={jest.fn()} />
    </LayerHost>,
  );
  return { ...backend, draft };
}

test('a code from an earlier visit is asked about first, and goes out again as the same request', async () => {
  await writeLocalValue(key, JSON.stringify({ owner: 'u1', requestId, code: 'VURO10' }));
  const sent: unknown[] = [];
  const { calls } = await open({
    [`GET ${path}/requests/${requestId}`]: { ...answer, request_id: requestId, found: false, result: null },
    [`POST ${path}/activate`]: (body) => {
      sent.push(body);
      const outcome = { status: 'EXPIRED', already_active: false, booking_discount_applied: false };
      return { ...answer, request_id: requestId, code: 'VURO10', ...outcome };
    },
  });
  expect(screen.getByLabelText('Enter promo code').props.value).toBe('VURO10');
  expect(screen.getByRole('button', { name: 'Apply promo code' })).toBeDisabled();
  await press('Retry saved code activation');
  expect(sent).toEqual([{ request_id: requestId, code: 'VURO10' }]);
  expect(screen.getByText('This promo code has expired.')).toBeVisible();
  expect(screen.getByLabelText('Enter promo code').props.value).toBe('VURO10');
  expect(await readLocalValue(key)).toBeNull();
  // Nothing has changed that would have to be read again.
  expect(calls.filter((call) => call === 'GET /v1/me/promotions')).toHaveLength(1);
});

test('a code that counts once the page has closed isn’t there to be applied again', async () => {
  let arrive = () => {};
  const { draft } = await open({
    [`POST ${path}/activate`]: (sent) =>
      new Promise((done) => {
        const outcome = { status: 'ACTIVATED', already_active: false, booking_discount_applied: false };
        arrive = () => done({ ...answer, ...Object(sent), ...outcome });
      }),
  });
  await fireEvent.press(screen.getByRole('tab', { name: 'Codes' }));
  await fireEvent.changeText(screen.getByLabelText('Enter promo code'), 'VURO10');
  await press('Apply promo code');
  await screen.unmount();
  await act(async () => arrive());
  expect(draft.get().code).toBe('');
});

test('promotions that don’t exist for a rider are no failure', async () => {
  await open({ 'GET /v1/me/promotions': 404 });
  expect(screen.getByText(/^Promotions are not available yet/)).toBeVisible();
  expect(screen.queryByRole('button', { name: 'Retry promotions' })).toBeNull();
});
