/*
 * Tests the device security page twice over: the view alone, for the title and next step that each
 * setup state leads to, and the whole page on a fake backend, for the way into the setup page and
 * back out. The second test needs `LayerHost`, because the setup opens as a layer above the page.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { LayerHost } from '../../ui/layers/LayerHost';
import type { ProfileSetup } from '../security/profileSetup';
import { RiderDeviceSecurity } from './RiderDeviceSecurity';
import { RiderDeviceView } from './RiderDeviceView';

// A linked phone needs nothing more, even with a rejected photo. With recovery required, the
// recovery status picks the wording; `registered` without a link to this phone only asks for a
// check; an empty device means starting from the beginning.
test.each([
  ['Linked to this phone', null, { current_device_bound: true }, 'REJECTED'],
  [
    'Recovery pending review',
    'View device recovery',
    { recovery_status: 'PENDING', recovery_required: true },
    'SAVED',
  ],
  [
    'Recovery approved — finish setup',
    'Recover this device',
    { recovery_status: 'APPROVED', recovery_required: true },
    'SAVED',
  ],
  ['Phone link needs checking', 'Complete device setup', { registered: true }, 'SAVED'],
  ['Device setup required', 'Complete secure profile', {}, 'MISSING'],
])('%s: the way on is "%s"', async (title, next, device, status) => {
  // One mock serves all four handlers, as this test never presses anything.
  const on = jest.fn();
  await render(
    <RiderDeviceView
      status={{ setup: { photo: { status }, device } as ProfileSetup, lock: 'on' }}
      load="ready"
      message=""
      onBack={on}
      onSetUp={on}
      onCheck={on}
      onPhoneSettings={on}
    />,
  );
  expect(screen.getByText(title)).toBeVisible();
  // Three buttons are always there: back, refresh and the phone's settings. The next step is the fourth.
  expect(screen.getAllByRole('button')).toHaveLength(next ? 4 : 3);
  // For the linked phone there is no name to look for; the count of three above already proves
  // that no step is offered.
  if (next) expect(screen.getByRole('button', { name: next })).toBeEnabled();
});

test('what is missing is made up for on a page above, and every way back leads to this one first', async () => {
  // Recovery is required but not yet requested, so the page offers "Recover this device".
  const device = {
    current_device_bound: false,
    registered: true,
    recovery_required: true,
    recovery_status: null,
  };
  const { api } = fakeBackend({
    'POST /v1/rider/onboarding/status': {
      ok: true,
      contract: 'VURO_PROFILE_SETUP_1',
      ready: true,
      photo: { status: 'MISSING' },
      device,
      completed: false,
    },
  });
  const onBack = jest.fn();
  await render(
    <LayerHost>
      <RiderDeviceSecurity api={api} onBack={onBack} onSignOut={jest.fn()} onExistingTrips={jest.fn()} />
    </LayerHost>,
  );
  const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
  await press('Recover this device');
  expect(screen.getByText('Secure Your Profile')).toBeVisible();
  await press('Back to Device security');
  // The first way back closes only the upper layer. The page's own `onBack` must wait for the
  // second.
  expect(onBack).not.toHaveBeenCalled();
  await press('Back to Settings');
  expect(onBack).toHaveBeenCalled();
});
