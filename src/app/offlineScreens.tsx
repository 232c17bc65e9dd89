import { use, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ApiClient } from '../core/apiClient';
import { ApiError } from '../core/apiError';
import { getDriverConnection, reportDriverNetwork, subscribeDriverConnection } from '../core/connection';
import { requestScreenRefresh } from '../core/screenRefresh';
import { useAction } from '../core/useAction';
import { useForeground } from '../core/useForeground';
import { useOutOfSight } from '../trip/rideInSight';
import { type ButtonLook, KitButton, outlined } from '../ui/base/KitButton';
import { Txt } from '../ui/base/Txt';
import { shared, space } from '../ui/base/tokens';
import { IconTile } from '../ui/IconTile';
import { Layer } from '../ui/layers/Layer';
import { HelpContext } from '../ui/page/PageBoundary';
import { Scroll } from '../ui/page/Scroll';
import { BarFrame } from './BarFrame';

type Props = {
  api: ApiClient;
  active: boolean;
  /** The ride that runs. What was last heard of its car stays in sight. */
  ride: string | null;
};

export const DriverOfflineScreen = (props: Props) => (
  <ConnectionOfflineScreen {...props} checkPath="/v1/driver/duty" testID="vuro-driver-fullscreen-offline" />
);
export const RiderOfflineScreen = (props: Props & { onRecovered?: () => void }) => (
  <ConnectionOfflineScreen {...props} checkPath="/health" testID="vuro-rider-fullscreen-offline" />
);

type ConnectionProps = Props & { checkPath: string; testID: string; onRecovered?: () => void };

/** While the backend can't be reached: hides everything but the emergency screens, or stands above a running ride. */
export function ConnectionOfflineScreen({ api, active, ride, ...check }: ConnectionProps) {
  const { checkPath, testID, onRecovered } = check;
  const offline = useSyncExternalStore(subscribeDriverConnection, getDriverConnection) === 'offline';
  const helps = useOutOfSight(ride);
  const { busy, run } = useAction();
  const retry = () =>
    void run(async () => {
      try {
        await api.request(checkPath);
      } catch (error) {
        // Also a refusal shows that the backend can be reached.
        if (isAnswer(error)) reconnected();
        return;
      }
      reconnected();
      onRecovered?.();
    });

  const state = { testID, busy, onRetry: retry };
  return active && offline ? (
    <Layer level="offline" kind={ride ? 'bar' : 'plain'} helps={helps} label={title}>
      {ride ? <OfflineBar {...state} helps={helps} /> : <OfflineCover {...state} />}
    </Layer>
  ) : null;
}

function reconnected() {
  reportDriverNetwork('online');
  // Whatever failed meanwhile needn't wait for its next turn.
  requestScreenRefresh();
}

const isAnswer = (error: unknown) =>
  error instanceof ApiError && error.status > 0 && error.code !== 'CONNECTION_INTERRUPTED';

type CoverProps = { testID?: string; busy: boolean; onRetry: () => void };
export function OfflineCover({ testID, busy, onRetry }: CoverProps) {
  useForeground(onRetry);
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View testID={testID} style={[styles.cover, { paddingTop: top, paddingBottom: bottom }]}>
      <Scroll tabIndex={0} contentContainerStyle={styles.content}>
        <IconTile icon="globeOff" size={96} />
        <Txt as="title" header center>
          {title}
        </Txt>
        <Txt muted center>
          {advice}
        </Txt>
      </Scroll>
      <View style={styles.foot}>
        <View style={styles.help}>{use(HelpContext)}</View>
        <Retry busy={busy} onRetry={onRetry} />
      </View>
    </View>
  );
}

/** The same in few words, since the ride beneath counts more. Its own page has the way to help itself. */
export function OfflineBar({ testID, busy, helps = true, onRetry }: CoverProps & { helps?: boolean }) {
  const help = use(HelpContext);
  useForeground(onRetry);
  return (
    <BarFrame
      testID={testID}
      label={title}
      fill={shared.warn.fill}
      foot={<Retry small busy={busy} onRetry={onRetry} />}
    >
      <View style={styles.texts}>
        <Txt as="value" header alert grow={1.4}>
          {title}
        </Txt>
        <Txt as="small" grow={1.4}>
          {advice}
        </Txt>
      </View>
      {helps ? help : null}
    </BarFrame>
  );
}

const title = 'No internet connection';
const advice = 'Check your Wi-Fi or mobile data connection, then try again.';

const Retry = ({ busy, onRetry, ...look }: Omit<CoverProps, 'testID'> & { small?: boolean }) => (
  <KitButton
    {...look}
    look={retryLook}
    title={busy ? 'Connecting…' : 'Try again'}
    busy={busy}
    onPress={onRetry}
  />
);

const retryLook: ButtonLook<'small'> = {
  // The page beneath this bar has a main button of its own.
  flags: { small: { ...outlined(shared.edge), height: 48 } },
  radius: 14,
};

const styles = StyleSheet.create({
  cover: { ...StyleSheet.absoluteFill, backgroundColor: shared.white },
  content: { flexGrow: 1, justifyContent: 'center', alignItems: 'center', gap: space.m, padding: space.xl },
  help: { alignItems: 'center' },
  texts: { flex: 1 },
  foot: { width: '100%', maxWidth: 640, alignSelf: 'center', padding: space.l, gap: space.l },
});
