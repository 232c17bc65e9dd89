import { act, render, screen, userEvent } from '@testing-library/react-native';
import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { LayerHost } from '../../ui/layers/LayerHost';
import type { Plan } from './plan';
import { now, offer, pricedPlan, quoteOf, tiers } from './planFixture';
import { createPlanStore, type PlanStore } from './planStore';
import { ReviewStep } from './ReviewStep';
import type { Planner } from './useBooking';

jest.mock('./RoutePreview', () => ({ RoutePreview: () => null, RouteSummary: () => null }));

const cardId = 'aaaaaaaa-0000-4000-8000-000000000001';
const path = 'GET /v1/paystack/live/billing';
const billing = {
  ok: true,
  provider: 'PAYSTACK',
  environment: 'live',
  wallet_credit_cents: 0,
  cards: [{ id: cardId, last4: '4081', brand: 'visa', reusable: true, active: true }],
  operations: [],
};

function Page({ planner, store }: { planner: Planner; store: PlanStore }) {
  const plan = useSyncExternalStore(store.subscribe, store.get);
  return <ReviewStep planner={{ ...planner, plan }} />;
}

/** A rider who has chosen a card, and reviews the ride. */
async function review(change: Partial<Plan> = {}) {
  AppState.currentState = 'active';
  const payment = { method: 'CARD', cardId, accepted: true, brand: 'VISA', last4: '4081' } as const;
  const store = createPlanStore({ ...pricedPlan, cardOffered: true, payment, ...change });
  const { api, answers } = fakeBackend({ [path]: billing });
  const planner = {
    api,
    owner: 'u1',
    tier: tiers.find(({ code }) => code === 'COMFORT'),
    offer,
    estimates: {},
    service: { catalogue: {} },
    serverNow: () => now,
    change: store.update,
    note: store.update,
    quote: async () =>
      store.update(({ passengers }) => ({
        quote: quoteOf({ id: 'q2', passenger_count: passengers }),
        cardOffered: true,
      })),
  } as unknown as Planner;
  await render(<Page planner={planner} store={store} />, { wrapper: LayerHost });
  await act(async () => undefined);
  return { store, answers };
}

test.failing('a rider who says that they ride alone still pays by the card they chose', async () => {
  const { store } = await review({ passengersConfirmed: false });
  await userEvent.press(screen.getByRole('radio', { name: '1 passenger' }));
  expect(store.get().payment).toMatchObject({ method: 'CARD', cardId });
});

test.failing('a ride is still paid by card after the cards could not be read once', async () => {
  const { store, answers } = await review();
  answers[path] = 503;
  await act(async () => requestScreenRefresh());
  expect(store.get().payment).toMatchObject({ method: 'CARD', cardId });
});
