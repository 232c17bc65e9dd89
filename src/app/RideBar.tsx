import { use, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { getDriverConnection, subscribeDriverConnection } from '../core/connection';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { shared, space } from '../ui/base/tokens';
import { Icon } from '../ui/Icon';
import { Layer } from '../ui/layers/Layer';
import { HelpContext } from '../ui/page/PageBoundary';
import { BarFrame } from './BarFrame';

type Props = {
  /** What a press does. */
  label: string;
  title: string;
  detail?: string;
  disabled?: boolean;
  onOpen: () => void;
};

/** Stands above every page that isn't the ride's own: nobody has to find their way out of a form first to get help. */
export function RideBar(bar: Props) {
  const online = useSyncExternalStore(subscribeDriverConnection, getDriverConnection) === 'online';
  return (
    <Layer kind="bar" helps={online} label={region}>
      <RideBarView {...bar} helps={online} />
    </Layer>
  );
}

const region = 'Your ride';

/** Without a connection, another bar says so and has the same button for help. */
export function RideBarView({ label, title, detail, helps = true, ...bar }: Props & { helps?: boolean }) {
  const help = use(HelpContext);
  return (
    <BarFrame label={region} fill={shared.info.fill} pad={space.xs}>
      {/* The plate isn't dimmed while nobody can press: it has to be read at any moment. */}
      <Press label={label} disabled={bar.disabled} dim={[1, 0.75]} onPress={bar.onOpen} style={styles.ride}>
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
      {helps ? help : null}
    </BarFrame>
  );
}

const styles = StyleSheet.create({
  ride: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1 },
});
