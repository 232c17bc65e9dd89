import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { type ComponentProps, use, useEffect, useState } from 'react';
import { AppState, Text } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { fakeBackend } from '../../core/fakeBackend';
import { writeLocalValue } from '../../core/localStore';
import type { Job } from '../../core/records/trip';
import { RestingContext } from '../../core/resting';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { cash } from '../../courier/sampleDelivery';
import type { HomePage } from '../../driver/home/HomePages';
import { DriverHelpScreen as MockHelp } from '../../driver/support/DriverHelpScreen';
import { useRideInSight } from '../../trip/rideInSight';
import type { TripScreenProps } from '../../trip/tripRecords';
import { Layer } from '../../ui/layers/Layer';
import { LayerHost } from '../../ui/layers/LayerHost';
import type { Tab } from '../../ui/page/TabBar';
import { OutcomeBar } from '../OutcomeBar';
import { DriverScreen } from './DriverScreen';
import type { DriverPlace } from './useDriverWish';

const mockPhone = { fix: async (): Promise<object> => ({ lat: -25.7, lng: 28.2 }) };
jest.mock('../../maps/location', () => ({ currentFix: () => mockPhone.fix() }));
jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
const mockSilence = jest.fn();
const mockRing = jest.fn(() => mockSilence);
jest.mock('../../platform/ringer', () => ({ ring: () => mockRing() }));
jest.mock('../../platform/keepAwake', () => ({ keepAwake: () => () => undefined }));
// Jest loads nothing on demand: the trip's own screen is tested beside it. Help is the real one.
type Drawn = TripScreenProps & {
  open?: HomePage;
  onOpenOffer?: (id: string) => void;
  onEnd?: (id: string) => void;
};
function MockJourney({ onEnd }: Required<Pick<Drawn, 'onEnd'>>) {
  useRideInSight('s1');
  return <Text onPress={() => onEnd('s1')}>Lock the shared fares</Text>;
}
const mockTrip = ({ id, onBack, onCompleted, onCollect, onFound, onHelp, open, ...on }: Drawn) => {
  const parcel = { service: 'SEND', fare: 5000, earnings: 4000, method: 'CASH', jobId: id } as const;
  const find = (more: Partial<Job> | null) =>
    onFound?.(more && { job: { id, job_status: 'COMPLETED', ...more } as Job, stops: [] });
  const days = { completed_at: '2026-01-02T12:00:00Z', final_total_cents: 8550 };
  return (
    <>
      <Text onPress={onBack}>{`On trip ${id}`}</Text>
      <Text onPress={() => onCompleted?.(parcel)}>Deliver parcel</Text>
      <Text onPress={() => onCollect?.(8550)}>End ride for cash</Text>
      <Text onPress={() => find({ completed_at: new Date().toISOString() })}>It was just paid by card</Text>
      <Text onPress={() => find({ ...days, payment_method: 'CARD' })}>It was paid by card days ago</Text>
      <Text onPress={() => find({ ...days, payment_method: 'CASH' })}>Its cash is due for days</Text>
      <Text onPress={() => find({ ...days, service_code: 'SEND' })}>Its parcel is unpaid for days</Text>
      <Text onPress={() => find(null)}>It is somebody else’s</Text>
      {use(RestingContext) ? <Text>{`${id} rests`}</Text> : null}
      <Text onPress={onHelp}>{`Help with ${id}`}</Text>
      {on.onOpenOffer ? <Text onPress={() => on.onOpenOffer?.('o1')}>Message about an offer</Text> : null}
      {on.onEnd ? <MockJourney onEnd={on.onEnd} /> : null}
      {open ? <Text>{`Home’s page of ${open.id}`}</Text> : null}
    </>
  );
};
jest.mock('react', () => ({
  ...jest.requireActual('react'),
  lazy: () => (props: Drawn & ComponentProps<typeof MockHelp>) =>
    'onGuides' in props ? <MockHelp {...props} /> : mockTrip(props),
}));

type Phone = {
  tab: Tab;
  callHelp: (open: boolean) => void;
  setTab: (tab: Tab) => void;
  wish: (to: DriverPlace) => void;
};

/** What the app keeps for its driver's side; the test reaches it through `phone`. */
function App({ api, phone }: { api: ApiClient; phone: Partial<Phone> }) {
  const [tab, setTab] = useState<Tab>('home');
  const [wanted, wish] = useState<DriverPlace | null>(null);
  const [help, callHelp] = useState(false);
  useEffect(() => void Object.assign(phone, { tab, setTab, wish, callHelp }));
  return (
    <LayerHost>
      <OutcomeBar />
      <DriverScreen
        api={api}
        tab={tab}
        onTab={setTab}
        homeHeader={null}
        onSafety={() => undefined}
        onGuides={() => undefined}
        wish={wanted}
        onWishFulfilled={() => wish(null)}
        onHomeImmersiveChange={() => undefined}
      />
      <Layer level="emergency" open={help} label="Emergency">
        {null}
      </Layer>
    </LayerHost>
  );
}

// Each test has a phone of its own.
beforeEach(() => writeLocalValue('vuro.driver.trip-page.u1', null));

type Duty = {
  online?: boolean;
  left?: number;
  job?: string;
  journey?: object;
  offers?: object[];
  shares?: object[];
  /** What else its record holds. */
  more?: object;
  /** The line that carries it. */
  line?: Promise<void>;
};

/** An open app, and a backend whose record of the driver the test changes. */
async function open(duty: Duty) {
  AppState.currentState = 'active';
  const { api, calls, answers } = fakeBackend({
    'GET /v1/driver/duty': async () => {
      await duty.line;
      return {
        runtime: { is_online: duty.online, seconds_until_fatigue_limit: duty.left },
        duty: { active_job_id: duty.job },
        ...duty.more,
      };
    },
    'GET /v1/driver/offers': () => ({ offers: duty.offers ?? [] }),
    'GET /v1/driver/ride-share/offers': () => ({ offers: duty.shares ?? [] }),
    'GET /v1/driver/ride-share/journeys/active': () => ({ journey: duty.journey }),
    'GET /v1/driver/jobs': { jobs: [] },
    'POST /v1/driver/location': {},
  });
  const phone = {} as Phone;
  await render(<App api={api} phone={phone} />);
  return {
    calls,
    answers,
    tab: () => phone.tab,
    go: (tab: Tab) => act(() => phone.setTab(tab)),
    callHelp: (on: boolean) => act(() => phone.callHelp(on)),
    wish: (place: DriverPlace) => act(() => phone.wish(place)),
    /** What the backend tells from the next poll on. */
    duty: (change: Duty) => void Object.assign(duty, change),
    poll: (change: Duty) =>
      act(() => {
        Object.assign(duty, change);
        requestScreenRefresh();
      }),
  };
}
const offer = (id: string) => ({
  id,
  job_id: `job-${id}`,
  group_id: 'g',
  expires_at: new Date(Date.now() + 60_000).toISOString(),
});
const button = (name: string) => screen.findByRole('button', { name });

test('a running trip opens by itself, and from wherever the driver goes it is one press away', async () => {
  const phone = await open({ online: true, job: 'j1' });
  await fireEvent.press(await screen.findByText('On trip j1'));
  expect(screen.queryByText('On trip j1')).toBeNull();
  await fireEvent.press(await button('Open active ride'));
  await fireEvent.press(await screen.findByText('On trip j1'));
  for (const tab of ['history', 'money', 'inbox', 'help'] as const) {
    await phone.go(tab);
    await fireEvent.press(await button('Open active ride'));
    await fireEvent.press(await screen.findByText('On trip j1'));
    expect(phone.tab()).toBe(tab);
  }
  for (const _ of ['first', 'again']) {
    await phone.wish('trip');
    await fireEvent.press(await screen.findByText('On trip j1'));
    expect(screen.queryByText('On trip j1')).toBeNull();
  }
  const bar = () => screen.queryAllByLabelText('Your ride').length;
  expect(bar()).toBe(0);
  await fireEvent.press(await button('Driver preferences'));
  expect(bar()).toBe(1);
});

test('a trip that was accepted automatically opens and is heard', async () => {
  const phone = await open({ online: true });
  await button('Driver preferences');
  mockRing.mockClear();
  await phone.poll({ job: 'j1' });
  await screen.findByText('On trip j1');
  expect(mockRing).toHaveBeenCalledTimes(1);
});

test('a driver whose position the backend doesn’t know can decline, not accept', async () => {
  mockPhone.fix = () => Promise.reject(new Error('Move outside.'));
  const phone = await open({ online: true, offers: [offer('a')] });
  await screen.findByText('Move outside.');
  expect(await button('Accept trip')).toBeDisabled();
  expect(await button('Decline trip')).toBeEnabled();
  expect(phone.calls).not.toContain('POST /v1/driver/location');
  mockPhone.fix = async () => ({ lat: -25.7, lng: 28.2 });
});

test.each([
  ['whose phone was silent', '08:00', true],
  ['who went offline', '08:10', false],
])('a driver %s reads why only where that is news', async (_, heard, told) => {
  const at = (time: string) => `2027-01-04T${time}:00Z`;
  const session = { id: 's1', session_status: 'ENDED', ended_at: at('08:10') };
  await open({ more: { session, location: { lat: -25.7, lng: 28.2, recorded_at: at(heard) } } });
  await screen.findByText('Offline');
  expect(screen.queryByText(/^You went offline because/) !== null).toBe(told);
});

test('a driver who is taken offline elsewhere is told, one who goes offline here is not', async () => {
  const phone = await open({ online: true });
  const news = () => screen.queryByText(/^You are no longer online/) !== null;
  const slide = async (to: 'increment' | 'decrement', online: boolean) => {
    phone.answers[`POST /v1/driver/go-${online ? 'online' : 'offline'}`] = () => phone.duty({ online }) ?? {};
    const slider = screen.getByLabelText('Driver availability');
    await fireEvent(slider, 'accessibilityAction', { nativeEvent: { actionName: to } });
    await screen.findByText(online ? 'Online' : 'Offline');
  };
  await screen.findByText('Online');
  await phone.poll({ online: false });
  expect(news()).toBe(true);
  await slide('increment', true);
  expect(news()).toBe(false);
  await slide('decrement', false);
  expect(news()).toBe(false);
});

test('an offer rings only while it is what lies on top', async () => {
  const phone = await open({ online: true, offers: [offer('a')] });
  await button('Accept trip');
  expect(mockRing).toHaveBeenCalled();
  mockRing.mockClear();
  mockSilence.mockClear();
  await phone.callHelp(true);
  expect([mockSilence, mockRing].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  await phone.callHelp(false);
  expect(mockRing).toHaveBeenCalledTimes(1);
});

test('an offer brings the driver to the home, from where it opens as the trip', async () => {
  const phone = await open({ online: true });
  for (const tab of ['account', 'help'] as const) {
    await phone.go(tab);
    await phone.poll({ offers: [offer(tab)] });
    await button('Accept trip');
    // Something may be half written there.
    expect(phone.tab()).toBe(tab);
    await phone.poll({ offers: [] });
  }
  await phone.go('money');
  await phone.poll({ offers: [offer('a')] });
  phone.answers['POST /v1/driver/offers/a/accept'] = { job: { id: 'job-a' } };
  await fireEvent.press(await button('Accept trip'));
  await screen.findByText('On trip job-a');
  expect(phone.tab()).toBe('home');
  expect(screen.queryByRole('button', { name: 'Accept trip' })).toBeNull();
});

/** The driver takes this offer, and is on its trip from then on. */
async function accept(phone: Awaited<ReturnType<typeof open>>, id: string) {
  await phone.poll({ offers: [offer(id)] });
  phone.answers[`POST /v1/driver/offers/${id}/accept`] = () => {
    phone.duty({ job: `job-${id}`, offers: [] });
    return { job: { id: `job-${id}` } };
  };
  await fireEvent.press(await button('Accept trip'));
}

test('a trip that is accepted over the receipt of the last one shows', async () => {
  const phone = await open({ online: true, job: 'parcel' });
  phone.duty({ job: undefined });
  await fireEvent.press(await screen.findByText('Deliver parcel'));
  await screen.findByText('The fare was confirmed by Vuro.');
  await accept(phone, 'a');
  expect(await screen.findByText('On trip job-a')).toBeVisible();
});

test('the cash that is still to be collected comes before the next trip, which is one press away', async () => {
  const phone = await open({ online: true, job: 'first' });
  phone.duty({ job: undefined });
  await fireEvent.press(await screen.findByText('End ride for cash'));
  await phone.poll({ offers: [offer('a')] });
  await screen.findByText('Collect R85.50 in cash from your last rider first.');
  await accept(phone, 'a');
  expect(await screen.findByText('On trip first')).toBeVisible();
  await fireEvent.press(await button('Open active ride'));
  expect(await screen.findByText('On trip job-a')).toBeVisible();
});

test('cash that becomes known while the next trip is accepted comes first, too', async () => {
  const phone = await open({ online: true, job: 'first' });
  await screen.findByText('On trip first');
  await phone.poll({ job: undefined, offers: [offer('a')] });
  let answer = (_: object) => {};
  phone.answers['POST /v1/driver/offers/a/accept'] = () => new Promise((done) => (answer = done));
  await fireEvent.press(await button('Accept trip'));
  await waitFor(() => expect(phone.calls).toContain('POST /v1/driver/offers/a/accept'));
  await fireEvent.press(screen.getByText('End ride for cash', { includeHiddenElements: true }));
  await screen.findByText('Collect R85.50 in cash from your last rider first.');
  phone.duty({ job: 'job-a', offers: [] });
  await act(async () => answer({ job: { id: 'job-a' } }));
  expect(await screen.findByText('On trip first')).toBeVisible();
});

test('an app that was ended on the way shows what became of the ride, until that page is left', async () => {
  await open({ online: true, job: 'first' });
  await screen.findByText('On trip first');
  await screen.unmount();
  await open({ online: true });
  await fireEvent.press(await screen.findByText('On trip first'));
  await button('Recenter map');
  await screen.unmount();
  await open({ online: true });
  await button('Recenter map');
  expect(screen.queryByText('On trip first')).toBeNull();
});

test.each([
  ['It was just paid by card', true],
  ['It was paid by card days ago', false],
  ['Its cash is due for days', true],
  ['Its parcel is unpaid for days', true],
  ['It is somebody else’s', false],
])('a page that was open when the app ended, and of which is found "%s", stays: %s', async (found, stays) => {
  await open({ online: true, job: 'first' });
  await screen.findByText('On trip first');
  await screen.unmount();
  const { answers } = await open({ online: true });
  answers['GET /v1/courier/jobs/first/cash-status'] = { ...cash, job_id: 'first', delivered_unpaid: true };
  await fireEvent.press(await screen.findByText(found));
  await act(async () => {});
  expect(screen.queryByText('On trip first') !== null).toBe(stays);
});

test('a driver who goes on to the next trip before the last one tells its end hears of that later', async () => {
  const phone = await open({ online: true, job: 'first' });
  await screen.findByText('On trip first');
  await phone.poll({ job: 'second' });
  await fireEvent.press(await button('Open active ride'));
  expect(screen.queryByText('On trip first')).toBeNull();
  await fireEvent.press(await screen.findByText('On trip second'));
  await button('Recenter map');
  await phone.poll({ job: undefined });
  await fireEvent.press(screen.getByText('On trip second'));
  await screen.findByText('On trip first');
});

test('a page that can’t be read without a connection is left at once, and there again with the line', async () => {
  await open({ online: true, job: 'first' });
  await screen.findByText('On trip first');
  await screen.unmount();
  let connect = () => {};
  await open({ online: true, line: new Promise((done) => (connect = done)) });
  await fireEvent.press(await screen.findByText('On trip first'));
  expect(screen.queryByText('On trip first')).toBeNull();
  await act(async () => connect());
  await screen.findByText('On trip first');
});

test('a trip’s page asks nothing behind the home, and goes on behind other pages', async () => {
  const phone = await open({ online: true, job: 'j1' });
  const page = await screen.findByText('On trip j1');
  const rests = () => screen.queryByText('j1 rests', { includeHiddenElements: true }) !== null;
  await phone.go('money');
  expect(rests()).toBe(false);
  await phone.go('home');
  await fireEvent.press(page);
  expect(rests()).toBe(true);
});

test.each(['while it runs', 'once it says what to collect'])(
  'a driver who leaves the page of a ride %s finds it again only if there is something new on it',
  async (when) => {
    const phone = await open({ online: true, job: 'j1' });
    await screen.findByText('On trip j1');
    const runs = when === 'while it runs';
    // The trip's own page hears first that it is over.
    if (!runs) await fireEvent.press(screen.getByText('End ride for cash'));
    await fireEvent.press(screen.getByText('On trip j1'));
    expect(screen.queryByText('On trip j1')).toBeNull();
    await phone.go('account');
    await phone.poll({ job: undefined });
    expect(phone.tab()).toBe('account');
    await phone.go('home');
    expect(screen.queryByText('On trip j1') !== null).toBe(runs);
  },
);

test('a trip that is accepted automatically is heard, and can be reached, on the page of the last one', async () => {
  const phone = await open({ online: true, job: 'first' });
  await screen.findByText('On trip first');
  await phone.poll({ job: undefined });
  mockRing.mockClear();
  await phone.poll({ job: 'second' });
  expect(mockRing).toHaveBeenCalledTimes(1);
  await fireEvent.press(await button('Open active ride'));
  await screen.findByText('On trip second');
});

test('whoever accepts a ride on a page of the account learns on the home that it is gone', async () => {
  const phone = await open({ online: true, offers: [offer('a')] });
  await phone.go('account');
  phone.answers['POST /v1/driver/offers/a/accept'] = 409;
  await fireEvent.press(await button('Accept trip'));
  const { children: why } = (await screen.findByRole('alert')).props;
  await phone.poll({ offers: [] });
  expect(phone.tab()).toBe('home');
  expect(screen.getByText(why)).toBeVisible();
});

test('a shared ride calls its driver to the home until they have looked at it', async () => {
  const phone = await open({ online: true });
  await phone.go('money');
  mockRing.mockClear();
  mockSilence.mockClear();
  await phone.poll({ shares: [offer('s')] });
  await fireEvent.press(await button('View Ride Share request'));
  expect(phone.tab()).toBe('home');
  await fireEvent.press(await button('Close'));
  await button('View Ride Share request');
  expect([mockRing, mockSilence].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

test('a shared ride rings, and can be taken, on the page that still says what to collect', async () => {
  const phone = await open({ online: true, job: 'first' });
  await fireEvent.press(await screen.findByText('End ride for cash'));
  await phone.poll({ job: undefined });
  mockRing.mockClear();
  await phone.poll({ shares: [offer('s')] });
  expect(mockRing).toHaveBeenCalledTimes(1);
  await fireEvent.press(await button('View Ride Share request'));
  phone.answers['POST /v1/driver/ride-share/offers/s/accept'] = { journey: { id: 'y1' } };
  await fireEvent.press(await button('Accept shared ride'));
  await button('Open active ride');
  expect(screen.getByText('On trip first')).toBeVisible();
});

test('on the page that says how the last shared ride ended, the next one rings once its fares are locked', async () => {
  const phone = await open({ online: true, journey: { id: 's1' } });
  const lock = await screen.findByText('Lock the shared fares');
  mockRing.mockClear();
  await phone.poll({ journey: undefined, shares: [offer('s')] });
  expect(mockRing).not.toHaveBeenCalled();
  expect(screen.queryByRole('button', { name: 'View Ride Share request' })).toBeNull();
  await fireEvent.press(lock);
  expect(mockRing).toHaveBeenCalledTimes(1);
  await fireEvent.press(await button('View Ride Share request'));
  await fireEvent.press(await button('Close'));
  expect(screen.getByText('Lock the shared fares')).toBeVisible();
});

test('a shared ride that is offered next says nothing of the offer that failed before', async () => {
  const phone = await open({ online: true, offers: [offer('a')] });
  phone.answers['POST /v1/driver/offers/a/accept'] = 409;
  await fireEvent.press(await button('Accept trip'));
  await screen.findAllByRole('alert');
  await phone.poll({ offers: [], shares: [offer('s')] });
  await fireEvent.press(await button('View Ride Share request'));
  await button('Accept shared ride');
  expect(screen.queryAllByRole('alert')).toEqual([]);
});

test('whoever accepts a ride over the page of the last one learns that it is gone', async () => {
  const phone = await open({ online: true, job: 'first' });
  await screen.findByText('On trip first');
  await phone.poll({ job: undefined, offers: [offer('a')] });
  phone.answers['POST /v1/driver/offers/a/accept'] = 409;
  const take = await button('Accept trip');
  phone.duty({ offers: [] });
  await fireEvent.press(take);
  expect(await screen.findByText(/^Unable to finish: refused/)).toBeVisible();
});

test('whoever accepts a shared ride that is gone reads so also once its offer is over', async () => {
  const phone = await open({ online: true, shares: [offer('s')] });
  phone.answers['POST /v1/driver/ride-share/offers/s/accept'] = 409;
  await fireEvent.press(await button('View Ride Share request'));
  await fireEvent.press(await button('Accept shared ride'));
  const { children: why } = (await screen.findByRole('alert')).props;
  await phone.poll({ shares: [] });
  expect(screen.getByText(why)).toBeVisible();
});

test('why an accepted ride is gone can be read until it is dismissed, and is no news once it was declined', async () => {
  const phone = await open({ online: true, offers: [offer('a')] });
  phone.answers['POST /v1/driver/offers/a/accept'] = 409;
  phone.answers['POST /v1/driver/offers/a/decline'] = {};
  const told = () => screen.queryByText(/^Unable to finish: refused/);
  await fireEvent.press(await button('Accept trip'));
  await phone.poll({ offers: [] });
  await phone.go('money');
  expect(told()).toBeVisible();
  await fireEvent.press(await button('Dismiss'));
  expect(told()).toBeNull();

  await phone.poll({ offers: [offer('a')] });
  await fireEvent.press(await button('Accept trip'));
  expect(told()).toBeVisible();
  phone.duty({ offers: [] });
  await fireEvent.press(await button('Decline trip'));
  expect(told()).toBeNull();
});

test('a driver on a shared ride is asked whether all is well there', async () => {
  const { answers } = await open({ online: true, journey: { id: 's1' } });
  const trip = { id: 's1', status: 'IN_PROGRESS' };
  answers['GET /v1/driver/dezoruvov/checkin/active'] = {
    checkin: { id: 'c1', signal_type: 'PROLONGED_STOP', trip },
  };
  await act(async () => requestScreenRefresh());
  expect(await screen.findByText('Are You Safe?')).toBeVisible();
});

test.each<[string, Duty]>([
  ['off duty', { online: false }],
  ['on a trip', { job: 'j1' }],
  ['on a shared ride', { journey: { id: 's1' } }],
  ['who has to rest', { left: 0 }],
])('no offer disturbs a driver %s', async (_, duty) => {
  const phone = await open({ online: true, offers: [offer('a')], ...duty });
  const unknown = () => screen.queryByText('Checking status…', { includeHiddenElements: true });
  await waitFor(() => expect(unknown()).toBeNull());
  expect(screen.queryByRole('button', { name: 'Accept trip' })).toBeNull();
  await phone.poll({ online: true, job: undefined, journey: undefined, left: 9000, offers: [offer('a')] });
  await button('Accept trip');
});

test('what a message leads to on the home opens once no trip covers it any more', async () => {
  const phone = await open({ online: true, job: 'j1' });
  await phone.go('inbox');
  await fireEvent.press(await screen.findByText('Message about an offer'));
  expect(await screen.findByText('On trip j1')).toBeVisible();
  expect(screen.queryByText('Home’s page of o1')).toBeNull();
  await fireEvent.press(screen.getByText('On trip j1'));
  expect(screen.getByText('Home’s page of o1')).toBeVisible();
});

type Phoned = Awaited<ReturnType<typeof open>>;
test.each([
  [
    'asks for help on a ride',
    async ({ go }: Phoned) => {
      await go('home');
      await fireEvent.press(screen.getByText('Help with j1'));
    },
    /j1$/,
  ],
  ['chooses it in the menu', ({ wish }: Phoned) => wish('help'), 'Contact Support'],
])('whoever %s comes to Help, not to an old trip that lies open there', async (_, ask, shown) => {
  const phone = await open({ online: true, job: 'j1' });
  const { answers, go } = phone;
  answers['GET /v1/driver/jobs'] = { jobs: [{ id: 'old', job_status: 'COMPLETED', service_code: 'RIDE' }] };
  await go('help');
  await fireEvent.press(await screen.findByLabelText('Get Help With This Trip'));
  await fireEvent.press(screen.getByLabelText('Trip Issues'));
  await fireEvent.changeText(screen.getByLabelText('Describe your problem'), 'Lost');
  await fireEvent.press(screen.getByLabelText('Continue to Support'));
  await fireEvent.press(screen.getByLabelText('View Trip Details'));
  expect(screen.queryByText('Contact Support')).toBeNull();
  await ask(phone);
  expect(screen.getByText(shown)).toBeVisible();
});

test('cash that is still to be collected outlasts the end of the app, also once the next trip is accepted', async () => {
  const phone = await open({ online: true, job: 'first' });
  phone.duty({ job: undefined });
  await fireEvent.press(await screen.findByText('End ride for cash'));
  await phone.poll({ job: 'second' });
  expect(await screen.findByText('On trip first')).toBeVisible();
  await screen.unmount();
  await open({ online: true, job: 'second' });
  expect(await screen.findByText('On trip first')).toBeVisible();
});
