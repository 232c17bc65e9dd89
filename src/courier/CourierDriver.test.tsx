import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError, lostAnswer } from '../core/apiError';
import { appApi } from '../core/build';
import { requestScreenRefresh } from '../core/screenRefresh';
import { currentFix } from '../maps/location';
import { ago } from '../trip/sampleRide';
import { LayerHost } from '../ui/layers/LayerHost';
import { DeliveryHost } from './DeliveryHost';
import { cash, delivery, parcel } from './sampleDelivery';

jest.mock('../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../maps/location', () => ({ currentFix: jest.fn() }));

type Changes = Record<string, unknown>;
const on = {
  ok: true,
  courier_bookings_enabled: true,
  courier_completion_enabled: true,
  courier_payments_enabled: true,
  unpaid_closure_enabled: true,
  late_cash_collection_enabled: true,
};

/** A driver with a parcel, and a service that tells how far it is. */
async function carry(job: Changes, paid: Changes = {}, { pinVerified = false } = {}) {
  AppState.currentState = 'active';
  jest.mocked(currentFix).mockResolvedValue({} as never);
  const service = {
    job: { ...delivery, ...job } as Changes,
    cash: { ...cash, ...paid } as Changes,
    access: on as Changes,
    fails: undefined as Error | undefined,
    live: {} as Changes,
    sent: [] as { path: string; body: Changes }[],
  };
  const request = async (path: string, method = 'GET', body: Changes = {}) => {
    if (method === 'POST') {
      service.sent.push({ path: path.split('/').at(-1) ?? '', body });
      if (service.fails && !path.endsWith('/location')) throw service.fails;
      return {};
    }
    if (path === '/job') return structuredClone({ job: service.job, stops: [] });
    if (path.endsWith('/live-map')) return service.live;
    if (path.endsWith('/cash-status')) return structuredClone(service.cash);
    if (path.endsWith('/details')) return { ...parcel, delivery_pin_verified: pinVerified };
    return path.endsWith('/test-access') ? service.access : { can_complete: true };
  };
  jest.spyOn(appApi, 'request').mockImplementation(request as never);
  await render(
    <LayerHost>
      <DeliveryHost api={{ request, epoch: 1, session: { user: { id: 'driver' } } } as never} role="driver" />
    </LayerHost>,
  );
  await waitFor(() => expect(screen.getByLabelText('Refresh Courier status')).toBeEnabled());
  return service;
}
const press = async (label: string) => fireEvent.press(await screen.findByLabelText(label));
const panel = 'Map and trip details panel';
const poll = () => act(async () => requestScreenRefresh());
const received = (amount: string) => `I have actually received ${amount} in cash.`;
const button = 'Record cash received';

const waiting = { job_status: 'WAITING_FOR_VERIFICATION' };
const verified = { ...waiting, start_pin_verified_at: '2027-01-01T10:00:00Z' };
test.each<[string, Changes, Changes, string, boolean]>([
  ['the sender’s PIN waits for the booker to ask for it', {}, {}, 'Verify pickup PIN', false],
  ['the sender’s PIN is checked', waiting, {}, 'Verify pickup PIN', true],
  ['a parcel without a PIN stays', waiting, {}, 'Start delivery', false],
  ['an unpaid parcel of a paying sender stays', verified, { cash_payer: 'SENDER' }, 'Start delivery', false],
  ['the recipient pays later', verified, {}, 'Start delivery', true],
])('%s', async (_, job, paid, name, enabled) => {
  await carry(job, paid);
  await press('The sealed parcel matches this booking and my approved cargo limit.');
  const pin = screen.queryByLabelText('Sender’s pickup PIN');
  if (pin) await fireEvent.changeText(pin, '0427');
  await poll();
  if (enabled) expect(screen.getByLabelText(name)).toBeEnabled();
  else expect(screen.getByLabelText(name)).toBeDisabled();
});

test('“too far away” goes and the page opens once the car is at the sender’s door', async () => {
  const service = await carry({ job_status: 'DRIVER_EN_ROUTE' });
  service.fails = new ApiError('DRIVER_TOO_FAR_FROM_STOP', 409);
  await press('Arrived at sender');
  await screen.findByText(/^You are too far away/);
  expect(screen.getByLabelText(panel)).toHaveAccessibilityValue({ text: 'Halfway' });
  const { lat, lng } = { lat: delivery.pickup_lat, lng: delivery.pickup_lng };
  service.live = {
    job_id: delivery.id,
    job_status: 'DRIVER_EN_ROUTE',
    driver: { location: { lat, lng, expires_at: ago(-60) } },
  };
  await poll();
  expect(screen.queryByText(/^You are too far away/)).toBeNull();
  expect(screen.getByLabelText(panel)).toHaveAccessibilityValue({ text: 'Expanded' });
});

test('a PIN stays that is typed while the booker’s request for it becomes known', async () => {
  const service = await carry({});
  await press('The sealed parcel matches this booking and my approved cargo limit.');
  await fireEvent.changeText(screen.getByLabelText('Sender’s pickup PIN'), '0427');
  service.job.job_status = 'WAITING_FOR_VERIFICATION';
  await poll();
  await waitFor(() => expect(screen.getByLabelText('Verify pickup PIN')).toBeEnabled());
});

test('a lost answer is asked for again as the same cash, and another amount is confirmed anew', async () => {
  const service = await carry(
    { job_status: 'IN_PROGRESS' },
    { return_required: true, return_verified: true },
  );
  await press(received('R6.05'));
  service.fails = lostAnswer();
  await press(button);
  await screen.findByRole('alert');
  service.fails = new ApiError('COURIER_UNPAID_AMOUNT_MISMATCH', 409);
  await press(button);
  await screen.findByText('The unpaid balance changed. Refresh the return before confirming.');

  service.fails = undefined;
  Object.assign(service.cash, { amount_cents: 905, remaining_cash_due_cents: 905 });
  await poll();
  expect(await screen.findByLabelText(received('R9.05'))).not.toBeChecked();
  expect(screen.getByLabelText(button)).toBeDisabled();
  await press(received('R9.05'));
  await press(button);
  await waitFor(() => expect(service.sent).toHaveLength(6));
  const confirmed = service.sent.filter(({ path }) => path === 'confirm-return-cash').map(({ body }) => body);
  expect(confirmed.map((body) => body.cash_received_cents)).toEqual([605, 605, 905]);
  expect(confirmed[1]?.request_id).toBe(confirmed[0]?.request_id);
  expect(confirmed[2]?.request_id).not.toBe(confirmed[0]?.request_id);
});

test.each([
  ['at once', true],
  ['only later', false],
])(
  'a step whose answer was lost isn’t said to have failed once it is known %s that it arrived',
  async (_, known) => {
    const service = await carry({ job_status: 'IN_PROGRESS' }, {}, { pinVerified: true });
    service.fails = lostAnswer();
    await press(received('R6.05'));
    service.cash.cash_receipt_confirmed = known;
    await press(button);
    if (!known) await screen.findByRole('alert');
    service.cash.cash_receipt_confirmed = true;
    await poll();
    await waitFor(() => expect(screen.queryByLabelText(button)).toBeNull());
    expect(screen.queryByRole('alert')).toBeNull();
  },
);

test('cash is recorded also where the phone finds no position', async () => {
  const service = await carry({ job_status: 'IN_PROGRESS' }, {}, { pinVerified: true });
  jest.mocked(currentFix).mockRejectedValue(new Error('No position.'));
  await press(received('R6.05'));
  await press(button);
  await waitFor(() => expect(service.sent.map(({ path }) => path)).toEqual(['confirm-cash']));
});

test('nothing is completed for another amount than the one on show', async () => {
  const service = await carry(
    { job_status: 'IN_PROGRESS' },
    { cash_receipt_confirmed: true },
    { pinVerified: true },
  );
  const slide = await screen.findByLabelText('Slide to complete delivery');
  service.cash.amount_cents = 700;
  await fireEvent(slide, 'accessibilityAction', { nativeEvent: { actionName: 'activate' } });
  await screen.findByText('Refresh the cash amount before completing.');
  expect(service.sent.map(({ path }) => path)).toEqual(['location']);
});

test('late cash is recorded off duty, without telling where the driver is', async () => {
  const service = await carry(
    { job_status: 'COMPLETED' },
    { returned_unpaid: true, return_completed: true, unpaid_cents: 300 },
  );
  await press('I received the full unpaid balance in cash.');
  await press('Confirm late cash received');
  await waitFor(() => expect(service.sent).toHaveLength(1));
  expect(service.sent[0]).toMatchObject({
    path: 'collect-return-debt',
    body: { expected_unpaid_cents: 300, confirmation_version: 'VURO_COURIER_LATE_CASH_V1' },
  });
});
