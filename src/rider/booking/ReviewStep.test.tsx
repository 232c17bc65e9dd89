import { act, render, screen, userEvent } from '@testing-library/react-native';
import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { LayerHost } from '../../ui/layers/LayerHost';
import type { Plan } from './plan';
import { now, offer, pricedPlan, tiers } from './planFixture';
import { createPlanStore, type PlanStore } from './planStore';
import { ReviewStep } from './ReviewStep';
import type { Planner } from './useBooking';

jest.mock('../payments/RiderRidePayment', () => ({ RiderRidePayment: () => null }));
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

type PageProps = { planner: Partial<Planner>; store: PlanStore };
const Page = ({ planner, store }: PageProps) => {
  const plan = useSyncExternalStore(store.subscribe, store.get);
  return <ReviewStep planner={{ ...planner, plan } as Planner} />;
};

async function open(change: Partial<Plan>) {
  AppState.currentState = 'active';
  const store = createPlanStore({ ...pricedPlan, ...change });
  const [quote, choose] = [jest.fn(), jest.fn()];
  const planner = {
    api: fakeBackend({ 'GET /v1/me/family/ride-options': families }).api,
    tier: tiers.find(({ code }) => code === 'COMFORT'),
    offer,
    estimates: {},
    service: { catalogue: {} },
    serverNow: () => now,
    change(next: Partial<Plan>) {
      choose();
      store.update(next);
    },
    note: store.update,
    quote,
  } as unknown as Planner;
  await render(<Page planner={planner} store={store} />, { wrapper: LayerHost });
  await act(async () => undefined);
  return { store, quote, choose, user: userEvent.setup() };
}

test('the number of people is confirmed as it stands, and another one has another price', async () => {
  const { store, quote, user } = await open({ passengersConfirmed: false });
  await user.press(screen.getByRole('radio', { name: '2 passengers' }));
  expect(store.get()).toMatchObject({ passengersConfirmed: true, quote: { id: 'q1' } });
  expect(quote).not.toHaveBeenCalled();

  await user.press(screen.getByRole('radio', { name: '3 passengers' }));
  expect(store.get()).toMatchObject({ passengers: 3, quote: null });
  expect(quote).toHaveBeenCalledWith('COMFORT', 'review');
});

test('a family’s ride waits for the rider’s consent, and is paid in cash', async () => {
  const { store, user } = await open({ payment: { ...pricedPlan.payment, method: 'CARD' } });
  const press = (role: string, name: string) => user.press(screen.getByRole(role, { name }));
  await press('radio', 'Book with Mokoena');
  expect(store.get()).toMatchObject({
    payment: { method: 'CASH' },
    family: { id: familyId, consent: false, ready: false },
    quote: { id: 'q1' },
  });
  await press('checkbox', 'Agree to share this trip history and recorded fare');
  expect(store.get().family).toMatchObject({ consent: true, ready: true, fundingReady: true });

  await press('radio', 'Family wallet');
  expect(store.get().family).toMatchObject({ payment: 'FAMILY_WALLET', fundingReady: false });
  await press('button', 'Choose cash instead');
  expect(store.get().family).toMatchObject({ payment: 'CASH', consent: true, fundingReady: true });

  await press('radio', 'Book with Personal');
  expect(store.get().family).toMatchObject({ id: null, consent: false, ready: true });
});

test('the review of a family’s ride that was not sent comes back and still says why', async () => {
  const family = { id: familyId, consent: true, ready: true, payment: 'CASH', fundingReady: true } as const;
  const { store, choose } = await open({ family });
  expect(store.get().family).toEqual(family);
  // A choice would answer the error.
  expect(choose).not.toHaveBeenCalled();
});
