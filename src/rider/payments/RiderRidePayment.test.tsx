import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderRidePayment } from './RiderRidePayment';
import { cashRidePayment } from './ridePayment';

const id = 'aaaaaaaa-0000-4000-8000-000000000001';
const path = 'GET /v1/paystack/live/billing';
const billing = {
  ok: true,
  provider: 'PAYSTACK',
  environment: 'live',
  wallet_credit_cents: 0,
  cards: [
    { id, last4: '4081', brand: 'visa', reusable: true, active: true },
    { id: id.replace('1', '2'), last4: '1117', brand: 'visa', reusable: true, active: false },
  ],
  operations: [],
};

type Props = { api: ApiClient; available?: boolean; onFirstCard?: () => void };
function Review({ api, available, onFirstCard = () => undefined }: Props) {
  const [value, onChange] = useState(cashRidePayment);
  return (
    <LayerHost>
      <RiderRidePayment
        {...{ api, value, onChange, onFirstCard }}
        onNote={onChange}
        owner="u1"
        cardAvailable={available}
      />
    </LayerHost>
  );
}

/** A rider who has chosen the card, and agreed to its charge. */
async function choosing() {
  AppState.currentState = 'active';
  const { api, answers } = fakeBackend({ [path]: billing });
  const { rerender } = await render(<Review api={api} available />);
  const card = await screen.findByRole('radio', { name: 'Pay with card ending 4081' });
  await act(async () => fireEvent.press(card));
  await act(async () => fireEvent.press(screen.getByRole('checkbox')));
  return { answers, offer: (available?: boolean) => rerender(<Review api={api} available={available} />) };
}

test('a card that has run out can’t be chosen, and one that is chosen again is agreed to again', async () => {
  await choosing();
  expect(screen.getAllByRole('radio', { name: /^Pay with card/ })).toHaveLength(1);
  expect(screen.getByRole('checkbox')).toBeChecked();
  await act(async () => fireEvent.press(screen.getByRole('radio', { name: 'Pay with card ending 4081' })));
  expect(screen.getByRole('checkbox')).not.toBeChecked();
});

test('whoever chose a card pays cash only by choosing that', async () => {
  const { answers, offer } = await choosing();
  const cash = () => screen.getByRole('radio', { name: 'Cash' });
  const card = (last4: string) => screen.getByRole('radio', { name: `Pay with card ending ${last4}` });
  // The rider's card stays chosen while a new price is on its way, and when that price takes no cards.
  for (const offered of [undefined, false, true]) {
    await offer(offered);
    const refused = screen.queryByText(/^Card payment is not available for this quote/);
    expect(refused !== null).toBe(offered === false);
  }
  expect(card('4081')).toBeChecked();

  answers[path] = { ...billing, cards: [] };
  await act(async () => requestScreenRefresh());
  expect(cash()).not.toBeChecked();

  // When another card takes the place of a removed one, the rider agrees anew.
  answers[path] = { ...billing, cards: billing.cards.slice(1).map((other) => ({ ...other, active: true })) };
  await act(async () => requestScreenRefresh());
  expect(card('1117')).toBeChecked();
  expect(screen.getByRole('checkbox')).not.toBeChecked();
  await act(async () => fireEvent.press(cash()));
  expect(cash()).toBeChecked();
});

test('a rider’s first card asks once for a price that it can pay', async () => {
  AppState.currentState = 'active';
  const { api, answers } = fakeBackend({ [path]: { ...billing, cards: [] } });
  const onFirstCard = jest.fn();
  await render(<Review api={api} available={false} onFirstCard={onFirstCard} />);
  await screen.findByText('No active saved card yet.');
  expect(onFirstCard).not.toHaveBeenCalled();
  for (const answer of [billing, 503, billing]) {
    answers[path] = answer;
    await act(async () => requestScreenRefresh());
  }
  expect(onFirstCard).toHaveBeenCalledTimes(1);
});
