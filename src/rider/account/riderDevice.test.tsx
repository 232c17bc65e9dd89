import { render, screen } from '@testing-library/react-native';
import type { ProfileSetup } from '../security/profileSetup';
import { RiderDeviceView } from './RiderDeviceView';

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
  // Beside the way back, the check and the phone's settings.
  expect(screen.getAllByRole('button')).toHaveLength(next ? 4 : 3);
  if (next) expect(screen.getByRole('button', { name: next })).toBeEnabled();
});
