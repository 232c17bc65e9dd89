import { use, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ApiClient } from '../core/apiClient';
import { ApiError } from '../core/apiError';
import { getDriverConnection, reportDriverNetwork, subscribeDriverConnection } from '../core/connection';
import { requestScreenRefresh } from '../core/screenRefresh';
import { useAction } from '../core/useAction';
import { useForeground } from '../core/useForeground';
import { type ButtonLook, KitButton } from '../ui/base/KitButton';
import { Txt } from '../ui/base/Txt';
import { shared, space } from '../ui/base/tokens';
import { IconTile } from '../ui/IconTile';
import { Layer } from '../ui/layers/Layer';
import { HelpContext } from '../ui/PageBoundary';
import { Scroll } from '../ui/Scroll';

type Props = { api: ApiClient; active: boolean };

export const DriverOfflineScreen = (props: Props) => (
  <ConnectionOfflineScreen {...props} checkPath="/v1/driver/duty" testID="vuro-driver-fullscreen-offline" />
);
export const RiderOfflineScreen = (props: Props & { onRecovered?: () => void }) => (
  <ConnectionOfflineScreen {...props} checkPath="/health" testID="vuro-rider-fullscreen-offline" />
);

type ConnectionProps = Props & { checkPath: string; testID: string; onRecovered?: () => void };

/** Hides everything but the emergency screens while the backend can't be reached. */
export function ConnectionOfflineScreen({ api, active, checkPath, testID, onRecovered }: ConnectionProps) {
  const offline = useSyncExternalStore(subscribeDriverConnection, getDriverConnection) === 'offline';
  const { busy, run } = useAction();
  const retry = () =>
    void run(async () => {
      try {
        await api.request(checkPath);
      } catch (error) {
        // A refusal is an answer as well.
        if (isAnswer(error)) reconnected();
        return;
      }
      reconnected();
      onRecovered?.();
    });

  return active && offline ? (
    <Layer level="offline" kind="plain" label="No internet connection">
      <OfflineCover testID={testID} busy={busy} onRetry={retry} />
    </Layer>
  ) : null;
}

function reconnected() {
  reportDriverNetwork(true);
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
          No internet connection
        </Txt>
        <Txt muted center>
          Check your Wi-Fi or mobile data connection, then try again.
        </Txt>
      </Scroll>
      <View style={styles.foot}>
        <View style={styles.help}>{use(HelpContext)}</View>
        <KitButton
          look={retryLook}
          title={busy ? 'Connecting…' : 'Try again'}
          busy={busy}
          onPress={onRetry}
        />
      </View>
    </View>
  );
}

const retryLook: ButtonLook<never> = {
  radius: 14,
  dim: [0.7, 0.75],
};

const styles = StyleSheet.create({
  cover: { ...StyleSheet.absoluteFill, backgroundColor: shared.white },
  content: { flexGrow: 1, justifyContent: 'center', alignItems: 'center', gap: space.m, padding: space.xl },
  help: { alignItems: 'center' },
  foot: { width: '100%', maxWidth: 640, alignSelf: 'center', padding: space.l, gap: space.l },
});
