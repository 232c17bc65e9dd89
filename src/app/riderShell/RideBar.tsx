import { use, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getDriverConnection, subscribeDriverConnection } from '../../core/connection';
import { type MetDriver, useDriverOf } from '../../rider/pickup/metDriver';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { Layer } from '../../ui/layers/Layer';
import { HelpContext } from '../../ui/page/PageBoundary';

type Props = { ride: string; onOpen: () => void };

/** Stands above every page that isn't the ride's own: nobody has to find their way out of a form first to get help. */
export function RideBar({ ride, onOpen }: Props) {
  const driver = useDriverOf(ride);
  // Without a connection another bar says so, and has the same button.
  const online = useSyncExternalStore(subscribeDriverConnection, getDriverConnection) === 'online';
  return online ? (
    <Layer kind="bar" label={title}>
      <RideBarView driver={driver} onOpen={onOpen} />
    </Layer>
  ) : null;
}

const title = 'Your ride';

export function RideBarView({ driver, onOpen }: { driver: MetDriver | null; onOpen: () => void }) {
  const { top, left, right } = useSafeAreaInsets();
  const { make, model, colour, registration_number: plate } = driver?.vehicle ?? {};
  const car = [colour, make, model].filter(Boolean).join(' ');
  return (
    <View
      role="region"
      aria-label={title}
      style={[styles.bar, { paddingTop: top + space.xs, marginLeft: left, marginRight: right }]}
    >
      <Press label="Open active ride" onPress={onOpen} style={styles.ride}>
        <Icon name="car" color={shared.info.ink} />
        <View style={styles.texts}>
          <Txt as="value" grow={1.4}>
            {plate || title}
          </Txt>
          <Txt as="small" grow={1.4}>
            {[driver?.name, car].filter(Boolean).join(' · ') || 'Open active ride'}
          </Txt>
        </View>
        <Icon name="chevron" size={17} color={shared.info.ink} />
      </Press>
      {use(HelpContext)}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingBottom: space.xs,
    paddingHorizontal: space.l,
    backgroundColor: shared.info.fill,
  },
  ride: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1 },
});
