import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { fakeBackend } from '../../core/fakeBackend';
import type { Job } from '../../core/trip';
import type { PaystackTrip } from '../../trip/paystackTrip';
import { LayerHost } from '../../ui/layers/LayerHost';
import { CardCharge } from '../pickup/RideDetailsPage';
import { RiderPaystackFinalCard } from './RiderPaystackFinalCard';
import { RiderPaystackRecoveryCard } from './RiderPaystackRecoveryCard';

const id = 'aaaaaaaa-0000-4000-8000-000000000001';
const billing = {
  ok: true,
  provider: 'PAYSTACK',
  environment: 'live',
  wallet_credit_cents: 0,
  cards: [{ id, last4: '4081', brand: 'visa', reusable: true, active: true }],
  operations: [],
};
const trip = '/v1/paystack/live/trips/j1';
const live = { ok: true, environment: 'live' } as const;

const backend = (answers: Parameters<typeof fakeBackend>[0]) =>
  fakeBackend({ 'GET /v1/paystack/live/billing': billing, ...answers });
async function show(card: ReactElement) {
  AppState.currentState = 'active';
  await render(<LayerHost>{card}</LayerHost>);
  await screen.findByRole('radio');
}
const press = (element: Parameters<typeof fireEvent.press>[0]) => act(async () => fireEvent.press(element));

const accepted =
  'Retry accepted. Vuro will look for a driver again. No charge is sent until a driver accepts.';
const odd = 'The retry response needs review.';
test.each([
  [accepted, { card_id: id, status: 'READY' }],
  [odd, { card_id: id, status: 'CHARGE_PENDING' }],
  [odd, { card_id: 'another', status: 'READY' }],
])('a retry ends with "%s" when the ride’s payment is %j', async (text, booking) => {
  const { api } = backend({ [`POST ${trip}/retry`]: { ...live, booking } });
  const failed = { id: 'o1', state: 'PAYMENT_FAILED' };
  const status = { ...live, booking: { status: 'RELEASED' }, operation: failed };
  await show(
    <RiderPaystackRecoveryCard api={api} jobId="j1" status={status} onChanged={async () => status} />,
  );
  await press(screen.getByRole('checkbox'));
  await press(screen.getByRole('button', { name: 'Retry this ride' }));
  expect(screen.getByText(text)).toBeOnTheScreen();
});

const Searching = ({ api, charge }: { api: ApiClient; charge: PaystackTrip }) => (
  <LayerHost>
    <CardCharge
      api={api}
      job={{ id: 'j1', job_status: 'SEARCHING' } as Job}
      charge={charge}
      onCharge={async () => charge}
    />
  </LayerHost>
);
test('once a retry is accepted, nothing on the page says that the payment failed', async () => {
  const failed = {
    ...live,
    operation: { id: 'o1', state: 'PAYMENT_FAILED' },
    booking: { status: 'RELEASED' },
  };
  const ready = { ...failed, booking: { status: 'READY', card_id: id } };
  const { api, answers } = backend({ [`GET ${trip}`]: failed });
  answers[`POST ${trip}/retry`] = () => {
    answers[`GET ${trip}`] = ready;
    return ready;
  };
  const { rerender } = await render(<Searching api={api} charge={failed} />);
  await press(await screen.findByRole('checkbox'));
  await press(screen.getByRole('button', { name: 'Retry this ride' }));
  await rerender(<Searching api={api} charge={ready} />);
  expect(screen.getByText('Card retry ready')).toBeOnTheScreen();
  expect(screen.queryByText('Card payment failed')).toBeNull();
});

test('a difference whose payment is under way can only be checked', async () => {
  const settlement = { status: 'ADJUSTMENT_REQUIRED', adjustment_due_cents: 1250 };
  const final = { ...live, settlement };
  const { api, answers } = backend({ [`GET ${trip}/final`]: final });
  answers[`POST ${trip}/final-adjustment`] = () => {
    answers[`GET ${trip}/final`] = { ...final, adjustment_operation: { id: 'o2', state: 'UNKNOWN' } };
    throw new TypeError('Network request failed');
  };
  await show(<RiderPaystackFinalCard api={api} jobId="j1" />);
  await press(screen.getByRole('checkbox'));
  await press(screen.getByRole('button', { name: 'Pay final fare difference' }));
  expect(screen.queryByRole('button', { name: 'Pay final fare difference' })).toBeNull();
  expect(screen.getByText(/^The same adjustment is being verified/)).toBeOnTheScreen();
  expect(screen.getByRole('button', { name: 'Check same adjustment' })).toBeOnTheScreen();
});

test('a rider who paid before a driver left, and got no other, reads what comes back', async () => {
  const paid = { ...live, payment_confirmed: true, operation: { id: 'o3', state: 'PAID' } };
  const refund = { state: 'PROCESSED', refund_amount_cents: 8850, cancellation_fee_cents: 0 };
  const { api } = backend({ [`GET ${trip}`]: paid, [`GET ${trip}/refund`]: { ...live, refund } });
  const job = { id: 'j1', job_status: 'NO_DRIVER_FOUND' } as Job;
  await render(<CardCharge api={api} job={job} charge={paid} onCharge={async () => paid} />);
  expect(await screen.findByText('Paystack reports the R88.50 refund as processed.')).toBeOnTheScreen();
});
