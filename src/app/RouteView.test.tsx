import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { LayerHost } from '../ui/layers/LayerHost';
import { HelpContext } from '../ui/page/PageBoundary';
import { EmergencyHelp } from './EmergencyHelp';
import { RideSafety } from './RideSafety';
import { RouteView } from './RouteView';
import { atStart, type Change } from './rootState';
import { hearFromLists } from './runningRide';
import type { Root } from './useRoot';

jest.mock('./screens', () => {
  const Broken = () => {
    throw new Error('A field is missing.');
  };
  return { screens: new Proxy({}, { get: () => Broken }) };
});

const session = { user: { id: 'u1' }, access_token: 'a', refresh_token: 'r', expires_at: 1 };

test.each<[string, Change]>([
  ['whom the service signed out on the way', { ready: true }],
  ['whose account takes long to open on the way', { session }],
])('a rider %s finds help', async (_, found) => {
  jest.useFakeTimers();
  const state = { ...atStart('rider'), ...found };
  const api = { request: () => new Promise(() => {}) };
  const root = { role: 'rider', state, api, error: '', busy: false, change: () => {} } as unknown as Root;
  await render(
    <HelpContext value={<EmergencyHelp root={root} />}>
      <RouteView root={root} />
      <RideSafety />
    </HelpContext>,
    { wrapper: LayerHost },
  );
  await act(async () => {
    hearFromLists('j1');
    jest.advanceTimersByTime(3000);
  });
  await fireEvent.press(screen.getByRole('button', { name: 'Emergency / SOS' }));
  expect(screen.getByText('Call emergency services · 112')).toBeTruthy();
  jest.useRealTimers();
});

test.each<[string, 'rider' | 'driver', Change, string]>([
  ['application', 'driver', { initialState: { driver: null } }, 'Log out'],
  ['profile set-up', 'rider', { profileSetup: {} as Change['profileSetup'] }, 'Sign out'],
  ['home', 'rider', { verified: true }, 'Profile'],
  ['home beneath the menu', 'rider', { verified: true, menuVisible: true }, 'Profile'],
  ['home', 'driver', { verified: true }, 'Help'],
])('a %s that can’t be drawn leaves a %s a way out', async (_, role, found, exit) => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const state = { ...atStart(role), ready: true, session, ...found };
  const api = { session, request: () => new Promise(() => {}) };
  const root = { role, state, api, error: '', busy: false, change: () => {} } as unknown as Root;
  await render(<RouteView root={root} />, { wrapper: LayerHost });
  expect(screen.getByText(/^Couldn’t display this page/)).toBeTruthy();
  expect(screen.getByText(exit)).toBeTruthy();
});
