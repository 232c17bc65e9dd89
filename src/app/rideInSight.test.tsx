import { render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { useRideInSight } from '../trip/rideInSight';
import { Layer } from '../ui/layers/Layer';
import { LayerHost } from '../ui/layers/LayerHost';
import { Shown } from '../ui/Shown';
import { useOutOfSight } from './runningRide';

function Page({ of }: { of: string }) {
  useRideInSight(of);
  return null;
}
const Bar = () => (useOutOfSight('now') ? <Text>Plate and SOS</Text> : null);

test.each<[string, { of: string; when?: boolean; menu?: boolean }, boolean]>([
  ['its own page', { of: 'now' }, false],
  ['the page of the last one', { of: 'last' }, true],
  ['another tab', { of: 'now', when: false }, true],
  ['a menu', { of: 'now', menu: true }, true],
])(
  'on %s, it is told whether a ride that runs needs a bar',
  async (_, { of, when = true, menu = false }, barred) => {
    await render(
      <LayerHost>
        <Shown when={when}>
          <Page of={of} />
        </Shown>
        <Layer level="menu" open={menu} label="Menu">
          {null}
        </Layer>
        <Bar />
      </LayerHost>,
    );
    expect(screen.queryByText('Plate and SOS', { includeHiddenElements: true }) !== null).toBe(barred);
  },
);
