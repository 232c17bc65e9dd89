import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import type { Job, JobStatus } from '../../core/records/trip';
import { LayerHost } from '../../ui/layers/LayerHost';
import { compactDate } from './activityKit';
import { RiderActivity } from './RiderActivity';

AppState.currentState = 'active';

const id = (n: number) => `00000000-0000-4000-8000-00000000000${n}`;
const job = (n: number, job_status: JobStatus, dropoff_address: string, more: Partial<Job> = {}): Job => ({
  id: id(n),
  rider_user_id: 'u1',
  job_status,
  dropoff_address,
  service_code: 'RIDE',
  created_at: '2026-06-01T08:00:00Z',
  stops: [],
  ...more,
});
const jobs = [
  job(1, 'DRIVER_EN_ROUTE', 'Long Street', { driver_user_id: 'd1' }),
  job(2, 'COMPLETED', 'Rosebank'),
  job(3, 'CANCELLED', 'Menlyn'),
];
const categories = {
  ok: true,
  contract: 'VURO_ACTIVITY_CONTEXT_2',
  owner_user_id: 'u1',
  billing_integrated: false,
  live_location_shared: false,
  server_time: '2027-01-01T08:00:00Z',
  requested_job_ids: [1, 2, 3].map(id),
  contexts: [1, 2, 3].map((n) =>
    n === 2
      ? { job_id: id(n), source: 'FAMILY_BOOKING', order_category: 'FAMILY' }
      : { job_id: id(n), source: 'UNLABELLED', order_category: null },
  ),
};
const driver = { name: 'Naledi', vehicle: { model: 'V-Class', registration_number: 'CA 123' } };

const nothing = () => undefined;
const activity = (api: Parameters<typeof RiderActivity>[0]['api'], more = {}) => (
  <LayerHost>
    <RiderActivity
      api={api}
      owner="u1"
      active
      jobs={jobs}
      hasLoaded
      error=""
      refusal=""
      busy={false}
      more={false}
      restricted={false}
      onOpen={nothing}
      onManage={nothing}
      onRebook={nothing}
      onSchedule={nothing}
      onHome={nothing}
      onRefresh={nothing}
      onMore={nothing}
      onDismiss={nothing}
      {...more}
    />
  </LayerHost>
);

async function open(answers: Parameters<typeof fakeBackend>[0] = {}) {
  const { api } = fakeBackend({
    'GET /v1/rider/activity-context': categories,
    [`GET /v1/jobs/${id(1)}/live-map`]: { job_id: id(1), job_status: 'DRIVER_EN_ROUTE', driver },
    ...answers,
  });
  const onRebook = jest.fn();
  await render(activity(api, { onRebook }));
  return onRebook;
}
const press = (name: string | RegExp) =>
  fireEvent.press(screen.getByRole(/Upcoming|Past/.test(`${name}`) ? 'tab' : 'button', { name }));
const places = () => ['Long Street', 'Rosebank', 'Menlyn'].filter((place) => screen.queryByText(place));
const filter = async (...labels: string[]) => {
  await press(/^Filter activity/);
  for (const label of labels) await press(label);
};

test('what comes shows its driver, and what is past can be booked again', async () => {
  const rebook = await open();
  expect(places()).toEqual(['Long Street']);
  expect(await screen.findByText('Naledi · V-Class · CA 123')).toBeVisible();
  await press('Past');
  expect(places()).toEqual(['Rosebank', 'Menlyn']);
  await press('Rebook trip to Menlyn');
  expect(rebook.mock.calls).toEqual([[id(3)]]);
});

test('nobody is told of a driver from another moment of the trip', async () => {
  const before = { job_id: id(1), job_status: 'DRIVER_ASSIGNED', driver };
  await open({ [`GET /v1/jobs/${id(1)}/live-map`]: before });
  await act(async () => undefined);
  expect(screen.getByText(/^Driver assigned · open details/)).toBeVisible();
});

test('filters count once they are applied, and lead to the tab on which they can be met', async () => {
  await open();
  await filter('Completed', 'Close filters');
  expect(places()).toEqual(['Long Street']);
  await filter('Completed', 'Apply filters');
  expect(places()).toEqual(['Rosebank']);
  await press('Upcoming');
  expect(places()).toEqual(['Long Street']);
  expect(screen.queryByRole('button', { name: 'Remove Completed filter' })).toBeNull();

  await fireEvent.changeText(screen.getByLabelText('Search trips'), 'nowhere');
  await press('Clear filters');
  expect(places()).toEqual(['Long Street']);
});

test('a filter for the Family’s trips shows no other while nobody knows which these are', async () => {
  await open({ 'GET /v1/rider/activity-context': 503 });
  await press('Past');
  expect(places()).toEqual(['Rosebank', 'Menlyn']);
  await filter('Family', 'Apply filters');
  expect(places()).toEqual([]);
  expect(screen.getByText(/^Choose My orders to see trips/)).toBeVisible();
  expect(screen.getByRole('button', { name: 'Retry categories' })).toBeVisible();
});

test('older trips whose categories don’t come are not taken for somebody else’s', async () => {
  const { api, answers } = fakeBackend({ 'GET /v1/rider/activity-context': categories });
  const page = (loaded: readonly Job[]) => activity(api, { jobs: loaded });
  const view = await render(page(jobs));
  await press('Past');
  await filter('Family', 'Apply filters');
  expect(places()).toEqual(['Rosebank']);
  answers['GET /v1/rider/activity-context'] = 503;
  await view.rerender(page([...jobs, job(4, 'COMPLETED', 'Durban')]));
  expect(await screen.findByRole('button', { name: 'Retry categories' })).toBeVisible();
});

test('the Family’s trips are found by who ordered them', async () => {
  await open();
  await press('Past');
  await filter('Family', 'Apply filters');
  expect(places()).toEqual(['Rosebank']);
});

test.each([
  ['2027-01-01T22:30:00Z', false, /^0?2 Jan · 00:30$/],
  ['2027-03-01T06:00:00Z', true, /^Mon, 0?1 Mar · 08:00$/],
  ['2026-12-31T21:59:00Z', false, /^31 Dec 2026 · 23:59$/],
  ['', false, /^Date unavailable$/],
])('a trip at %s has its South African date, with the year only where it is another', (at, long, text) => {
  jest.useFakeTimers({ now: Date.parse('2027-02-01T08:00:00Z') });
  expect(compactDate(job(1, 'COMPLETED', '', { created_at: at }), long)).toMatch(text);
  jest.useRealTimers();
});
