import { render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../core/fakeBackend';
import { ParcelNow } from './ParcelNow';
import { brokenDown, cash, delivery } from './sampleDelivery';

test.each([
  ['is on its way back', {}, 'Return to sender', 'Show return PIN'],
  [
    'is back, and its driver waits for a word about the money',
    { return_verified: true, refund_declared: true },
    'Parcel returned · refund check',
    'Confirm the cash refund',
  ],
])('after a breakdown the home tells that the parcel %s', async (_, change, title, next) => {
  AppState.currentState = 'active';
  const path = `GET /v1/courier/jobs/${delivery.id}`;
  const { api } = fakeBackend({
    [`${path}/cash-status`]: { ...cash, breakdown_reported: true },
    [`${path}/breakdown`]: { ...brokenDown, ...change },
  });
  await render(
    <ParcelNow api={api} job={{ ...delivery, job_status: 'IN_PROGRESS' }} onOpen={() => undefined} />,
  );
  await screen.findByText(title);
  screen.getByText(delivery.pickup_address ?? '');
  expect(screen.getAllByRole('button')).toHaveLength(2);
  screen.getByText(next);
});

test('once the recipient has the parcel, no PIN is offered that has served', async () => {
  AppState.currentState = 'active';
  const { api } = fakeBackend({
    [`GET /v1/courier/jobs/${delivery.id}/cash-status`]: { ...cash, delivery_verified: true },
  });
  await render(
    <ParcelNow api={api} job={{ ...delivery, job_status: 'IN_PROGRESS' }} onOpen={() => undefined} />,
  );
  await screen.findByText('Delivered · cash due');
  screen.getByText(delivery.dropoff_address ?? '');
  expect(screen.getAllByRole('button')).toHaveLength(1);
});
