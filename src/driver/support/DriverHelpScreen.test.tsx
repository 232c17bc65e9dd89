import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { requestScreenRefresh } from '../../core/screenRefresh';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverHelpScreen } from './DriverHelpScreen';

AppState.currentState = 'active';

const help = '/v1/driver/next/help/requests';
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

async function open(props: Partial<Parameters<typeof DriverHelpScreen>[0]>, answers = {}) {
  const { api } = fakeBackend({
    [`GET ${help}`]: { cases: [] },
    'GET /v1/driver/support/cases': { cases: [] },
    'GET /v1/driver/jobs': { jobs: [] },
    ...answers,
  });
  const way = jest.fn();
  const ways = { onSafety: way, onEarnings: way, onTrips: way, onOpenTrip: way, onGuides: way };
  await render(
    <LayerHost>
      <DriverHelpScreen api={api} {...ways} {...props} />
    </LayerHost>,
  );
  return way;
}

test('help asked for on an old trip’s page is about that trip, to the last question', async () => {
  const taken = jest.fn();
  await open({
    initialContact: { topic: 'EARNINGS_PAYOUTS', jobId: 'old-trip' },
    onContactOpened: taken,
  });
  expect(taken).toHaveBeenCalledTimes(1);
  expect(screen.getByText('Fare Review Details')).toBeVisible();
  await fireEvent.changeText(screen.getByLabelText('Describe your problem'), 'Too little');
  await press('Continue to Support');
  await press('Create Support Case');
  expect(screen.getAllByText(/old-trip/)).toHaveLength(2);
});

test('the trip that a driver is on can be chosen, and is chosen where help was asked for on its page', async () => {
  const job = { id: 'now', job_status: 'IN_PROGRESS', service_code: 'SEND', dropoff_address: 'Menlyn' };
  await open(
    { running: 'now', initialContact: { topic: 'TRIPS_PASSENGERS', jobId: 'now' } },
    { 'GET /v1/driver/jobs': { jobs: [{ ...job, courier_status: { return_required: true } }] } },
  );
  expect(await screen.findByText('Pickup → Menlyn')).toBeVisible();
  await press('Back to Support');
  expect(screen.getByText(/Returning to sender$/)).toBeVisible();
});

test('a case that a message leads to opens, and back leads to the others', async () => {
  const about = { case: { id: 'c1', status: 'CLOSED' }, messages: [{ id: 'm', body: 'Solved' }] };
  await open({ initialCaseId: 'c1' }, { [`GET ${help}/c1`]: about, [`GET ${help}`]: 503 });
  expect(await screen.findByText('Solved')).toBeVisible();
  expect(screen.queryByLabelText('Reply to support case')).toBeNull();
  await press('Back to Support');
  expect(screen.getByText('My Support Cases')).toBeVisible();
  // Nobody may take a list that didn't come for an empty one, and file the case again.
  expect(screen.queryByText('No Open Cases')).toBeNull();
});

test('an answer appears while the driver waits for it, also where a reading of it was lost', async () => {
  const about = { id: 'c1', status: 'OPEN', updated_at: '2027-01-01T08:00:00Z' };
  const messages = [{ id: 'm1', body: 'Anybody there?' }];
  let lost = false;
  await open(
    { initialCaseId: 'c1' },
    {
      [`GET ${help}`]: () => ({ cases: [about] }),
      [`GET ${help}/c1`]: () => (lost ? { ok: false } : { case: about, messages }),
    },
  );
  await screen.findByText('Anybody there?');
  about.updated_at = '2027-01-01T08:05:00Z';
  messages.push({ id: 'm2', body: 'We are looking into it.' });
  lost = true;
  await act(async () => requestScreenRefresh());
  lost = false;
  await act(async () => requestScreenRefresh());
  expect(await screen.findByText('We are looking into it.')).toBeVisible();
});

test('whoever is in danger comes to the emergency page first', async () => {
  const safety = await open({});
  await press('Open Safety / SOS');
  await press('Safety Concern');
  await press('Open Safety / SOS');
  expect(safety).toHaveBeenCalledTimes(2);
});

test('nothing moves under a driver’s thumb while the lists are read again by themselves', async () => {
  let reads = 0;
  let arrive = (_: object) => {};
  const slow = () =>
    ++reads > 1
      ? new Promise<object>((resolve) => {
          arrive = resolve;
        })
      : { cases: [] };
  await open({}, { [`GET ${help}`]: slow });
  await press('View My Cases');
  expect(await screen.findByText('No Open Cases')).toBeVisible();
  expect(reads).toBe(2);
  expect(screen.queryByLabelText('Working')).toBeNull();
  await act(async () => arrive({ cases: [] }));
});
