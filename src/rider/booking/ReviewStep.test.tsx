import { act, render, screen, userEvent } from '@testing-library/react-native';
import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { LayerHost } from '../../ui/layers/LayerHost';
import { RiderRidePayment } from '../payments/RiderRidePayment';
import { familyRide, type Plan } from './plan';
import { paymentOf } from './planPayment';
import { createPlanStore, type PlanStore } from './planStore';
import { ReviewFamily } from './ReviewFamily';
import { ReviewStep } from './ReviewStep';
import { pricedPlan, quoteOf, stepOf } from './samplePlan';
import type { ChangePlan } from './step';

jest.mock('./RoutePreview', () => ({ RoutePreview: () => null, RouteSummary: () => null }));

const familyId = '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11';
const families = {
  ok: true,
  contract: 'VURO_FAMILY_RIDES_1',
  user_id: 'u1',
  booking_enabled: true,
  billing_integrated: false,
  live_location_shared: false,
  has_more: false,
  families: [{ id: familyId, label: 'Mokoena', role: 'MEMBER' }, { id: 'odd' }],
};

const cardId = 'aaaaaaaa-0000-4000-8000-000000000001';
const card = { method: 'CARD', cardId, accepted: true, brand: 'VISA', last4: '4081' } as const;
const billing = {
  ok: true,
  provider: 'PAYSTACK',
  environment: 'live',
  wallet_credit_cents: 0,
  cards: [{ id: cardId, last4: '4081', brand: 'visa', reusable: true, active: true }],
  operations: [],
};
const cards = 'GET /v1/paystack/live/billing';

type PageProps = { api: ApiClient; store: PlanStore; choose: ChangePlan; order: () => void };

function Page({ api, store, choose, order }: PageProps) {
  const plan = useSyncExternalStore(store.subscribe, store.get);
  const step = { ...stepOf(), plan, onChange: choose };
  return (
    <ReviewStep
      {...step}
      family={<ReviewFamily {...step} api={api} onNote={store.update} />}
      payment={
        <RiderRidePayment
          api={api}
          owner="u1"
          cardAvailable={plan.quote ? plan.cardOffered : undefined}
          value={paymentOf(plan)}
          onChange={(payment) => choose({ payment })}
          onNote={(payment) => store.update({ payment })}
          onFirstCard={jest.fn()}
        />
      }
      onQuote={jest.fn()}
      onVehicle={jest.fn()}
      onOrder={order}
    />
  );
}

async function open(change: Partial<Plan>, options: object | number = families) {
  AppState.currentState = 'active';
  const store = createPlanStore({ ...pricedPlan, cardOffered: true, ...change });
  const { api, answers } = fakeBackend({ 'GET /v1/me/family/ride-options': options, [cards]: billing });
  const choose = jest.fn(store.update);
  const order = jest.fn();
  await render(<Page {...{ api, store, choose, order }} />, { wrapper: LayerHost });
  await act(async () => undefined);
  return { store, answers, order, choose, user: userEvent.setup() };
}

test('the number of people is confirmed as it stands, and another one has another price', async () => {
  const { store, user } = await open({ passengersConfirmed: false });
  await user.press(screen.getByRole('radio', { name: '2 passengers' }));
  expect(store.get()).toMatchObject({ passengersConfirmed: true, quote: { id: 'q1' } });

  await user.press(screen.getByRole('radio', { name: '3 passengers' }));
  expect(store.get()).toMatchObject({ passengers: 3, quote: null, autoQuote: true });
});

test('a rider who says that they ride alone still pays by the card they chose', async () => {
  const { store, user } = await open({ payment: card, passengersConfirmed: false });
  await user.press(screen.getByRole('radio', { name: '1 passenger' }));
  expect(store.get().payment).toMatchObject({ method: 'CARD', cardId });
});

test('a ride is still paid by card after the cards could not be read once', async () => {
  const { store, answers } = await open({ payment: card });
  answers[cards] = 503;
  await act(async () => requestScreenRefresh());
  expect(store.get().payment).toMatchObject({ method: 'CARD', cardId });
});

test('a ride that is asked for again is paid by the rider’s card, once they agree to it again', async () => {
  const { store, choose } = await open({ payment: { method: 'CARD', cardId: null, accepted: false } });
  expect(store.get().payment).toMatchObject({ method: 'CARD', cardId, accepted: false });
  // A choice would answer the error that says why the last request failed.
  expect(choose).not.toHaveBeenCalled();
});

test('the button names what the order still needs, until it orders the ride', async () => {
  const { order, user } = await open({ payment: { ...card, accepted: false }, passengersConfirmed: false });
  await user.press(screen.getByRole('button', { name: 'Choose passengers' }));
  await user.press(screen.getByRole('radio', { name: '2 passengers' }));
  await user.press(screen.getByRole('button', { name: 'Agree to the card charge' }));
  expect(order).not.toHaveBeenCalled();
  await user.press(screen.getByRole('checkbox', { name: /^I authorise/ }));
  await user.press(screen.getByRole('button', { name: 'Confirm Order' }));
  expect(order).toHaveBeenCalledTimes(1);
});

test.each<[string, Partial<Plan>]>([
  ['No driver · Check again', { quote: quoteOf({ standard_available: false }) }],
  ['Choose another vehicle', { passengers: 4 }],
  ['Choose how you pay', { payment: card, cardOffered: false }],
])('“%s” stands where an order would be refused', async (title, change) => {
  const { order, user } = await open(change);
  await user.press(screen.getByRole('button', { name: title }));
  expect(order).not.toHaveBeenCalled();
});

test('a family’s ride waits for the rider’s consent, and leaves their card for a ride of their own', async () => {
  const { store, user } = await open({ payment: card });
  const press = (role: string, name: string) => user.press(screen.getByRole(role, { name }));
  await press('radio', 'Book with Mokoena');
  expect(store.get()).toMatchObject({
    family: { id: familyId, consent: false, ready: false },
    quote: { id: 'q1' },
  });
  expect(screen.getByRole('radio', { name: 'Cash' })).toBeChecked();
  await press('checkbox', 'Agree to share this trip history and recorded fare');
  expect(store.get().family).toMatchObject({ consent: true, ready: true, fundingReady: true });

  await press('radio', 'Family wallet');
  expect(store.get().family).toMatchObject({ payment: 'FAMILY_WALLET', fundingReady: false });
  await press('button', 'Choose cash instead');
  expect(store.get().family).toMatchObject({ payment: 'CASH', consent: true, fundingReady: true });

  // Chosen anew, it is agreed to anew.
  await press('radio', 'Book with Mokoena');
  expect(store.get().family).toMatchObject({ id: familyId, consent: false, ready: false });

  await press('radio', 'Book with Personal');
  expect(store.get()).toMatchObject({
    family: { id: null, consent: false, ready: true },
    payment: { method: 'CARD', cardId, accepted: false },
  });
});

test('the review of a family’s ride that was not sent comes back and still says why', async () => {
  const family = { id: familyId, consent: true, ready: true, payment: 'CASH', fundingReady: true } as const;
  const { store, choose } = await open({ family });
  expect(store.get().family).toEqual(family);
  // A choice would answer the error.
  expect(choose).not.toHaveBeenCalled();
});

test('a family that couldn’t be read isn’t called unavailable', async () => {
  const { answers } = await open({ family: familyRide(familyId) }, 503);
  expect(screen.getByText(/^Family choices are unavailable/)).toBeOnTheScreen();
  expect(screen.queryByText(/^Your selected Family profile is unavailable/)).toBeNull();
  answers['GET /v1/me/family/ride-options'] = { ...families, families: [] };
  await act(async () => requestScreenRefresh());
  expect(screen.getByText(/^Your selected Family profile is unavailable/)).toBeOnTheScreen();
});
