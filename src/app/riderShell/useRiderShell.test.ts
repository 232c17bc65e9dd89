import { act, renderHook, waitFor } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { hasDriver, type JobStatus } from '../../core/records/trip';
import { readCourierPending, writeCourierPending } from '../../rider/courier/pending';
import type { Tab } from '../../ui/page/TabBar';
import { keepRunningRide, useKeptRide } from '../keptRide';
import { forgetRide, hearFromPage, knownRide, loseSession, rideInReach } from '../runningRide';
import { readPending, writePending } from './pendingBooking';
import { useRiderShell } from './useRiderShell';

const answers: Record<string, object> = {
  '/v1/rider/jobs': { jobs: [], next_offset: null },
  '/v1/rider/booking-availability': { ok: true, can_plan: true },
  '/v1/courier/booker-balance': { ok: true, booking_blocked: false },
  '/v1/jobs': { ok: true, job: { id: 'j1' } },
};

test('a trip that is looked up leads back to its list, and the plan behind it stays', async () => {
  AppState.currentState = 'active';
  const api = {
    epoch: 1,
    session: { user: { id: 'u1' } },
    request: async (path: string) => answers[path.split('?')[0] ?? ''],
  } as unknown as ApiClient;
  let tab: Tab = 'home';
  const onTab = (next: Tab) => {
    tab = next;
  };
  const { result, rerender } = await renderHook(() => useRiderShell({ api, tab, onTab, restricted: false }));
  const planner = () => [result.current.plannerShown, result.current.plannerAlive];
  await waitFor(() => expect(planner()).toEqual([true, true]));

  await act(() => result.current.requests.submitRide({ quote_id: 'q1' }));
  expect(result.current.shell.trip?.id).toBe('j1');
  expect(planner()).toEqual([false, false]);
  await act(async () => result.current.closeTrip());
  expect(planner()).toEqual([true, true]);

  tab = 'history';
  await rerender(undefined);
  await act(async () => result.current.openTrip('j0'));
  expect(tab).toBe('home');
  expect(planner()).toEqual([false, true]);
  await act(async () => result.current.closeTrip());
  expect(tab).toBe('history');
});

test('a rider whose shared ride only another phone knows learns why nothing can be booked or scheduled', async () => {
  AppState.currentState = 'active';
  const request = async (path: string) =>
    path === '/v1/rider/booking-availability'
      ? { ok: true, can_plan: false }
      : answers[path.split('?')[0] ?? ''];
  const api = { epoch: 1, session: { user: { id: 'u3' } }, request } as unknown as ApiClient;
  const onTab = jest.fn();
  const { result } = await renderHook(() => useRiderShell({ api, tab: 'history', onTab, restricted: false }));
  await waitFor(() => expect(result.current.ridesElsewhere).toBe(true));
  await act(async () => result.current.scheduleActivity());
  expect(onTab).toHaveBeenCalledWith('home');
  // The planner that comes once that ride is over doesn't ask for a time.
  expect(result.current.shell.scheduleWanted).toBe(false);
});

test('help also knows of a shared ride that has its driver, until it is over and the next one can be planned at once', async () => {
  AppState.currentState = 'active';
  let can_plan = true;
  const request = async (path: string) => {
    if (path === '/v1/rider/booking-availability') return { ok: true, can_plan };
    return path === '/v1/ride-share/requests'
      ? { ok: true, request: { id: 'r1' } }
      : answers[path.split('?')[0] ?? ''];
  };
  const api = { epoch: 1, session: { user: { id: 'u2' } }, request } as unknown as ApiClient;
  const { result } = await renderHook(() =>
    useRiderShell({ api, tab: 'home', onTab: jest.fn(), restricted: false }),
  );
  await waitFor(() => expect(result.current.plannerShown).toBe(true));
  await act(() => result.current.requests.submitRideShare('q1', { pickup: {}, destination: {} } as never));
  await act(async () => result.current.onShareStanding({ stage: 'SEARCHING', line: null }));
  expect(knownRide.get().running).toBeNull();
  await act(async () => result.current.onShareStanding({ stage: 'DRIVER_EN_ROUTE', line: null }));
  expect(knownRide.get().running).toBe('r1');
  can_plan = false;
  await act(() => result.current.availability.refresh());
  can_plan = true;
  await act(() => result.current.requests.clearRideShare({}));
  expect(knownRide.get().running).toBeNull();
  expect(result.current.plannerShown).toBe(true);
});

test.each<[string, JobStatus, JobStatus]>([
  ['in which they sit', 'IN_PROGRESS', 'DRIVER_ARRIVED'],
  ['at their door', 'DRIVER_ARRIVED', 'DRIVER_EN_ROUTE'],
  ['on its way', 'DRIVER_EN_ROUTE', 'DRIVER_ASSIGNED'],
  ['that comes sooner', 'DRIVER_ASSIGNED', 'DRIVER_ASSIGNED'],
  ['into which they got last', 'IN_PROGRESS', 'IN_PROGRESS'],
])('of the cars of two rides, the bar and help mean the one %s', async (_, first, next) => {
  // The service lists the latest booked first.
  const active = [
    { id: 'next', job_status: next, scheduled_pickup_at: '2027-03-01T06:10:00Z' },
    { id: 'first', job_status: first, scheduled_pickup_at: '2027-03-01T06:00:00Z' },
  ];
  if (next === 'IN_PROGRESS') {
    // Its driver has forgotten to end the other one.
    Object.assign(active[0] ?? {}, { started_at: '2027-03-01T06:05:00Z' });
    Object.assign(active[1] ?? {}, { started_at: '2027-03-01T06:20:00Z' });
  }
  const { close } = await comesAndGoes('u10', { active, recent: [] })();
  expect(rideInReach()).toBe('first');
  await close();
  forgetRide();
});

test.each([
  [
    'of the ride on which the phone ended the app opens by itself until it was read',
    'j3',
    1,
    ['j3', 'j3', undefined],
  ],
  ['of yesterday’s ride stays under Activity', 'j8', 20, [undefined, undefined]],
  ['that was seen does, too', null, 1, [undefined, undefined]],
])('a receipt %s', async (_, ran, hours, opened) => {
  AppState.currentState = 'active';
  await keepRunningRide('rider', 'u4', ran);
  forgetRide();
  const completed_at = new Date(Date.now() - hours * 3_600_000).toISOString();
  const over = { jobs: [{ id: ran ?? 'j7', job_status: 'COMPLETED', completed_at }], next_offset: null };
  const request = async (path: string) =>
    path.includes('scope=recent') ? over : answers[path.split('?')[0] ?? ''];
  const api = { epoch: 1, session: { user: { id: 'u4' } }, request } as unknown as ApiClient;
  for (const [starts, id] of opened.entries()) {
    const { result, unmount } = await renderHook(() =>
      useRiderShell({ api, tab: 'home', onTab: jest.fn(), restricted: false }),
    );
    await waitFor(() => expect(result.current.past).toHaveLength(1));
    await act(async () => {});
    expect(result.current.shell.trip?.id).toBe(id);
    // The first time, the phone ends the app before its rider has looked.
    if (id && starts > 0) {
      hearFromPage({ id, job_status: 'COMPLETED' })();
      await act(async () => result.current.closeTrip());
    }
    await unmount();
  }
});

test.each<[JobStatus, boolean]>([
  ['CANCELLED', true],
  ['COMPLETED', false],
])('a parcel that ends %s while its page is closed shows itself: %s', async (is, shows) => {
  const parcel = { id: `parcel ${is}`, service_code: 'SEND' };
  const lists = { active: [{ ...parcel, job_status: 'IN_PROGRESS' }] as object[], recent: [] as object[] };
  const { rider, close } = await comesAndGoes('u6', lists)();
  Object.assign(lists, { active: [], recent: [{ ...parcel, job_status: is }] });
  await act(() => rider().rides.refresh());
  expect(rider().shell.trip?.id).toBe(shows ? parcel.id : undefined);
  await close();
  forgetRide();
});

test.each<[JobStatus, JobStatus, boolean, { id: string; job_status: JobStatus }[]]>([
  ['IN_PROGRESS', 'COMPLETED', true, []],
  ['IN_PROGRESS', 'COMPLETED', true, [{ id: 'next', job_status: 'SEARCHING' }]],
  ['IN_PROGRESS', 'COMPLETED', true, [{ id: 'next', job_status: 'DRIVER_EN_ROUTE' }]],
  ['SEARCHING', 'NO_DRIVER_FOUND', true, []],
  ['IN_PROGRESS', 'COMPLETED', false, []],
])(
  'a ride that was %s and is %s shows itself, unless its page has said so',
  async (was, is, unseen, next) => {
    AppState.currentState = 'active';
    const id = `${is} ${unseen} ${next.length}`;
    let [active, recent]: object[][] = [[{ id, job_status: was }, ...next], []];
    const request = async (path: string) => {
      if (!path.startsWith('/v1/rider/jobs')) return answers[path.split('?')[0] ?? ''];
      return { jobs: path.includes('scope=active') ? active : recent, next_offset: null };
    };
    const api = { epoch: 1, session: { user: { id: 'u5' } }, request } as unknown as ApiClient;
    const { result, rerender } = await renderHook(
      (tab: Tab) => useRiderShell({ api, tab, onTab: jest.fn(), restricted: false }),
      { initialProps: 'money' as Tab },
    );
    await waitFor(() => expect(result.current.jobs).toHaveLength(1 + next.length));
    [active, recent] = [next, [{ id, job_status: is }]];
    if (!unseen) hearFromPage({ id, job_status: is })();
    await act(() => result.current.rides.refresh());
    // From there, the bar of a car that comes next would lead past it.
    if (next.some(hasDriver)) expect(result.current.shell.trip).toBeNull();
    await rerender('home');
    expect(result.current.shell.trip?.id).toBe(unseen ? id : undefined);
    // Closed, it stays so, also when another one was looked up since.
    await act(async () => result.current.closeTrip());
    expect(result.current.shell.trip).toBeNull();
    await act(async () => result.current.openTrip('earlier'));
    hearFromPage({ id: 'earlier', job_status: 'COMPLETED' })();
    await act(async () => result.current.closeTrip());
    expect(result.current.shell.trip).toBeNull();
  },
);

/** A rider whose home opens and closes while their rides go on: `lists` holds these. */
function comesAndGoes(userId: string, lists: { active: object[]; recent: object[] }) {
  AppState.currentState = 'active';
  const request = async (path: string) => {
    if (!path.startsWith('/v1/rider/jobs')) return answers[path.split('?')[0] ?? ''];
    return { jobs: path.includes('scope=active') ? lists.active : lists.recent, next_offset: null };
  };
  const api = { epoch: 1, session: { user: { id: userId } }, request } as unknown as ApiClient;
  return async () => {
    const { result, unmount } = await renderHook(() => {
      useKeptRide('rider', userId);
      return useRiderShell({ api, tab: 'home', onTab: jest.fn(), restricted: false });
    });
    await waitFor(() => expect(result.current.jobs).toHaveLength([...lists.active, ...lists.recent].length));
    await act(async () => {});
    return { rider: () => result.current, close: unmount };
  };
}

test.each<[string, JobStatus, JobStatus]>([
  ['a search that found nobody', 'SEARCHING', 'NO_DRIVER_FOUND'],
  ['a ride that ended', 'IN_PROGRESS', 'COMPLETED'],
])(
  '%s while the app was closed is told when it opens, also if another car comes',
  async (_, was, job_status) => {
    const next = { id: 'next', job_status: 'DRIVER_ASSIGNED' };
    const lists = { active: [next, { id: 'j8', job_status: was }] as object[], recent: [] as object[] };
    const open = comesAndGoes('u8', lists);
    await (await open()).close();
    forgetRide();
    const over = { id: 'j8', job_status, created_at: new Date().toISOString() };
    Object.assign(lists, { active: [next], recent: [over] });
    const { rider, close } = await open();
    expect(rider().shell.trip?.id).toBe('j8');
    await close();
    forgetRide();
  },
);

test('a receipt from which its rider went on to the next car doesn’t open again', async () => {
  const next = { id: 'next', job_status: 'DRIVER_EN_ROUTE' };
  const lists = {
    active: [next, { id: 'j11', job_status: 'IN_PROGRESS' }] as object[],
    recent: [] as object[],
  };
  const open = comesAndGoes('u11', lists);
  const first = await open();
  const over = { id: 'j11', job_status: 'COMPLETED', completed_at: new Date().toISOString() };
  Object.assign(lists, { active: [next], recent: [over] });
  await act(() => first.rider().rides.refresh());
  expect(first.rider().shell.trip?.id).toBe('j11');
  const leave = hearFromPage({ id: 'j11', job_status: 'COMPLETED' });
  await act(async () => first.rider().openTrip('next'));
  leave();
  await first.close();
  forgetRide();
  const second = await open();
  expect(second.rider().shell.trip).toBeNull();
  await second.close();
  forgetRide();
});

test.each([
  ['the phone has ended the app', forgetRide],
  ['the service has signed them out', loseSession],
])('whoever sent a wrong car away finds its page again when %s, until they have read it', async (_, cut) => {
  const gone = { id: 'j9', job_status: 'CANCELLED', cancelled_at: new Date().toISOString() };
  const lists = { active: [{ id: 'j9', job_status: 'DRIVER_ARRIVED' }] as object[], recent: [] as object[] };
  const open = comesAndGoes('u9', lists);

  const first = await open();
  await act(async () => first.rider().openTrip('j9'));
  hearFromPage({ id: 'j9', job_status: 'DRIVER_ARRIVED' });
  await act(async () => void hearFromPage({ id: 'j9', job_status: 'CANCELLED' }));
  Object.assign(lists, { active: [], recent: [gone] });
  await act(() => first.rider().rides.refresh());
  await first.close();
  cut();

  const second = await open();
  expect(second.rider().shell.trip?.id).toBe('j9');
  await act(async () => hearFromPage({ id: 'j9', job_status: 'CANCELLED' })());
  await act(async () => second.rider().closeTrip());
  await second.close();
  cut();

  const third = await open();
  expect(rideInReach()).toBe('j9');
  expect(third.rider().shell.trip).toBeNull();
  await third.close();
  forgetRide();
});

const parcel = {
  fixed_quote_id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11',
  request_id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b12',
  consent_version: 'VURO_COURIER_CASH_TEST_BOOKING_V1' as const,
};

const saveRide = () => writePending('u7', { userId: 'u7', body: { quote_id: 'q1' } });
const saveParcel = () => writeCourierPending('u7', { userId: 'u7', body: parcel });
test.each([
  ['a ride', 'an old trip', saveRide, { quote_id: 'q1' }, 'past'],
  ['a ride', 'that ride', saveRide, { quote_id: 'q1' }, 'j1'],
  ['a parcel', 'an old trip', saveParcel, { courier_fixed_quote_id: parcel.fixed_quote_id }, 'past'],
])('a saved request for %s settles itself beside the page of %s', async (_, _page, save, came, read) => {
  AppState.currentState = 'active';
  await save();
  let active: object[] | null = [{ id: 'j0', job_status: 'SEARCHING', quote_id: 'q0' }];
  const request = async (path: string) => {
    if (!path.includes('scope=active')) return answers[path.split('?')[0] ?? ''];
    if (!active) throw new ApiError('CONNECTION_INTERRUPTED');
    return { jobs: active, next_offset: null };
  };
  const api = { epoch: 1, session: { user: { id: 'u7' } }, request } as unknown as ApiClient;
  const { result, unmount } = await renderHook(() =>
    useRiderShell({ api, tab: 'home', onTab: jest.fn(), restricted: false }),
  );
  const saved = () => result.current.shell.ride ?? result.current.shell.courier;
  const look = () => act(() => result.current.rides.refresh());
  await waitFor(() => expect(saved()).not.toBeNull());
  await look();
  expect(saved()).not.toBeNull();
  active = null;
  await look();
  active = [{ id: 'j1', job_status: 'SEARCHING', ...came }];
  await act(async () => result.current.openTrip(read));
  await look();
  // Nobody is taken from the page that they read.
  expect(result.current.shell.trip?.id).toBe(read);
  await act(async () => result.current.closeTrip());
  await waitFor(() => expect(result.current.shell.trip?.id).toBe(read === 'past' ? 'j1' : undefined));
  expect(saved()).toBeNull();
  expect(result.current.action.error).toBe('');
  await unmount();
  expect([await readPending('u7'), await readCourierPending('u7')]).toEqual([null, null]);
});
