import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { LayerHost } from '../ui/layers/LayerHost';
import { EmergencyHelp } from './EmergencyHelp';
import { keepRunningRide, useKeptRide } from './keptRide';
import { RideSafety } from './RideSafety';
import { atStart } from './rootState';
import { forgetRide, hearFromLists } from './runningRide';
import type { Root } from './useRoot';

function Phone({ role }: { role: 'rider' | 'driver' }) {
  useKeptRide(role, 'u1');
  return role === 'rider' ? <RideSafety /> : null;
}

async function open(role: 'rider' | 'driver') {
  const change = jest.fn();
  const session = { user: { id: 'u1' }, access_token: 'a', refresh_token: 'r', expires_at: 1 };
  const root = { role, state: { ...atStart(role), session }, change } as unknown as Root;
  await render(
    <>
      <EmergencyHelp root={root} />
      <Phone role={role} />
    </>,
    { wrapper: LayerHost },
  );
  return change;
}

test('a rider finds help on the cover while a ride runs, and only then', async () => {
  await open('rider');
  expect(screen.queryByRole('button')).toBeNull();
  await act(async () => hearFromLists('j1'));
  await fireEvent.press(screen.getByRole('button', { name: 'Emergency / SOS' }));
  expect(screen.getByText('Call emergency services · 112')).toBeTruthy();
});

test('an app that starts anew without a connection still offers help on the ride that ran', async () => {
  await keepRunningRide('rider', 'u1', 'j1');
  forgetRide();
  await open('rider');
  await screen.findByRole('button', { name: 'Emergency / SOS' });
  await act(() => keepRunningRide('rider', 'u1', null));
});

test('a driver always finds it', async () => {
  const change = await open('driver');
  await fireEvent.press(screen.getByRole('button', { name: 'Open SOS safety help' }));
  expect(change).toHaveBeenCalledWith({ emergencyVisible: true });
});
