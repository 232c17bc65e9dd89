import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { currentFix, type LocationFix, reverseAddress } from '../../maps/location';
import { LayerHost } from '../../ui/layers/LayerHost';
import { CourierBooking } from './CourierBooking';

jest.mock('../../maps/location');

const press = (label: string) => fireEvent.press(screen.getByLabelText(label));

const there = { lat: -25.75, lng: 28.23, accuracy_meters: 8, heading_degrees: null, speed_mps: null };

test.each([
  ['is filled in', '', 'Burnett Street'],
  ['gives way to what they have typed there since', 'Long Street', 'Choose parcel pickup'],
])('a pickup that the phone finds once its sender is at the destination %s', async (_, typed, pickup) => {
  AppState.currentState = 'active';
  let find = (_: LocationFix) => {};
  jest.mocked(currentFix).mockImplementation(
    () =>
      new Promise((found) => {
        find = found;
      }),
  );
  jest.mocked(reverseAddress).mockResolvedValue('Burnett Street');
  const { api } = fakeBackend({}, typed);
  await render(<CourierBooking api={api} disabled={false} onBook={jest.fn()} onBack={jest.fn()} />, {
    wrapper: LayerHost,
  });
  await press('Choose parcel pickup');
  await press('Use current pickup location');
  if (typed) await fireEvent.changeText(screen.getByLabelText('Pickup'), typed);
  await press('Choose parcel destination');
  await act(async () => find(there));
  expect(screen.getByText(pickup)).toBeOnTheScreen();
  expect(screen.getByLabelText('Destination')).toBeOnTheScreen();
  if (typed) return;
  // Whoever goes on with a pickup that they have chosen keeps it, and its price.
  await press(pickup);
  await press('Use current pickup location');
  await press('Choose parcel destination');
  jest.mocked(reverseAddress).mockResolvedValue('Elsewhere');
  await act(async () => find(there));
  expect(screen.getByText(pickup)).toBeOnTheScreen();
});
