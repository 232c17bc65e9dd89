import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import { LayerHost } from '../../ui/layers/LayerHost';
import type { DutySnapshot } from '../duty/dutySnapshot';
import { DrivingTimeBanner } from './DrivingTimeBanner';
import { DrivingTimeOverlays } from './DrivingTimeOverlays';
import { useDriverDrivingTime } from './useDriverDrivingTime';

const place = 'vuro.driver.driving-time-alert.v1.d1';
const start = Date.parse('2027-03-01T10:00:00Z');
type Home = { left: number; cycle?: string; unlock?: number; moving?: boolean; fresh?: boolean };

function Driver({ left, cycle = 'monday', unlock, moving = false, fresh = true }: Home) {
  const value = useDriverDrivingTime({
    snapshot: {
      runtime: { is_online: true, seconds_until_fatigue_limit: left, max_online_hours: 12 },
      duty: {
        fatigue_cycle_started_at: cycle,
        fatigue_locked_at: '2027-03-01T02:00:00Z',
        fatigue_unlock_at: unlock && new Date(start + unlock * 1000).toISOString(),
      },
    } as DutySnapshot,
    receivedAt: start,
    fresh,
    userId: 'd1',
    homeVisible: true,
    moving,
  });
  return (
    <>
      <DrivingTimeBanner value={value} />
      <DrivingTimeOverlays value={value} visible />
    </>
  );
}

beforeEach(async () => {
  jest.useFakeTimers({ now: start });
  await writeLocalValue(place, null);
});
const app = (home: Home) => (
  <LayerHost>
    <Driver {...home} />
  </LayerHost>
);
/** Lets timers run out, but keeps the time of day. */
const settle = () =>
  act(async () => {
    await jest.advanceTimersByTimeAsync(500);
    jest.setSystemTime(start);
  });
const alert = () => screen.queryByText('2 hours of driving time left');
async function open(home: Home) {
  const view = await render(app(home));
  await settle();
  return async (next: Home) => {
    await view.rerender(app(next));
    await settle();
  };
}

test('the driver is warned once between two rests, also after a restart', async () => {
  const change = await open({ left: 7201 });
  expect([alert(), screen.queryByLabelText(/View allowance details/)]).toEqual([null, null]);
  await change({ left: 7200 });
  expect(alert()).toBeOnTheScreen();
  await fireEvent.press(screen.getByLabelText('Got it'));
  await settle();
  expect(alert()).toBeNull();
  await screen.unmount();

  const again = await open({ left: 7000 });
  expect(alert()).toBeNull();
  await again({ left: 7000, cycle: 'tuesday' });
  expect(alert()).toBeOnTheScreen();
});

test('a warning that falls due on the road never covers the map, not even later', async () => {
  const change = await open({ left: 7000, moving: true });
  expect(await readLocalValue(place)).toBe('monday');
  await change({ left: 6000 });
  expect(alert()).toBeNull();
});

test('nobody is warned on the strength of old news', async () => {
  const change = await open({ left: 7000, fresh: false });
  expect(alert()).toBeNull();
  await change({ left: 7000 });
  expect(alert()).toBeOnTheScreen();
});

test.each([
  [{ left: 0 }, 'Driving limit reached. 00:00:00.', 'Remaining driving allowance'],
  [{ left: 0, unlock: 1800 }, 'Rest time left. 00:30:00.', /^Server-timed required rest/],
])('%o reads "%s" on the home and on its page', async (home, banner, caption) => {
  await open(home);
  await fireEvent.press(screen.getByLabelText(`${banner} View allowance details`));
  await settle();
  screen.getByText(caption);
  screen.getByText(/^Driving limit reached. You cannot receive/);
  screen.getByText('12 hours');
  screen.getByText('Not available');
  await fireEvent.press(screen.getAllByLabelText('Back to Home')[0] as never);
  await settle();
  expect(screen.queryByText(caption)).toBeNull();
});
