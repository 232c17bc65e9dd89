import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Linking, Share } from 'react-native';
import { currentFix, type LocationFix } from '../maps/location';
import { LayerHost } from '../ui/layers/LayerHost';
import { TripSafety } from './TripSafety';

jest.mock('../maps/location', () => ({ currentFix: jest.fn() }));

test('the first press dials 112, also while a position is looked for', async () => {
  let found: (fix: LocationFix) => void = () => undefined;
  jest.mocked(currentFix).mockReturnValue(
    new Promise((resolve) => {
      found = resolve;
    }),
  );
  const dial = jest.spyOn(Linking, 'openURL').mockResolvedValue();
  const share = jest
    .spyOn(Share, 'share')
    .mockResolvedValue({ action: 'sharedAction', activityType: undefined });
  await render(
    <LayerHost>
      <TripSafety job={{ id: 'j1' }} onClose={() => undefined} />
    </LayerHost>,
  );
  await fireEvent.press(screen.getByLabelText('Share current location'));
  await fireEvent.press(screen.getByLabelText('Call emergency services · 112'));
  expect(dial.mock.calls).toEqual([['tel:112']]);

  await act(async () => found({ lat: -26.2041, lng: 28.0473 } as LocationFix));
  expect(share.mock.calls).toEqual([
    [{ message: 'VURO ride j1\nMy location now: https://maps.google.com/?q=-26.2041,28.0473' }],
  ]);
});
