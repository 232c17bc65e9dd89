import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { copy } from '../../platform/clipboard';
import { centsText } from '../../ui/formats/money';
import { LayerHost } from '../../ui/layers/LayerHost';
import { takeDriverHistoryRange } from '../earnings/tripRange';
import { DriverExpandedPhaseScreens } from './DriverExpandedPhaseScreens';
import { hoursMinutesText, whenText } from './dashboardFormats';
import { loadRatingDetails, starBars } from './ratingDetails';
import { openReferrals, referralPart } from './referrals';

jest.mock('../../maps/RideMap', () => ({ RideMap: () => null }));
jest.mock('../../platform/clipboard', () => ({ copy: jest.fn(async () => undefined) }));

type Answer = Record<string, unknown>;
type Request = (path: string, method?: string, body?: object) => Promise<Answer>;

async function open(section: 'offers' | 'activity' | 'referrals', request: Request, initialId?: string) {
  AppState.currentState = 'active';
  const on = {
    onClose: jest.fn(),
    onTab: jest.fn(),
    onRating: jest.fn(),
    onOpenRide: jest.fn(),
    onOpenTrip: jest.fn(),
  };
  await render(
    <LayerHost>
      <DriverExpandedPhaseScreens
        api={{ request, session: { user: { id: 'thandi' } } } as never}
        section={section}
        initialId={initialId}
        allowance={null}
        {...on}
      />
    </LayerHost>,
  );
  return on;
}
const press = async (label: string, at = 0) =>
  fireEvent.press((await screen.findAllByLabelText(label))[at] as never);

const wash = { id: 'wash', title: 'Wash', industry: 'Car', available: true, redemption_method: 'VOUCHER' };

test('a voucher is asked for once, whatever the line does, and its code stays with its offer', async () => {
  const sent: object[] = [];
  const answers: ((answer: Answer) => void)[] = [];
  const on = await open('offers', async (path, method, body) => {
    if (method !== 'POST') return { offers: [wash, { ...wash, id: 'tea', title: 'Tea' }], categories: [] };
    sent.push({ path, ...body });
    if (sent.length === 1) throw new Error('lost');
    return new Promise((answer) => answers.push(answer));
  });
  await press('View offer ›');
  await press('Get voucher');
  expect(await screen.findByText(/^Voucher could not be confirmed/)).toBeOnTheScreen();
  await press('Get voucher');
  expect(sent[1]).toEqual(sent[0]);

  // The answer comes while the driver already looks at another offer.
  await press('Back to offers');
  await press('View offer ›', 1);
  await act(async () => answers[0]?.({ voucher: { code: 'VU-1' } }));
  expect(screen.getByText('Tea')).toBeOnTheScreen();
  expect(screen.queryByText('VU-1')).toBeNull();
  await press('Back');
  await press('View offer ›');
  await press('View issued voucher');
  await press('Copy voucher code');
  expect(copy).toHaveBeenCalledWith('VU-1');
  expect(on.onClose).not.toHaveBeenCalled();
});

test('a trip that has just ended opens with what it brought, and goes back a step at a time', async () => {
  const trip = { id: 'j1', job_status: 'COMPLETED', dropoff_address: 'Menlyn' };
  const on = await open(
    'activity',
    async (path) => {
      if (path.endsWith('/earnings'))
        return { total_credited_cents: 6032, breakdown: { fare_cents: 7840, booking_fee_cents: 500 } };
      if (path.includes('/jobs/')) return { job: trip, stops: [] };
      return { completed_trips: 5, trips: [trip, { ...trip, id: 'j2' }, { ...trip, id: 'j3' }] };
    },
    'j1',
  );
  expect(await screen.findByText('R60.32')).toBeOnTheScreen();
  expect(screen.getByText('−R5.00')).toBeOnTheScreen();
  expect(screen.getAllByText('Not available').length).toBeGreaterThan(0);
  await press('Tip credited');
  expect(screen.getByText('No verified live tip received')).toBeOnTheScreen();
  await press('Back');
  await press('Back');
  expect(screen.getByText('Trip details')).toBeOnTheScreen();
  await press('Back');
  expect(screen.getAllByLabelText('Pickup → Menlyn')).toHaveLength(2);
  await press('View all trips');
  expect(on.onTab).toHaveBeenCalledWith('history');
  expect(takeDriverHistoryRange('thandi')).toBeUndefined();
});

test('another trip than the one asked for brings no money under its name', async () => {
  const asked: string[] = [];
  await open(
    'activity',
    async (path) => {
      asked.push(path);
      return path.includes('/jobs/') ? { job: { id: 'j2', job_status: 'COMPLETED' }, stops: [] } : {};
    },
    'j1',
  );
  expect(await screen.findByText('No trips in this period.')).toBeOnTheScreen();
  expect(asked.filter((path) => path.endsWith('/earnings'))).toEqual([]);
});

test('after a night in a pocket, today is another day; without a line the page stays as it was', async () => {
  const hear = jest.spyOn(AppState, 'addEventListener');
  let answer: Answer | null = { completed_trips: 5 };
  await open('activity', async () => {
    if (!answer) throw new Error('lost');
    return answer;
  });
  expect(await screen.findByText('5')).toBeOnTheScreen();
  const comeBack = () =>
    act(async () => {
      for (const state of ['background', 'active'] as const)
        for (const [, listener] of hear.mock.calls) listener(state);
    });
  answer = { completed_trips: 0 };
  await comeBack();
  expect(screen.getByText('0')).toBeOnTheScreen();
  answer = null;
  await comeBack();
  expect(screen.getByText('0')).toBeOnTheScreen();
});

test('an answer that says nothing of a campaign is no answer, and none running is one', async () => {
  let answer: Answer = { referrals: [] };
  await open('referrals', async () => answer);
  expect(await screen.findByText('Couldn’t load your referrals. Try again.')).toBeOnTheScreen();
  answer = { referrals: [{ id: 1 }], campaign: null };
  await press('Try again');
  expect(await screen.findByText('No referral campaign available')).toBeOnTheScreen();
});

test('what is missing never reads as nothing', () => {
  expect([0, 1_234_50, -300, null, '5'].map(centsText)).toEqual([
    'R0.00',
    'R1234.50',
    '−R3.00',
    'Not available',
    'Not available',
  ]);
  expect([0, 5_999, 360_000, null].map(hoursMinutesText)).toEqual([
    '00h 00m',
    '01h 39m',
    '100h 00m',
    'Not available',
  ]);
  expect(whenText('soon')).toBe('Time unavailable');
  expect([referralPart(5, 3), referralPart(1, 4), referralPart(0, null)]).toEqual([1, 0.25, 0]);
  const referral = { id: 'r', qualifying_trip_count: 0 };
  expect(
    openReferrals(['EXPIRED', 'CREDITED', 'REGISTERED'].map((status) => ({ ...referral, status }))),
  ).toBe(1);
});

test('stars that nobody gave count nothing, and a rating without its breakdown is refused', async () => {
  expect(starBars({ breakdown: { 5: 8, 3: 2 } }).map(({ part }) => part)).toEqual([1, 0, 0.25, 0, 0]);
  const load = (answer: Answer) => loadRatingDetails({ request: async () => answer });
  await expect(load({ count: 2.5, breakdown: {} })).rejects.toThrow();
  await expect(load({ count: 1 })).rejects.toThrow();
  await expect(load({ count: 0, average: null, breakdown: {} })).resolves.toMatchObject({ count: 0 });
});
