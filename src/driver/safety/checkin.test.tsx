import { act, fireEvent, render, screen } from '@testing-library/react-native';
import * as SecureStore from 'expo-secure-store';
import { AccessibilityInfo } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { answerCheckin } from './checkin';
import { DriverSafetyPhase6Checkin } from './DriverCheckin';

const checkin = { id: 'c1', status: 'OPEN', signal_type: 'PROLONGED_STOP', trip: null };
const path = 'POST /v1/driver/safety/checkin/c1/respond';

async function ask(status: string | null) {
  let answer = () => {};
  const sent: unknown[] = [];
  const { api, calls } = fakeBackend({
    [path]: (body) => {
      sent.push(body);
      return new Promise((done) => {
        answer = () => done({ status });
      });
    },
  });
  const onRefresh = jest.fn(async () => undefined);
  const props = { api, checkin, onRefresh, onAnswered: jest.fn(), onReturn: jest.fn(), onSafety: jest.fn() };
  const view = await render(<DriverSafetyPhase6Checkin {...props} />);
  return {
    sent,
    calls,
    onRefresh,
    texts: () => screen.getAllByText(/./).map((text) => text.props.children),
    // Ids count the fields drawn so far.
    looks: () => JSON.stringify(view.toJSON()).replace(/_r_\w+_/g, ''),
    async type(pin: string) {
      await fireEvent.changeText(screen.getByLabelText('Safety PIN'), pin);
      await fireEvent.press(screen.getByText("Confirm I'm Safe"));
    },
    answer: () => act(async () => answer()),
  };
}

test('whoever looks on can’t tell which PIN is typed, and the phone keeps no trace of it', async () => {
  const traces = [
    jest.spyOn(SecureStore, 'setItemAsync'),
    jest.spyOn(AccessibilityInfo, 'announceForAccessibility'),
    jest.spyOn(AccessibilityInfo, 'announceForAccessibilityWithOptions'),
    ...(['log', 'info', 'warn', 'error', 'debug'] as const).map((level) => jest.spyOn(console, level)),
  ];
  const courses = [];
  for (const [pin, status] of [
    ['1234', 'RESOLVED'],
    ['9876', 'RESPONSE_RECEIVED'],
  ] as const) {
    const page = await ask(status);
    await page.type(pin);
    const waiting = page.looks();
    expect(page.sent).toEqual([{ pin }]);
    await page.answer();
    expect(page.looks()).not.toContain(pin);
    courses.push({ waiting, calls: page.calls, refreshes: page.onRefresh.mock.calls.length });
    if (status === 'RESPONSE_RECEIVED')
      expect(page.texts()).toEqual([
        'Safety Check-In',
        'Response received',
        'You can continue with your trip.',
        'Return to Trip',
      ]);
    await screen.unmount();
  }
  expect(JSON.stringify(courses[1]) === JSON.stringify(courses[0])).toBe(true);
  for (const trace of traces) expect(JSON.stringify(trace.mock.calls)).not.toMatch(/1234|9876/);
});

test('a wrong PIN, an unknown answer and a lost one leave the question open and the field empty', async () => {
  const page = await ask('NOT_RECOGNISED');
  await page.type('12 4');
  expect(page.sent).toEqual([]);
  await page.type('0004');
  expect(screen.getByLabelText('Safety PIN').props.value).toBe('');
  await page.answer();
  expect(page.sent).toEqual([{ pin: '0004' }]);
  expect(screen.getByText(/^PIN Not Recognised/)).toBeVisible();
  await screen.unmount();

  const odd = await ask('OPEN');
  await odd.type('1');
  await odd.answer();
  expect(screen.getByText(/^Unable to finish: invalid server response/)).toBeVisible();
  expect(screen.getByText('Are You Safe?')).toBeVisible();
  expect(odd.onRefresh).not.toHaveBeenCalled();
});

test('a line that breaks off costs no second typing, and one that stays away says so', async () => {
  jest.useFakeTimers();
  let cuts = 2;
  const sent: unknown[] = [];
  const { api } = fakeBackend({
    [path]: (body) => {
      sent.push(body);
      cuts -= 1;
      return cuts < 0 ? { status: 'RESOLVED' } : Promise.reject(new Error('cut'));
    },
  });
  const answer = answerCheckin(api, checkin, '1234');
  await jest.advanceTimersByTimeAsync(2000);
  expect(await answer).toBe('resolved');
  expect(sent).toEqual(Array(3).fill({ pin: '1234' }));

  cuts = 9;
  const lost = expect(answerCheckin(api, checkin, '1234')).rejects.toThrow('CONNECTION_INTERRUPTED');
  await jest.advanceTimersByTimeAsync(2000);
  await lost;
  expect(sent).toHaveLength(6);
  jest.useRealTimers();
});
