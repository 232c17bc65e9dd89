import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../core/fakeBackend';
import { requestScreenRefresh } from '../core/screenRefresh';
import { LayerHost } from '../ui/layers/LayerHost';
import { breakdownCanClose, breakdownReceipt, type CourierBreakdown } from './breakdown';
import { DeliveryHost } from './DeliveryHost';
import { brokenDown, cash, delivery, parcel } from './sampleDelivery';

jest.mock('../maps/location', () => ({
  currentFix: async () => {
    throw new Error('No position.');
  },
}));
jest.mock('../maps/RideMap', () => ({ RideMap: () => null }));

const settled: CourierBreakdown = {
  ...brokenDown,
  return_verified: true,
  return_completed: true,
  refund_declared: true,
  refund_confirmed: true,
  cash_refunded_cents: 605,
  net_cash_collected_cents: 0,
};
const unpaid = { refund_required: false, cash_refund_due_cents: 0, cash_refunded_cents: 0 };

test.each<[string, Partial<CourierBreakdown>, boolean]>([
  ['the refund has arrived', {}, true],
  ['nobody had paid', { ...unpaid, refund_declared: false, refund_confirmed: false }, true],
  ['the parcel is still on its way', { return_verified: false }, false],
  ['only the driver speaks of a refund', { refund_confirmed: false }, false],
  ['part of the cash is missing', { cash_refunded_cents: 600 }, false],
  ['the driver still holds cash', { net_cash_collected_cents: 5 }, false],
  ['cash is due that nobody asks for', { refund_required: false }, false],
  ['no cash is due that is asked for', { cash_refund_due_cents: 0 }, false],
  ['nobody knows what is due', { cash_refund_due_cents: undefined }, false],
])('a breakdown return can be closed or not when %s', (_, changes, closes) => {
  const record = { ...settled, ...changes };
  expect(breakdownCanClose(record)).toBe(closes);
  expect(breakdownReceipt({ ...delivery, job_status: 'COMPLETED' }, record) !== null).toBe(closes);
});

test('a driver’s refund is recorded also where the phone finds no position', async () => {
  AppState.currentState = 'active';
  const path = `/v1/courier/jobs/${delivery.id}`;
  const refund = jest.fn(() => ({}));
  const { api } = fakeBackend({
    'GET /job': { job: { ...delivery, job_status: 'IN_PROGRESS' }, stops: [] },
    [`GET ${path}/cash-status`]: { ...cash, breakdown_reported: true },
    [`GET ${path}/details`]: parcel,
    [`GET ${path}/breakdown`]: { ...brokenDown, return_verified: true },
    'GET /v1/courier/test-access': { ok: true, breakdown_actions_enabled: true },
    [`POST /v1/courier/driver/jobs/${delivery.id}/declare-breakdown-refund`]: refund,
  });
  await render(<DeliveryHost api={api} role="driver" />, { wrapper: LayerHost });
  const box = await screen.findByLabelText('I returned the full cash refund to the original payer.');
  await waitFor(() => expect(box).toBeEnabled());
  await fireEvent.press(box);
  await fireEvent.press(screen.getByLabelText('Record cash refund given'));
  await waitFor(() => expect(refund).toHaveBeenCalledTimes(1));
});

test.each([
  ['rider', /^VURO has put the R6.05 into your wallet/],
  ['driver', /^Keep the R6.05 in cash/],
] as const)(
  'support ended a parcel: its %s reads where the cash is, and confirms no refund',
  async (role, text) => {
    AppState.currentState = 'active';
    const path = `/v1/courier/jobs/${delivery.id}`;
    const { api } = fakeBackend({
      'GET /job': { job: { ...delivery, job_status: 'CANCELLED', cancellation_fee_cents: 0 }, stops: [] },
      [`GET ${path}/cash-status`]: {
        ...cash,
        breakdown_reported: true,
        cash_received_cents: 605,
        support_refund_cents: 605,
      },
      [`GET ${path}/details`]: parcel,
      [`GET ${path}/breakdown`]: { ...brokenDown, return_verified: true, refund_declared: true },
      'GET /v1/courier/test-access': { ok: true, breakdown_actions_enabled: true },
    });
    await render(<DeliveryHost api={api} role={role} />, { wrapper: LayerHost });
    expect(await screen.findByText('Cash paid before: R6.05')).toBeVisible();
    expect(screen.getByText(text)).toBeVisible();
    expect(screen.queryByLabelText('Confirm full cash refund received')).toBeNull();
  },
);

test('the booker confirms the refund that stood there, and no other', async () => {
  AppState.currentState = 'active';
  const record = { ...settled, return_completed: false, refund_confirmed: false };
  const sent: unknown[] = [];
  const path = `/v1/courier/jobs/${delivery.id}`;
  const { api } = fakeBackend({
    'GET /job': { job: { ...delivery, job_status: 'IN_PROGRESS' }, stops: [] },
    [`GET ${path}/cash-status`]: { ...cash, breakdown_reported: true },
    [`GET ${path}/details`]: parcel,
    [`GET ${path}/breakdown`]: () => ({ ...record }),
    'GET /v1/courier/test-access': { ok: true, breakdown_actions_enabled: true },
    [`POST ${path}/confirm-breakdown-refund`]: (body) => {
      sent.push(body);
      return {};
    },
  });
  await render(
    <LayerHost>
      <DeliveryHost api={api} role="rider" />
    </LayerHost>,
  );
  const box = 'I checked that the original payer received the full cash refund.';
  const button = 'Confirm full cash refund received';
  await waitFor(() => expect(screen.getByLabelText(box)).toBeEnabled());
  await fireEvent.press(screen.getByLabelText(box));
  expect(screen.getByLabelText(button)).toBeEnabled();
  record.cash_refund_due_cents = 500;
  await act(async () => requestScreenRefresh());
  await screen.findByText('Check directly with the original cash payer before confirming R5.00.');
  expect(screen.getByLabelText(button)).toBeDisabled();
  await fireEvent.press(screen.getByLabelText(box));
  await fireEvent.press(screen.getByLabelText(button));
  await waitFor(() => expect(sent).toHaveLength(1));
  expect(sent[0]).toMatchObject({ expected_amount_cents: 500, cash_received: true });
});
