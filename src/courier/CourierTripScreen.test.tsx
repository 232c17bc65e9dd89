import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { appApi } from '../core/build';
import { fakeBackend } from '../core/fakeBackend';
import type { Job } from '../core/records/trip';
import { requestScreenRefresh } from '../core/screenRefresh';
import { tracking } from '../trip/sampleRide';
import { LayerHost } from '../ui/layers/LayerHost';
import { DeliveryHost } from './DeliveryHost';
import { cash, delivery, parcel } from './sampleDelivery';

jest.mock('../maps/RideMap', () => ({ RideMap: () => null }));

const path = `/v1/courier/jobs/${delivery.id}`;
function service(job: Job, paid: object = {}) {
  AppState.currentState = 'active';
  jest.spyOn(appApi, 'request').mockResolvedValue({ ...tracking.data, job_status: job.job_status });
  return fakeBackend({
    'GET /job': () => ({ job: { ...job }, stops: [] }),
    [`GET ${path}/cash-status`]: { ...cash, ...paid },
    // The answer lacks what is in the parcel. The booker needs the PIN all the same.
    [`GET ${path}/details`]: { ...parcel, details: null },
    'GET /v1/courier/test-access': {
      ok: true,
      courier_bookings_enabled: true,
      courier_completion_enabled: true,
      courier_payments_enabled: true,
    },
    [`POST /v1/jobs/${job.id}/start-pin`]: {
      start_pin: '0427',
      pin_expires_at: new Date(Date.now() + 60_000).toISOString(),
    },
  });
}
const look = () => act(async () => requestScreenRefresh());

test('the booker sees a PIN that goes with its driver and once it has served', async () => {
  const job = { ...delivery };
  const { api, answers } = service(job);
  await render(
    <LayerHost>
      <DeliveryHost api={api} role="rider" />
    </LayerHost>,
  );
  const button = 'Get pickup PIN';
  await waitFor(() => expect(screen.getByLabelText(button)).toBeEnabled());
  answers[`GET ${path}/cash-status`] = 503;
  await look();
  await waitFor(() => expect(screen.getByLabelText(button)).toBeDisabled());
  answers[`GET ${path}/cash-status`] = cash;
  await look();
  for (const change of [{ driver_user_id: 'another' }, { start_pin_verified_at: new Date().toISOString() }]) {
    await waitFor(() => expect(screen.getByLabelText(button)).toBeEnabled());
    await fireEvent.press(screen.getByLabelText(button));
    await screen.findByText('0427');
    Object.assign(job, change);
    await look();
    await waitFor(() => expect(screen.queryByText('0427')).toBeNull());
  }
  expect(screen.queryByLabelText(button)).toBeNull();
});

test('the booker is asked for no PIN once either record says that the recipient has the parcel', async () => {
  const { api, answers } = service({ ...delivery, job_status: 'IN_PROGRESS' });
  await render(<DeliveryHost api={api} role="rider" />, { wrapper: LayerHost });
  await screen.findByLabelText('Show delivery PIN');
  answers[`GET ${path}/cash-status`] = { ...cash, delivery_verified: true, remaining_cash_due_cents: 605 };
  await look();
  await screen.findByText('Delivered · cash due');
  expect(screen.queryByText(/^Share the delivery PIN/)).toBeNull();
});

test('a delivery that was completed earlier is no news to its driver', async () => {
  const done = { delivery_completed: true, cash_receipt_confirmed: true, settlement_status: 'DIRECT_POSTED' };
  const { api } = service({ ...delivery, job_status: 'COMPLETED' }, done);
  const completed = jest.fn();
  await render(
    <LayerHost>
      <DeliveryHost api={api} role="driver" onCompleted={completed} />
    </LayerHost>,
  );
  await screen.findByText('Delivery completed and cash confirmed.');
  expect(completed).not.toHaveBeenCalled();
});

test.each([
  ['rider', 'R25.00 was taken from your Vuro Wallet.'],
  ['driver', 'Your share: R20.00. There is nothing to collect.'],
] as const)('a parcel was called off for a fee: its %s reads where that comes from', async (role, text) => {
  const fee = { cancellation_fee_cents: 2500, final_driver_earnings_cents: 2000 };
  const { api } = service({ ...delivery, job_status: 'CANCELLED', ...fee });
  await render(<DeliveryHost api={api} role={role} />, { wrapper: LayerHost });
  expect(await screen.findByText(text)).toBeVisible();
  expect(screen.queryByText(/^The parcel isn’t back/)).toBeNull();
});

test('whoever reads of a parcel that support ended on the way learns who says where it goes', async () => {
  const { api } = service({ ...delivery, job_status: 'CANCELLED', started_at: '2026-05-04T10:00:00Z' });
  await render(<DeliveryHost api={api} role="driver" />, { wrapper: LayerHost });
  expect(await screen.findByText(/^The parcel isn’t back with its sender/)).toBeVisible();
});

test.each([
  [{}, 1],
  [{ return_required: true }, 0],
  [{ delivered_unpaid: true }, 0],
])('the recipient is said to pay only while they still do: %j', async (paid, told) => {
  const { api } = service({ ...delivery, job_status: 'IN_PROGRESS' }, { ...paid, cash_payer: 'RECIPIENT' });
  await render(<DeliveryHost api={api} role="rider" />, { wrapper: LayerHost });
  await screen.findByText('Cash payment status');
  expect(screen.queryAllByText(/^Recipient pays/)).toHaveLength(told);
});
