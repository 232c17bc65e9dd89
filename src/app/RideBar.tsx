import { type ReactNode, use, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getDriverConnection, subscribeDriverConnection } from '../core/connection';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { shared, space } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { Layer } from '../ui/layers/Layer';
import { useTopLevel } from '../ui/layers/useTopLevel';
import { HelpContext } from '../ui/page/PageBoundary';

type ViewProps = {
  /** What a press does. */
  label: string;
  title: string;
  detail?: string;
  onOpen: () => void;
};
type Props = ViewProps & {
  /** Without a connection another bar says so, and has the same button for help. */
  offline?: ReactNode;
};

/** Stands above every page that isn't the ride's own: nobody has to find their way out of a form first to get help. */
export function RideBar({ offline = null, ...bar }: Props) {
  const online = useSyncExternalStore(subscribeDriverConnection, getDriverConnection) === 'online';
  // Whoever calls for help needs neither button, and all the room.
  const helped = useTopLevel() === 'emergency';
  if (helped) return null;
  return online ? (
    <Layer kind="bar" label={region}>
      <RideBarView {...bar} />
    </Layer>
  ) : (
    offline
  );
}

const region = 'Your ride';

export function RideBarView({ label, title, detail, onOpen }: ViewProps) {
  const { top, left, right } = useSafeAreaInsets();
  return (
    <View
      role="region"
      aria-label={region}
      style={[styles.bar, { paddingTop: top + space.xs, marginLeft: left, marginRight: right }]}
    >
      <Press label={label} onPress={onOpen} style={styles.ride}>
        <Icon name="car" color={shared.info.ink} />
        <View style={styles.texts}>
          <Txt as="value" grow={1.4}>
            {title}
          </Txt>
          {detail ? (
            <Txt as="small" grow={1.4} live>
              {detail}
            </Txt>
          ) : null}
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
