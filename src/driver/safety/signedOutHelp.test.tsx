import { fireEvent, render, screen } from '@testing-library/react-native';
import { Linking } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverEmergencyScreen } from './DriverEmergencyScreen';

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

/** A driver's phone, with this contact in their account; the line may fail. */
async function open(userId: string, contact: string | null, visible = false) {
  const { api } = fakeBackend(
    contact
      ? {
          'GET /v1/me/trusted-contacts': {
            contacts: [{ id: 'c1', contact_name: contact, phone: '+27821234567' }],
          },
        }
      : {},
    userId,
  );
  if (!userId) await api.clear();
  const on = { onClose: jest.fn(), onAddContact: jest.fn() };
  await render(<DriverEmergencyScreen api={api} visible={visible} ride="j1" {...on} />, {
    wrapper: LayerHost,
  });
}

test('whom the service signed out on the way can still write to the contacts that the phone kept, and name the ride', async () => {
  const link = jest.spyOn(Linking, 'openURL').mockResolvedValue();
  await open('u1', 'Thabo');
  await screen.unmount();
  // The button for help stands above the sign-in.
  await open('', null, true);
  // Nobody in danger finds that out by tapping.
  expect(screen.getByText('You are signed out, so the app can’t send an alert.')).toBeVisible();
  await press('Alert Trusted Contacts');
  expect(screen.getByText('Thabo')).toBeVisible();
  await press('Send SMS');
  expect(link.mock.lastCall?.[0]).toContain(encodeURIComponent('Active trip: j1'));
});

test('whoever has signed in since finds nobody else’s contacts, though their own were never read', async () => {
  await open('u1', 'Thabo');
  await screen.unmount();
  await open('u2', null);
  await screen.unmount();
  await open('', null, true);
  await press('Alert Trusted Contacts');
  expect(screen.queryByText('Thabo')).toBeNull();
});
