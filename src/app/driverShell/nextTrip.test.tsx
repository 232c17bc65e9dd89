import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { AppState, Text } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import type { TripScreenProps } from '../../trip/tripRecords';
import { LayerHost } from '../../ui/layers/LayerHost';
import type { Tab } from '../../ui/TabBar';
import { DriverScreen } from './DriverScreen';

jest.mock('../../maps/location', () => ({ currentFix: async () => ({ lat: -25.7, lng: 28.2 }) }));
jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../../platform/ringer', () => ({ ring: () => () => undefined }));
jest.mock('../../platform/keepAwake', () => ({ keepAwake: () => () => undefined }));
// Jest loads nothing on demand. This trip is a parcel's, and a press delivers it.
const mockTrip = ({ id, onCompleted }: TripScreenProps) => (
  <Text
    onPress={() => onCompleted?.({ service: 'SEND', fare: 5000, earnings: 4000, method: 'CASH', jobId: id })}
  >
    {`On trip ${id}`}
  </Text>
);
jest.mock('react', () => ({
  ...jest.requireActual('react'),
  lazy: () => (props: TripScreenProps) => mockTrip(props),
}));

function App({ api }: { api: ApiClient }) {
  const [tab, setTab] = useState<Tab>('home');
  return (
    <DriverScreen
      api={api}
      tab={tab}
      onTab={setTab}
      homeHeader={null}
      onSafety={() => undefined}
      phase7Navigation={null}
      onHomeImmersiveChange={() => undefined}
    />
  );
}

type Duty = { job?: string; offers?: object[]; shares?: object[] };

/** A driver on duty, and a backend whose record of them the test changes. */
async function open(duty: Duty) {
  AppState.currentState = 'active';
  const { api, answers } = fakeBackend({
    'GET /v1/driver/duty': () => ({
      runtime: { is_online: true, seconds_until_fatigue_limit: 9000 },
      duty: { active_job_id: duty.job },
    }),
    'GET /v1/driver/offers': () => ({ offers: duty.offers ?? [] }),
    'GET /v1/driver/ride-share/offers': () => ({ offers: duty.shares ?? [] }),
    'GET /v1/driver/ride-share/journeys/active': { journey: null },
    'GET /v1/driver/jobs': { jobs: [] },
    'POST /v1/driver/location': {},
  });
  await render(<App api={api} />, { wrapper: LayerHost });
  const poll = (change: Duty) =>
    act(async () => {
      Object.assign(duty, change);
      requestScreenRefresh();
    });
  return { answers, poll };
}
const offer = (id: string) => ({
  id,
  job_id: `job-${id}`,
  group_id: 'g',
  expires_at: new Date(Date.now() + 60_000).toISOString(),
});
const press = async (name: string) => fireEvent.press(await screen.findByRole('button', { name }));

test.failing('a trip that is accepted over the receipt of the last one shows', async () => {
  const duty: Duty = { job: 'parcel' };
  const { answers, poll } = await open(duty);
  const parcel = await screen.findByText('On trip parcel');
  duty.job = undefined;
  await fireEvent.press(parcel);
  await poll({ offers: [offer('a')] });
  answers['POST /v1/driver/offers/a/accept'] = () => {
    Object.assign(duty, { job: 'job-a', offers: [] });
    return { job: { id: 'job-a' } };
  };
  await press('Accept trip');
  expect(await screen.findByText('On trip job-a')).toBeVisible();
});

test.failing('a trip that is accepted automatically can be reached from the page of the last one', async () => {
  const { poll } = await open({ job: 'first' });
  await screen.findByText('On trip first');
  await poll({ job: undefined });
  await poll({ job: 'second' });
  const ways = [
    ...screen.queryAllByText('On trip second'),
    ...screen.queryAllByRole('button', { name: 'Open active ride' }),
  ];
  expect(ways.length).toBeGreaterThan(0);
});

test.failing('a shared ride that is offered next says nothing of the offer that failed before', async () => {
  const { answers, poll } = await open({ offers: [offer('a')] });
  answers['POST /v1/driver/offers/a/accept'] = 409;
  await press('Accept trip');
  await screen.findAllByRole('alert');
  await poll({ offers: [], shares: [offer('s')] });
  await press('View Ride Share request');
  await screen.findByRole('button', { name: 'Accept shared ride' });
  expect(screen.queryAllByRole('alert').length).toBe(0);
});
