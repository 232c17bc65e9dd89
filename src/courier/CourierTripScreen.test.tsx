import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { appApi } from '../core/build';
import { fakeBackend } from '../core/fakeBackend';
import { requestScreenRefresh } from '../core/screenRefresh';
import { tracking } from '../trip/sampleRide';
import { LayerHost } from '../ui/layers/LayerHost';
import { DeliveryHost } from './DeliveryHost';
import { cash, delivery, parcel } from './sampleDelivery';

jest.mock('../maps/RideMap', () => ({ RideMap: () => null }));

test('the booker sees whom to give the parcel, and a PIN that goes with its driver and once it has served', async () => {
  AppState.currentState = 'active';
  const job = { ...delivery };
  const path = `/v1/courier/jobs/${job.id}`;
  const { api } = fakeBackend({
    'GET /job': () => ({ job: { ...job }, stops: [] }),
    [`GET ${path}/cash-status`]: cash,
    // What is in the parcel got lost on the way; its PIN is needed all the same.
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
  jest.spyOn(appApi, 'request').mockResolvedValue({ ...tracking.data, job_status: job.job_status });
  await render(
    <LayerHost>
      <DeliveryHost api={api} role="rider" />
    </LayerHost>,
  );
  await screen.findByText('Thandeka Mokoena');
  screen.getByText(/JR 45 KL GP/);
  await waitFor(() => expect(screen.getByLabelText('Get pickup PIN')).toBeEnabled());
  for (const change of [{ driver_user_id: 'another' }, { start_pin_verified_at: new Date().toISOString() }]) {
    await fireEvent.press(screen.getByLabelText('Get pickup PIN'));
    await screen.findByText('0427');
    Object.assign(job, change);
    await act(async () => requestScreenRefresh());
    await waitFor(() => expect(screen.queryByText('0427')).toBeNull());
  }
  expect(screen.getByLabelText('Get pickup PIN')).toBeDisabled();
});
