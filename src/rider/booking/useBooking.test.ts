import { act, renderHook, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import type { Job } from '../../core/records/trip';
import { requestScreenRefresh } from '../../core/screenRefresh';
import * as location from '../../maps/location';
import * as permissions from '../../platform/permissions';
import type { BookingProps } from './Booking';
import type { RidePreferences } from './plan';
import { toPrice, toWhereTo } from './planRoute';
import { cleared, pricedPlan, quoteOf, rosebank, sandton, soweto, tiers } from './samplePlan';
import { draftOf, readRiderTripDraft, writeRiderTripDraft } from './tripDraft';
import { useBooking } from './useBooking';

jest.mock('../../maps/location');
jest.mock('../../platform/permissions');
const { currentFix, reverseAddress } = jest.mocked(location);
const { readPermission } = jest.mocked(permissions);

const pricing = {
  base_fare_cents: 0,
  minimum_fare_cents: 0,
  per_km_cents: 0,
  per_minute_cents: 0,
  booking_fee_cents: 0,
};
const fix = { ...soweto, accuracy_meters: 8, heading_degrees: null, speed_mps: null };

let catalogue: Promise<object>;
let security: object | null;
const asked: string[] = [];
const request = async (path: string) => {
  asked.push(path);
  if (path === '/v1/ride-catalogue') return catalogue;
  if (path === '/v1/quotes') return { quote: quoteOf() };
  if (path === '/health/scheduled-rides')
    return {
      enabled: true,
      minimum_lead_minutes: 30,
      maximum_advance_days: 7,
      server_time: new Date().toISOString(),
    };
  if (path.startsWith('/v1/rider/booking-eligibility') && security) return security;
  throw new Error('Nothing else answers here.');
};

beforeEach(() => {
  AppState.currentState = 'active';
  asked.length = 0;
  security = null;
  catalogue = Promise.resolve({ ok: true, tiers: tiers.map((tier) => ({ ...tier, pricing })) });
  readPermission.mockResolvedValue({ status: 'granted', precise: true, canAsk: false });
  currentFix.mockResolvedValue(fix);
  reverseAddress.mockResolvedValue('Current location');
});

const api = { epoch: 1, session: { user: { id: 'u1' } }, request } as unknown as ApiClient;
const open = async (props: Partial<BookingProps> = {}) => {
  const { result } = await renderHook(() => useBooking({ api, ...props } as BookingProps));
  return { now: () => result.current, settle: () => act(async () => undefined) };
};

const job = {
  id: 'j1',
  job_status: 'NO_DRIVER_FOUND',
  pickup_lat: sandton.lat,
  pickup_lng: sandton.lng,
  pickup_address: sandton.address,
  dropoff_lat: rosebank.lat,
  dropoff_lng: rosebank.lng,
  dropoff_address: rosebank.address,
  vehicle_tier_code: 'COMFORT',
  passenger_count: 2,
} as Job;

test('a retried ride is priced as soon as the categories are known', async () => {
  const known = await catalogue;
  let answer = (_: object) => {};
  catalogue = new Promise((done) => {
    answer = done;
  });
  const { now, settle } = await open({ initialTrip: { job, stops: [] }, initialIntent: 'retry' });
  await settle();
  expect(asked).not.toContain('/v1/quotes');
  expect(now().error).toBe('');
  await act(async () => answer(known));
  await waitFor(() => expect(now().plan).toMatchObject({ step: 'ride', quote: { id: 'q1' } }));
});

test('the phone’s position becomes the pickup; a chosen one gives way only where it is entered', async () => {
  const first = await open();
  await first.settle();
  expect(first.now().plan.pickup).toMatchObject({ ...fix, address: 'Current location' });

  let found = (_: typeof fix) => {};
  currentFix.mockReturnValue(
    new Promise((done) => {
      found = done;
    }),
  );
  const { now, settle } = await open();
  await settle();
  await act(async () => now().pickup.choose(sandton));
  await act(async () => found(fix));
  expect(now().plan.pickup).toEqual(sandton);
  expect(now().pickup).toMatchObject({ text: 'Pickup selected manually.', locating: false });

  currentFix.mockResolvedValue(fix);
  await act(() => now().allowLocation());
  await settle();
  expect(now()).toMatchObject({ plan: { pickup: sandton }, pickup: { center: { lat: fix.lat } } });
  await act(async () => now().change({ open: true, field: 'pickup' }));
  await act(() => now().allowLocation());
  await settle();
  expect(now().plan.pickup).toMatchObject({ lat: fix.lat, address: 'Current location' });
});

test('without a pickup the rider is led to it', async () => {
  readPermission.mockResolvedValue({ status: 'denied', precise: false, canAsk: false });
  const { now, settle } = await open();
  await settle();
  await act(async () => now().change({ ...toWhereTo, destination: rosebank, step: 'ride', autoQuote: true }));
  await waitFor(() => expect(now().error).toBe('Choose your pickup before continuing.'));
  expect(now().plan).toMatchObject({ step: 'locations', field: 'pickup', autoQuote: false });
});

test('a price that the service has refused is offered to nobody once more', async () => {
  const props: Partial<BookingProps> = { api };
  const { result, rerender } = await renderHook(
    (more: Partial<BookingProps>) => useBooking({ ...props, ...more } as BookingProps),
    { initialProps: {} },
  );
  await act(async () => result.current.change({ ...pricedPlan, open: true }));
  expect(result.current.plan.quote).not.toBeNull();
  await rerender({ priceRefused: true });
  expect(result.current.plan).toMatchObject({ open: true, step: 'review', quote: null });
});

test('the trip that a Security Check interrupted is back, and ready to confirm once its rider is approved', async () => {
  await writeRiderTripDraft('u1', draftOf(pricedPlan, 'u1'));
  const { now } = await open();
  await waitFor(() => expect(now().locked).toBe(false));
  expect(now().plan).toMatchObject({ pickup: sandton, destination: rosebank, open: false });

  security = { ...cleared, verified_identity: true, night_booking_cleared: true };
  await act(async () => requestScreenRefresh());
  await waitFor(() => expect(now().plan).toMatchObject({ open: true, step: 'review', quote: { id: 'q1' } }));
  // Whoever leaves it has seen it.
  await act(async () => now().back());
  await act(async () => now().back());
  await act(async () => now().back());
  expect(now().plan.open).toBe(false);
  expect(await readRiderTripDraft('u1')).toBeNull();
});

test('whoever is past the choice of a ride is not put into another one', async () => {
  const known = (await catalogue) as { tiers: typeof tiers };
  const closed = known.tiers.map((tier) => ({ ...tier, bookable: tier.code !== 'COMFORT' }));
  catalogue = Promise.resolve({ ...known, tiers: closed });
  const { now, settle } = await open();
  await settle();
  await act(async () =>
    now().change({ ...pricedPlan, quote: null, open: true, step: 'review', autoQuote: true }),
  );
  await waitFor(() => expect(now().error).toBe('Choose an available ride with enough seats for everyone.'));
  expect(now().plan).toMatchObject({ step: 'review', tierCode: 'COMFORT' });
});

test('whoever goes back to the places while a pickup is found stays there', async () => {
  let found = (_: typeof fix) => {};
  currentFix.mockReturnValue(
    new Promise((done) => {
      found = done;
    }),
  );
  const { now, settle } = await open();
  await settle();
  await act(async () => now().change({ ...toPrice, destination: rosebank }));
  await act(async () => now().back());
  await act(async () => found(fix));
  expect(now().plan).toMatchObject({ pickup: { lat: fix.lat }, step: 'locations', field: 'destination' });
  expect(asked).not.toContain('/v1/quotes');
});

test('a filter chosen on the home leads to its price, or to the places that it needs', async () => {
  const { now, settle } = await open();
  await settle();
  const filter = () => act(async () => void now().choose((plan) => ({ luxuryOnly: !plan.luxuryOnly })));
  await filter();
  expect(now().plan).toMatchObject({ open: true, step: 'locations', field: 'destination' });
  await act(async () => now().change({ open: false, destination: rosebank }));
  await filter();
  expect(now().plan).toMatchObject({ open: true, step: 'ride' });
  expect(asked).toContain('/v1/quotes');
});

test('the schedule that was chosen under Activity opens once the planner shows, and messages close it', async () => {
  readPermission.mockResolvedValue({ status: 'undetermined', precise: false, canAsk: true });
  const onScheduleOpened = jest.fn();
  const { result, rerender } = await renderHook(
    (props: Partial<BookingProps>) => useBooking({ api, onScheduleOpened, ...props } as BookingProps),
    { initialProps: { scheduleWanted: true, active: false } },
  );
  await act(async () => undefined);
  expect(onScheduleOpened).not.toHaveBeenCalled();
  await rerender({ scheduleWanted: true });
  expect(result.current.plan.sheet).toBe('schedule');
  expect(onScheduleOpened).toHaveBeenCalledTimes(1);
  await rerender({ active: false, messagesOpen: true });
  expect(result.current.plan.sheet).toBeNull();
  await act(async () => result.current.change({ open: true }));
  await rerender({});
  expect(result.current.plan).toMatchObject({ sheet: null, open: false });
  expect(onScheduleOpened).toHaveBeenCalledTimes(1);
});

test('the home promises no pickup time that has become too early to book; the ride leaves now', async () => {
  jest.useFakeTimers({ now: Date.parse('2027-03-01T06:00:00Z'), advanceTimers: true });
  const { now, settle } = await open();
  const plan = { scheduled: true, date: '2027-03-01', time: '09:00' };
  await act(async () => now().change({ ...plan, open: true, step: 'locations' }));
  const pass = (minutes: number) => act(async () => jest.advanceTimersByTimeAsync(minutes * 60_000));
  await pass(31);
  // Whoever still plans reads what is wrong with it, and isn't put into a ride that they didn't ask for.
  expect(now().plan.scheduled).toBe(true);
  expect(now().scheduleError).toMatch(/at least 30 minutes/);

  await act(async () => now().change({ open: false, time: '10:00' }));
  await settle();
  expect(now().plan.scheduled).toBe(true);
  await pass(60);
  expect(now().plan.scheduled).toBe(false);
  jest.useRealTimers();
});

test('a pickup time that becomes too early as the ride is ordered stays, for its rider to choose a later one', async () => {
  jest.useFakeTimers({ now: Date.parse('2027-03-01T06:29:58Z'), advanceTimers: true });
  security = cleared;
  let refuse = () => {};
  const onBook = () =>
    new Promise<void>((_, fail) => {
      refuse = () => fail(new ApiError('SCHEDULED_PICKUP_TOO_SOON', 409));
    });
  const { now, settle } = await open({ onBook });
  await settle();
  const plan = { scheduled: true, date: '2027-03-01', time: '09:00' };
  await act(async () => now().change({ ...pricedPlan, ...plan, open: true }));
  await act(async () => void now().order());
  await act(async () => jest.advanceTimersByTimeAsync(5000));
  await act(async () => refuse());
  expect(now().error).toMatch(/^Choose a later pickup time/);
  expect(now().plan).toMatchObject({ ...plan, open: true, step: 'review' });
  jest.useRealTimers();
});

test('a rider who comes back hours later is picked up where they are then', async () => {
  jest.useFakeTimers({ now: Date.parse('2027-03-01T06:00:00Z'), advanceTimers: true });
  const listen = jest.spyOn(AppState, 'addEventListener');
  const turn = (state: 'background' | 'active') =>
    act(async () => {
      AppState.currentState = state;
      for (const [, changed] of listen.mock.calls) changed(state);
    });
  const { now, settle } = await open();
  await settle();
  expect(now().plan.pickup).toMatchObject({ lat: soweto.lat });

  await turn('background');
  jest.setSystemTime(Date.parse('2027-03-01T16:00:00Z'));
  currentFix.mockResolvedValue({ ...fix, ...sandton });
  await turn('active');
  expect(now().plan.pickup).toMatchObject({ lat: sandton.lat });

  // If the phone no longer finds the rider, the old pickup goes, too: no car is sent there.
  await turn('background');
  jest.setSystemTime(Date.parse('2027-03-01T20:00:00Z'));
  currentFix.mockRejectedValue(new Error('No position.'));
  await turn('active');
  await waitFor(() => expect(now().plan.pickup).toBeNull());
  expect(now().error).toBe('');

  // In the midst of a plan, they read why there is no pickup any more.
  currentFix.mockResolvedValue(fix);
  await act(async () => now().pickup.locate());
  await act(async () => now().change({ ...toPrice, destination: rosebank }));
  await turn('background');
  jest.setSystemTime(Date.parse('2027-03-01T21:00:00Z'));
  currentFix.mockRejectedValue(new Error('No position.'));
  await turn('active');
  await waitFor(() => expect(now().plan).toMatchObject({ pickup: null, field: 'pickup' }));
  expect(now().error).toMatch(/Choose pickup manually\.$/);
  jest.useRealTimers();
});

test('whose session ends in the midst of a plan goes on there, and nobody else does', async () => {
  const wishes: RidePreferences = {
    conversation: 'QUIET',
    audio: 'MUSIC_REQUEST',
    musicRequest: 'kwai',
    luggageAssistance: false,
    assistanceNotes: '',
  };
  const leave = async (session: object | null) => {
    const mine = { ...api, session: { user: { id: 'u1' } } } as unknown as ApiClient;
    const { result, unmount } = await renderHook(() => useBooking({ api: mine } as BookingProps));
    await act(async () =>
      result.current.change({ ...pricedPlan, open: true, step: 'ride', sheet: 'preferences', wishes }),
    );
    Object.assign(mine, { session });
    await unmount();
  };
  const next = async (id: string) => {
    const theirs = { ...api, session: { user: { id } } } as unknown as ApiClient;
    const { result, unmount } = await renderHook(() => useBooking({ api: theirs } as BookingProps));
    const { plan } = result.current;
    await unmount();
    return plan;
  };
  await leave(null);
  expect(await next('u1')).toMatchObject({
    ...{ open: true, step: 'ride', destination: pricedPlan.destination, sheet: 'preferences', wishes },
    quote: null,
  });
  await leave(null);
  expect(await next('u2')).toMatchObject({ open: false, destination: null });
  await leave({ user: { id: 'u1' } });
  expect(await next('u1')).toMatchObject({ open: false, destination: null });
});
