import { use, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ApiClient } from '../../core/apiClient';
import { getDriverConnection, subscribeDriverConnection } from '../../core/connection';
import { type Job, jobStatusLabel } from '../../core/records/trip';
import { usePolling } from '../../core/usePolling';
import { type MetDriver, useMetDriver } from '../../rider/pickup/metDriver';
import { meetLiveDriver } from '../../rider/pickup/useLiveRide';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { shared, space } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { Layer } from '../../ui/layers/Layer';
import { HelpContext } from '../../ui/page/PageBoundary';

type Props = {
  api: ApiClient;
  ride: string;
  /** A shared ride has none. */
  job: Job | undefined;
  onOpen: () => void;
};

/** Stands above every page that isn't the ride's own: nobody has to find their way out of a form first to get help. */
export function RideBar({ api, ride, job, onOpen }: Props) {
  const driver = useMetDriver(job ?? { id: ride });
  usePolling(
    async () => {
      if (job?.driver_user_id && !driver?.vehicle) await meetLiveDriver(api, job);
      return null;
    },
    [ride, job?.driver_user_id, job?.job_status].join(' '),
    15_000,
  );
  // Without a connection another bar says so, and has the same button.
  const online = useSyncExternalStore(subscribeDriverConnection, getDriverConnection) === 'online';
  return online ? (
    <Layer kind="bar" label={title}>
      <RideBarView driver={driver} status={job ? jobStatusLabel(job) : 'Open your ride'} onOpen={onOpen} />
    </Layer>
  ) : null;
}

const title = 'Your ride';

type ViewProps = { driver: MetDriver | null; status: string; onOpen: () => void };
export function RideBarView({ driver, status, onOpen }: ViewProps) {
  const { top, left, right } = useSafeAreaInsets();
  return (
    <View
      role="region"
      aria-label={title}
      style={[styles.bar, { paddingTop: top + space.xs, marginLeft: left, marginRight: right }]}
    >
      <Press label="Open your ride" onPress={onOpen} style={styles.ride}>
        <Icon name="car" color={shared.info.ink} />
        <View style={styles.texts}>
          <Txt as="value" grow={1.4}>
            {driver?.vehicle?.registration_number || title}
          </Txt>
          <Txt as="small" grow={1.4} live>
            {[status, driver?.name].filter(Boolean).join(' · ')}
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
