import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { use } from 'react';
import { StyleSheet } from 'react-native';
import type { ApiClient } from '../core/apiClient';
import { reportDriverNetwork } from '../core/connection';
import { useOutOfSight, useRideInSight } from '../trip/rideInSight';
import { Press } from '../ui/base/Press';
import { Layer } from '../ui/layers/Layer';
import { LayerHost } from '../ui/layers/LayerHost';
import { HelpContext } from '../ui/page/PageBoundary';
import { Shown } from '../ui/Shown';
import { RiderOfflineScreen } from './offlineScreens';
import { RideBar } from './RideBar';

const nothing = () => undefined;

function Page({ of }: { of: string }) {
  useRideInSight(of);
  return use(HelpContext);
}
const Bar = () =>
  useOutOfSight('now') ? <RideBar label="Open your ride" title="WV 76 NY GP" onOpen={nothing} /> : null;

type Place = { of: string; when?: boolean; menu?: boolean };
const open = ({ of, when = true, menu = false }: Place) =>
  render(
    <HelpContext value={<Press label="SOS" onPress={nothing} />}>
      <LayerHost>
        <Shown when={when}>
          <Page of={of} />
        </Shown>
        <Layer level="menu" open={menu} label="Menu">
          <Page of="" />
        </Layer>
        <Bar />
        <RiderOfflineScreen api={{} as ApiClient} active ride="now" />
      </LayerHost>
    </HelpContext>,
  );

afterEach(() => act(async () => reportDriverNetwork('online')));

test.each<[string, Place, boolean]>([
  ['its own page', { of: 'now' }, false],
  ['the page of the last one', { of: 'last' }, true],
  ['another tab', { of: 'now', when: false }, true],
  ['a menu', { of: 'now', menu: true }, true],
])(
  'on %s, a ride that runs has its car and one way to help, with a line and without',
  async (_, place, barred) => {
    await open(place);
    for (const line of ['online', 'offline'] as const) {
      await act(async () => reportDriverNetwork(line));
      expect(screen.queryAllByText('WV 76 NY GP')).toHaveLength(Number(barred));
      expect(screen.getAllByRole('button', { name: 'SOS' })).toHaveLength(1);
    }
  },
);

test('of two bars, only the upper one keeps clear of the notch', async () => {
  reportDriverNetwork('offline');
  await open({ of: 'last' });
  const [frame, insets] = [
    { x: 0, y: 0, width: 390, height: 844 },
    { top: 47, right: 0, bottom: 34, left: 0 },
  ];
  if (screen.root) await fireEvent(screen.root, 'insetsChange', { nativeEvent: { frame, insets } });
  const clear = (name: string) =>
    Number(StyleSheet.flatten(screen.getByLabelText(name).props.style).paddingTop) >= insets.top;
  expect([clear('Your ride'), clear('No internet connection')]).toEqual([true, false]);
});
