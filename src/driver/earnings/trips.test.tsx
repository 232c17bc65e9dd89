import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import type { Job } from '../../core/records/trip';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverTripHistoryJourney } from './DriverTripHistoryJourney';
import { DriverTripsHistory } from './DriverTripsHistory';
import { tripDuration, verifiedTip } from './tripEarnings';
import { setDriverHistoryRange } from './tripRange';
import { dayHeading, mayHoldMore, type TripFilter, tripsByDay } from './tripsByDay';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));

const job = (id: string, more: Partial<Job> = {}): Job => ({
  id,
  job_status: 'COMPLETED',
  pickup_address: id,
  dropoff_address: 'Menlyn',
  completed_at: '2026-03-04T10:00:00Z',
  created_at: '2026-03-04T09:00:00Z',
  stops: [],
  ...more,
});
const march = job('midnight', { completed_at: '2026-03-04T23:30:00Z' });
const jobs = [
  job('early'),
  march,
  job('captured', { job_status: 'PAYMENT_CAPTURED' }),
  job('cancelled', { job_status: 'CANCELLED', completed_at: null }),
  // Booked days before, it was called off at the door.
  job('late', { job_status: 'CANCELLED', completed_at: null, cancelled_at: '2026-03-05T08:00:00Z' }),
  job('ended', { job_status: 'ENDED_EARLY' }),
  job('parcel', { service_code: 'SEND' }),
  job('timeless', { completed_at: 'soon', created_at: 'soon' }),
];

test.each<[Partial<TripFilter>, Record<string, string[]>]>([
  [{}, { '2026-03-05': ['late', 'midnight'], '2026-03-04': ['early', 'captured', 'parcel', 'cancelled'] }],
  [{ chip: 'Completed' }, { '2026-03-05': ['midnight'], '2026-03-04': ['early', 'captured', 'parcel'] }],
  [{ chip: 'Cancelled' }, { '2026-03-05': ['late'], '2026-03-04': ['cancelled'] }],
  [{ range: { from: '2026-03-05', to: '2026-03-05' } }, { '2026-03-05': ['late', 'midnight'] }],
])('%j lists rides under their South African day', (filter, days) => {
  const listed = tripsByDay(jobs, { chip: 'All', range: null, ...filter });
  expect(Object.fromEntries(listed.map(([day, trips]) => [day, trips.map(({ id }) => id)]))).toEqual(days);
});

test('days have names, and older trips are looked for only as long as they may fit', () => {
  expect(['2026-03-05', '2026-03-04', '2026-03-03'].map((day) => dayHeading(day, '2026-03-05'))).toEqual([
    expect.stringMatching(/^Today · /),
    expect.stringMatching(/^Yesterday · /),
    expect.stringMatching(/^Tuesday · /),
  ]);
  const range = (from: string) => ({ from, to: '2026-03-31' });
  // Whatever day it was booked on, it is listed by when it ended.
  expect([null, range('2026-03-05'), range('2026-03-06')].map((each) => mayHoldMore([march], each))).toEqual([
    true,
    true,
    false,
  ]);
});

test('a duration needs both its ends, and a tip its live payment', () => {
  const from = '2026-03-04T10:00:00Z';
  const ends = ['2026-03-04T11:05:30Z', '2026-03-04T10:00:59Z', '2026-03-04T09:00:00Z', null];
  expect(ends.map((completed_at) => tripDuration({ started_at: from, completed_at }))).toEqual([
    '1h 5 min',
    '0 min',
    'Not recorded',
    'Not recorded',
  ]);
  const tip = { credited_cents: 500, entries: [] };
  expect(
    [true, false, undefined].map((live) => verifiedTip({ tip: { ...tip, live_integration_verified: live } })),
  ).toEqual([500, 0, 0]);
});

const apiOf = (user: string, answers: Record<string, unknown>) => ({
  session: { user: { id: user } } as never,
  request: async (path: string) => answers[path] as Record<string, unknown>,
});

test('the list takes the days that another page hands to this driver, with what each trip brought', async () => {
  const api = apiOf('thandi', {
    '/v1/driver/wallet': {
      recent_settlements: [
        { job_id: 'midnight', settlement_status: 'DIRECT_POSTED', driver_earnings_cents: 123450 },
        { job_id: 'early', settlement_status: 'PENDING', driver_earnings_cents: 5000 },
      ],
    },
  });
  const list = (visible: boolean) => (
    <LayerHost>
      <DriverTripsHistory
        api={api}
        jobs={[...jobs, job('old', { completed_at: '2026-03-04T08:00:00Z' })]}
        loading={false}
        visible={visible}
        onOpen={jest.fn()}
      />
    </LayerHost>
  );
  const { rerender } = await render(list(true));
  await screen.findByText('R1234.50');
  expect(screen.getAllByText('Settlement pending')).toHaveLength(3);
  // The wallet knows the latest trips only: nobody is told that last year's money is still to come.
  expect(screen.getAllByText('See outcome')).toHaveLength(2);
  await fireEvent.press(screen.getByLabelText('Cancelled'));
  expect(screen.queryByText('midnight')).toBeNull();

  await rerender(list(false));
  setDriverHistoryRange('sipho', { from: '2026-03-04', to: '2026-03-04' });
  setDriverHistoryRange('thandi', { from: '2026-03-05', to: '2026-03-05' });
  await rerender(list(true));
  expect(screen.getByText('midnight')).toBeOnTheScreen();
  expect(screen.queryByText('early')).toBeNull();
});

test('days further back than the loaded trips are looked for before anything is said of them', async () => {
  const api = apiOf('lerato', { '/v1/driver/wallet': {} });
  const more = jest.fn();
  setDriverHistoryRange('lerato', { from: '2026-01-01', to: '2026-01-02' });
  const list = (change: object) => (
    <LayerHost>
      <DriverTripsHistory
        api={api}
        jobs={jobs.slice(0, 1)}
        loading={false}
        visible
        onOpen={jest.fn()}
        {...change}
      />
    </LayerHost>
  );
  const { rerender } = await render(list({ onMore: more }));
  expect(more).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('No trips found for this period')).toBeNull();
  await rerender(list({}));
  expect(screen.getByText('No trips found for this period')).toBeOnTheScreen();
});

test('a past trip shows what is recorded of its money, and goes back a step at a time', async () => {
  AppState.currentState = 'active';
  const left = jest.fn();
  const help = jest.fn();
  const answers = {
    '/v1/driver/jobs/j1': { job: job('j1'), stops: [] },
    '/v1/driver/next/trips/j1/earnings': {
      total_credited_cents: 0,
      breakdown: { fare_cents: 1000, commission_cents: 1000, net_fare_earnings_cents: 0 },
      adjustment_credited_cents: -100,
    },
  };
  await render(
    <LayerHost>
      <DriverTripHistoryJourney
        api={apiOf('thandi', answers)}
        id="j1"
        header={null}
        onBack={left}
        onOpenLive={jest.fn()}
        onSupport={help}
      />
    </LayerHost>,
  );
  await fireEvent.press(await screen.findByLabelText('View earnings breakdown'));
  expect(screen.queryByText('Settlement pending')).toBeNull();
  expect(screen.queryByText('Bonuses credited')).toBeNull();
  await fireEvent.press(screen.getByLabelText('Tip credited'));
  expect(screen.getByText('No verified tip credited')).toBeOnTheScreen();
  const back = () => act(async () => fireEvent.press(screen.getByLabelText('Back')));
  await back();
  await fireEvent.press(screen.getByLabelText('Get help with earnings'));
  expect(help).toHaveBeenCalledWith('EARNINGS_PAYOUTS', 'j1');
  await back();
  expect(left).not.toHaveBeenCalled();
  await back();
  expect(left).toHaveBeenCalledTimes(1);
});
