import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { Linking, Share } from 'react-native';
import { DriverEmergencyScreen } from '../driver/safety/DriverEmergencyScreen';
import { currentFix, type LocationFix } from '../maps/location';
import { FaultExit } from '../ui/layers/FaultExit';
import { LayerHost } from '../ui/layers/LayerHost';
import { TripSafety } from './TripSafety';

jest.mock('../maps/location', () => ({ currentFix: jest.fn() }));

test.each<[string, ReactElement, string]>([
  ['a rider', <TripSafety key="r" job={{ id: 'j1' }} onClose={jest.fn()} />, 'Call emergency services · 112'],
  [
    'a driver',
    <DriverEmergencyScreen key="d" visible api={{} as never} onClose={jest.fn()} onAddContact={jest.fn()} />,
    'Call Emergency Services',
  ],
  [
    'whoever meets a page that fails',
    <FaultExit key="f" level="emergency" onClose={jest.fn()} />,
    'Call emergency services · 112',
  ],
])(
  '%s reaches 112 with each press, also when the phone never answers for the first',
  async (_, page, name) => {
    const dial = jest
      .spyOn(Linking, 'openURL')
      .mockClear()
      .mockReturnValue(new Promise(() => undefined));
    await render(<LayerHost>{page}</LayerHost>);
    for (const _ of [1, 2]) await fireEvent.press(screen.getByLabelText(name));
    expect(dial.mock.calls).toEqual([['tel:112'], ['tel:112']]);
  },
);

test('the first press dials 112, also while a position is looked for', async () => {
  let found: (fix: LocationFix) => void = () => undefined;
  jest.mocked(currentFix).mockReturnValue(
    new Promise((resolve) => {
      found = resolve;
    }),
  );
  const dial = jest.spyOn(Linking, 'openURL').mockClear().mockResolvedValue();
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
