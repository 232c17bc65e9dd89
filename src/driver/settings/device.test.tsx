import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { Shown } from '../../ui/Shown';
import { DriverPhase8Device } from './DriverDevice';

jest.mock('../../platform/screenLock', () => ({
  hasScreenLock: async () => true,
  biometrics: async () => ['face'],
}));
const listeners: ((state: string) => void)[] = [];
jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
  listeners.push(listener as (state: string) => void);
  return { remove: () => undefined } as never;
});
const move = (state: 'active' | 'background') =>
  act(async () => {
    AppState.currentState = state;
    for (const tell of listeners) tell(state);
  });

const path = '/v1/driver/phase8/device';
const contract = { ok: true, contract: 'VURO_DRIVER_PHASE8_V1' };
const phone = {
  ...contract,
  device_type: 'Android phone',
  device_model: null,
  operating_system: 'Android',
  last_checked_at: null,
  recovery_reference_masked: null,
};
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const whole = 'VURO-0123456789ABCDEF';

test('a phone is linked when its driver asks, and its reference hides with the app, however late it comes', async () => {
  AppState.currentState = 'active';
  const sent: { device_token: string; enrol_if_missing: boolean }[] = [];
  let answer = () => {};
  const { api } = fakeBackend({
    [`POST ${path}/check`]: (body) => {
      sent.push(body as (typeof sent)[number]);
      return { ...phone, linked: (body as (typeof sent)[number]).enrol_if_missing };
    },
    [`POST ${path}/recovery-reference`]: () =>
      new Promise((done) => {
        answer = () => done({ ...contract, recovery_reference: whole });
      }),
  });
  await render(<DriverPhase8Device api={api} onNavigate={jest.fn()} />);
  expect(screen.queryByRole('button', { name: 'View Recovery Reference' })).toBeNull();
  await press('Check Device Status');
  expect(sent.map((each) => each.enrol_if_missing)).toEqual([false, true]);
  expect(sent[0]?.device_token).toMatch(/^[\da-f]{64}$/);
  expect(sent[1]?.device_token).toBe(sent[0]?.device_token);

  const reveal = async () => {
    await press('View Recovery Reference');
    await fireEvent.changeText(screen.getByLabelText('Password to verify recovery reference'), 'secret');
    await press('Verify and Reveal');
  };
  await reveal();
  await act(async () => answer());
  expect(screen.getByText(whole)).toBeVisible();
  await move('background');
  await move('active');
  expect(screen.queryByText(whole)).toBeNull();

  await reveal();
  await move('background');
  await act(async () => answer());
  await move('active');
  expect(screen.queryByText(whole)).toBeNull();
  expect(screen.queryByLabelText('Password to verify recovery reference')).toBeNull();
});

test('the reference hides with its page when a trip takes the screen', async () => {
  AppState.currentState = 'active';
  const { api } = fakeBackend({
    [`POST ${path}/check`]: { ...phone, linked: true },
    [`POST ${path}/recovery-reference`]: { ...contract, recovery_reference: whole },
  });
  const page = (shown: boolean) => (
    <Shown when={shown} rests>
      <DriverPhase8Device api={api} onNavigate={jest.fn()} />
    </Shown>
  );
  const { rerender } = await render(page(true));
  await press('View Recovery Reference');
  await fireEvent.changeText(screen.getByLabelText('Password to verify recovery reference'), 'secret');
  await press('Verify and Reveal');
  expect(screen.getByText(whole)).toBeVisible();
  await rerender(page(false));
  await rerender(page(true));
  expect(screen.queryByText(whole)).toBeNull();
});
