import { render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../core/fakeBackend';
import { ParcelNow } from './ParcelNow';
import { brokenDown, cash, delivery } from './sampleDelivery';

test.each([
  ['is on its way back', {}, 'Parcel · Returning after a breakdown', 1],
  ['is back', { return_verified: true }, 'Parcel · Returned after a breakdown', 0],
  [
    'is back, and its driver waits for a word about the money',
    { return_verified: true, refund_declared: true },
    'Parcel · Confirm the cash refund',
    0,
  ],
])('after a breakdown the home tells that the parcel %s', async (_, change, title, pins) => {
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
  expect(screen.queryAllByText('Show return PIN')).toHaveLength(pins);
});
