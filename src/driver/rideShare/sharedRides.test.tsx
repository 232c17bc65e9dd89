import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react-native';
import { AppState, DeviceEventEmitter, Linking } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import type { SharedJourney } from '../../trip/sharedJourney';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverRideShareJourney } from './DriverRideShareJourney';
import { DriverRideShareOffer } from './DriverRideShareOffer';
import { pickupLine, type ShareOffer, tiersLabel } from './shareOffer';
import { useSharedRides } from './useSharedRides';

jest.mock('../../maps/location', () => ({ currentFix: async () => ({ lat: -25.7, lng: 28.2 }) }));
beforeEach(() => {
  AppState.currentState = 'active';
});

const offer: ShareOffer = {
  id: 'o1',
  group_id: 'g1',
  expires_at: new Date(Date.now() + 60_000).toISOString(),
  requested_tiers: ['ECONOMY', 'COMFORT'],
};
const stop = {
  id: 's4',
  stop_sequence: 4,
  stop_type: 'DROPOFF',
  address: 'Hatfield',
  stop_status: 'ARRIVED',
};
const journey = { id: 'j1', journey_status: 'IN_PROGRESS', next_stop: stop, stops: [stop], members: [] };
const members = [{ member_status: 'DROPPED_OFF', rider_total_cents: 4550 }];
const ended = { ...journey, journey_status: 'COMPLETED', next_stop: null, members };
const base = '/v1/driver/ride-share';
const button = (name: string) => screen.findByRole('button', { name });
const press = async (name: string) => fireEvent.press(await button(name));
const back = () => act(() => DeviceEventEmitter.emit('hardwareBackPress'));

test('an offer tells what is known of it', () => {
  expect(tiersLabel(offer)).toBe('Economy + Comfort');
  expect(tiersLabel({ ...offer, requested_tiers: [] })).toBe('Shared passenger ride');
  expect(pickupLine(offer)).toBe('Shared pickup area · ETA unavailable');
  const near = { ...offer, pickup_address: 'Arcadia', pickup_distance_meters: 1840 };
  expect(pickupLine({ ...near, estimated_pickup_seconds: 30 })).toBe('Arcadia · 1.8 km · about 1 min');
  expect(pickupLine({ ...near, estimated_pickup_seconds: 61 })).toBe('Arcadia · 1.8 km · about 2 min');
});

test('a driver who is only reserved asks for the journey; without one the offer stays', async () => {
  const { api, answers } = fakeBackend({
    'POST /v1/driver/location': {},
    [`POST ${base}/offers/o1/accept`]: { driver_reserved: true },
    'POST /v1/ride-share/groups/g1/journey': {},
  });
  const onAccepted = jest.fn();
  const rest = { disabled: false, error: '', onClose: jest.fn(), onDeclined: jest.fn() };
  await render(
    <LayerHost>
      <DriverRideShareOffer api={api} offer={offer} onAccepted={onAccepted} {...rest} />
    </LayerHost>,
  );
  await press('Accept shared ride');
  await screen.findByText(/the shared journey could not be recovered/);
  expect(onAccepted).not.toHaveBeenCalled();
  answers['POST /v1/ride-share/groups/g1/journey'] = { journey };
  await press('Accept shared ride');
  await waitFor(() => expect(onAccepted).toHaveBeenCalledWith(expect.objectContaining({ id: 'j1' })));
});

test('a shared ride that is being declined isn’t said to be accepted', async () => {
  const { api } = fakeBackend({
    [`POST ${base}/offers/o1/decline`]: () => new Promise<object>(() => undefined),
  });
  const on = { onClose: jest.fn(), onDeclined: jest.fn(), onAccepted: jest.fn() };
  await render(
    <LayerHost>
      <DriverRideShareOffer api={api} offer={offer} disabled={false} error="" {...on} />
    </LayerHost>,
  );
  await press('Decline');
  await screen.findByText('Declining…');
  expect(screen.queryByText('Accepting…')).toBeNull();
});

const open = async (answers: Record<string, object | number>) => {
  const backend = fakeBackend({
    'POST /v1/driver/location': {},
    [`GET ${base}/journeys/active`]: { journey },
    ...answers,
  });
  const onDone = jest.fn();
  const onEnd = jest.fn();
  const page = (car?: { lat: number; lng: number }) => (
    <DriverRideShareJourney
      api={backend.api}
      initial={journey as unknown as SharedJourney}
      car={car}
      onHelp={jest.fn()}
      onEnd={onEnd}
      onDone={onDone}
    />
  );
  await render(page(), { wrapper: LayerHost });
  return {
    ...backend,
    onDone,
    onEnd,
    show: (car: { lat: number; lng: number }) => screen.rerender(page(car)),
  };
};
const lockPath = `POST ${base}/journeys/j1/settlement-snapshot`;
const completePath = `POST ${base}/journeys/j1/stops/s4/complete`;

test('the last drop-off locks the fares, and until that is done the driver stays', async () => {
  const { answers, onDone, onEnd } = await open({
    [completePath]: { journey: ended },
    [lockPath]: 503,
  });
  await press('Complete drop-off');
  await press('Retry fare lock');
  expect(await button('Back to duty')).toBeDisabled();
  expect(screen.queryByText(/locked fare/)).toBeNull();
  await back();
  expect(onDone).not.toHaveBeenCalled();
  expect(onEnd).not.toHaveBeenCalled();
  answers[lockPath] = { settlement: { locked_rider_total_cents: 9100, member_count: 2 } };
  await press('Retry fare lock');
  await screen.findByText(/R91\.00/);
  expect(screen.getByText('dropped off · locked fare R45.50')).toBeVisible();
  expect(onEnd.mock.calls).toEqual([['j1']]);
  await back();
  expect(onDone).toHaveBeenCalledTimes(1);
  await press('Back to duty');
  expect(onDone).toHaveBeenCalledTimes(2);
});

test('a driver who was too far away from a shared stop reads so until the car is there', async () => {
  const next_stop = { ...stop, lat: -25.75, lng: 28.23 };
  const { show } = await open({
    [`GET ${base}/journeys/active`]: { journey: { ...journey, next_stop } },
    [completePath]: { ok: false, error: 'DRIVER_TOO_FAR_FROM_STOP' },
  });
  await press('Complete drop-off');
  await screen.findByText(/^You are too far away/);
  await show({ lat: -25.76, lng: 28.23 });
  expect(screen.getByText(/^You are too far away/)).toBeVisible();
  await show({ lat: -25.7505, lng: 28.23 });
  expect(screen.queryByText(/^You are too far away/)).toBeNull();
});

test('the way to the next stop opens in Maps, if the service tells where it is', async () => {
  const opened = jest.spyOn(Linking, 'openURL').mockResolvedValue(undefined);
  const { answers } = await open({});
  await button('Complete drop-off');
  expect(screen.queryByText('Open Maps')).toBeNull();
  const next_stop = { ...stop, lat: -25.75, lng: 28.23 };
  answers[`GET ${base}/journeys/active`] = { journey: { ...journey, next_stop } };
  await act(() => requestScreenRefresh());
  await press('Open directions in Maps');
  expect(opened).toHaveBeenCalledWith(expect.stringContaining('-25.75,28.23'));
});

test.each([
  ['with a lost answer locks its fares', { settlement: { member_count: 2 } }, 'Shared journey completed', 0],
  ['before its last stop has none to lock', 409, 'Shared ride ended', 0],
  // Perhaps support has ended it with somebody still in the car.
  ['in a way that isn’t known yet tries on', 503, 'Shared ride ended', 1],
])('a journey that ended %s by itself, and can be left', async (_, locked, title, retries) => {
  const { answers } = await open({ [lockPath]: locked });
  await button('Complete drop-off');
  answers[`GET ${base}/journeys/active`] = { journey: null };
  await act(() => requestScreenRefresh());
  await screen.findByText(title);
  await waitFor(async () => expect(await button('Back to duty')).toBeEnabled());
  expect(screen.queryAllByRole('button', { name: 'Retry fare lock' })).toHaveLength(retries);
  // What the phone knew last of the way is no longer so.
  expect(screen.queryByText('Shared route')).toBeNull();
});

test('a journey whose fares are still open when the app starts anew locks them, though nobody looks', async () => {
  const { calls } = await open({
    [`GET ${base}/journeys/active`]: { journey: ended },
    [lockPath]: { settlement: { member_count: 2 } },
  });
  await waitFor(() => expect(calls).toContain(lockPath));
});

test('a journey that runs opens by itself, once, and stays until its driver leaves it', async () => {
  const running = journey as unknown as SharedJourney;
  const refresh = async () => undefined;
  const { result, rerender } = await renderHook(
    (now: SharedJourney | null) => useSharedRides({ live: [], running: now, refresh }),
    { initialProps: running as SharedJourney | null },
  );
  await rerender(null);
  expect(result.current.journey).toBe(running);
  await act(async () => result.current.leave());
  await rerender(running);
  expect(result.current.journey).toBeNull();
});

test('the next journey takes the place of one whose page may be left, though its acceptance was never answered', async () => {
  const running = (id: string) => ({ ...journey, id }) as unknown as SharedJourney;
  const refresh = async () => undefined;
  const { result, rerender } = await renderHook(
    (now: SharedJourney | null) => useSharedRides({ live: [], running: now, refresh }),
    { initialProps: running('j1') as SharedJourney | null },
  );
  await rerender(running('j2'));
  expect(result.current.journey?.id).toBe('j1');
  await act(async () => result.current.end('j1'));
  expect(result.current.journey?.id).toBe('j2');
});
