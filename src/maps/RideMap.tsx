import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { appApi, appRole } from '../core/build';
import { serviceNow } from '../core/serviceTime';
import { useExpiryClock } from '../core/useClock';
import { lastReturn, useForeground } from '../core/useForeground';
import { usePolling } from '../core/usePolling';
import { Press } from '../ui/base/Press';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space } from '../ui/base/tokens';
import { useHidden } from '../ui/Shown';
import { TextLink } from '../ui/TextLink';
import { type MapMessage, MapSurface } from './MapSurface';
import { readMapToken } from './mapConfig';
import { type MapErrorCode, mapErrorCode, mapErrors } from './mapErrors';
import {
  drawableRoute,
  liveMarkers,
  type MapCentre,
  type MapMarker,
  type MapPoint,
  type RouteLine,
  validMapPoint,
} from './mapPoint';
import { mapGround } from './page/pageLook';

export type RideMapProps = {
  markers?: readonly MapMarker[];
  route?: RouteLine | null;
  /** Where the camera moves to; a new key takes it there again. */
  center?: MapCentre;
  /** A pin in the middle chooses a place; `onPin` hears of each. */
  picker?: boolean;
  onPin?: (point: MapPoint) => void;
  onReady?: (ready: boolean) => void;
  height?: number;
  dark?: boolean;
  fullBleed?: boolean;
  /** Height of what lies over the map's top. */
  topInset?: number;
  /** Height of the sheet over the map's bottom. */
  bottomInset?: number;
  /** Frame all markers and the route, whenever they change. */
  fit?: boolean;
  /** Frame them for each new value of this, and then leave the map to the person who looks at it. */
  scene?: string;
  homeStyle?: boolean;
};

const slowest = 25_000;
const none: MapMarker[] = [];
let views = 0;

/** The one map view of the app: fetches the map's token, hosts its page, and shows what goes wrong with a way on. */
export function RideMap({
  markers = none,
  route = null,
  center,
  picker = false,
  onPin,
  onReady,
  height = 300,
  dark = false,
  fullBleed = false,
  topInset = 64,
  bottomInset = 0,
  scene,
  fit = !picker && scene === undefined,
  homeStyle = false,
}: RideMapProps) {
  const [view] = useState(() => ++views);
  const [retries, setRetries] = useState(0);
  const [asking, setAsking] = useState(false);
  const config = usePolling(() => readMapToken(appApi), appApi.session?.user.id ?? '', 60_000);
  const token = config.data ?? '';
  const id = `vuro-map-${view}-${retries}-${dark ? 'dark' : 'light'}${homeStyle ? '-home' : ''}`;
  const { begun, status, onMessage } = usePage(token && `${id} ${token}`, picker ? onPin : undefined);
  const ready = status === 'ready';

  const tellReady = useRef(onReady);
  useEffect(() => {
    tellReady.current = onReady;
  });
  useEffect(() => tellReady.current?.(ready), [ready]);

  const clock = useExpiryClock(markers);
  const state = {
    markers: liveMarkers(markers, clock).map(({ lat, lng, label, kind, heading_degrees }) => ({
      lat,
      lng,
      label,
      kind,
      heading_degrees,
    })),
    route: drawableRoute(route),
    center: validMapPoint(center) ? { lat: center.lat, lng: center.lng, key: center.key } : undefined,
    fit,
    scene,
    topInset,
    bottomInset,
  };

  const retry = async () => {
    setRetries(retries + 1);
    setAsking(true);
    await config.refresh();
    setAsking(false);
  };

  // On the road lines break, and phones end web pages: the map comes back with the line, without a press. A page that
  // chooses a place stays, or its pin would go back.
  const lost = !picker && passing.has(status);
  const mend = useEffectEvent(async () => {
    if (await config.refresh()) setRetries((before) => before + 1);
  });
  useEffect(() => {
    if (!lost) return;
    // Only now does a phone tell of a page that it ended in the background.
    const soon = serviceNow() - lastReturn() < 10_000 ? setTimeout(() => void mend()) : undefined;
    const timer = setInterval(() => void mend(), 30_000);
    return () => {
      clearTimeout(soon);
      clearInterval(timer);
    };
  }, [lost]);
  useForeground(() => {
    if (lost) void mend();
  });

  const waiting = !token && (asking || (config.data === undefined && !config.error));
  const problem = problemText(status, token, config.error);
  const low = height < 260;
  return (
    <View
      aria-label={picker ? 'Move the map to choose your location' : 'Map showing your journey'}
      role="group"
      style={[styles.map, { height, backgroundColor: mapGround(dark) }, fullBleed && styles.square]}
    >
      {begun ? (
        <MapSurface
          token={token}
          id={id}
          picker={picker}
          dark={dark}
          homeStyle={homeStyle}
          restrictOptionalTracking={appRole === 'rider'}
          state={state}
          onMessage={onMessage}
        />
      ) : null}
      {waiting ? <ActivityIndicator style={styles.waiting} aria-label="Loading map…" /> : null}
      {token && status === 'loading' ? (
        <View style={[styles.badge, { bottom: bottomInset + 12 }]}>
          <ActivityIndicator size="small" aria-hidden />
          <Txt as="small">Loading map…</Txt>
        </View>
      ) : null}
      {problem && !waiting ? (
        <View
          style={[
            styles.problem,
            fullBleed && styles.aside,
            { bottom: bottomInset + (low ? 8 : 34) },
            low && styles.low,
          ]}
        >
          <Txt as="small" alert>
            {problem}
          </Txt>
          {/* What the page itself leads to stays its strongest button. */}
          {low ? (
            <TextLink title="Retry map" onPress={retry} />
          ) : (
            <Press label="Retry map" style={styles.retry} onPress={retry}>
              <Txt as="value" color={shared.info.ink}>
                Retry map
              </Txt>
            </Press>
          )}
        </View>
      ) : null}
    </View>
  );
}

type Status = 'loading' | 'ready' | MapErrorCode;
const passing: ReadonlySet<Status> = new Set([
  'MAP_NETWORK',
  'MAP_TIMEOUT',
  'LIBRARY_UNAVAILABLE',
  'WEBVIEW_LOAD',
  'CONTEXT_LOST',
]);

/**
 * How the page under this key fares; without a key there is none. A new key starts anew. Out of sight no page gets
 * ready, since it draws nothing: it begins once it can be seen.
 */
function usePage(wanted: string, onPin?: (point: MapPoint) => void) {
  const [last, setLast] = useState<{ key: string; status: Status }>({ key: '', status: 'loading' });
  const isReady = last.key === wanted && last.status === 'ready';
  const key = useHidden() && !isReady ? '' : wanted;
  // Forgotten at once: the same key may come back, with a new page behind it.
  if (last.key !== key) setLast({ key, status: 'loading' });
  const status = last.key === key ? last.status : 'loading';
  const silent = Boolean(key) && status === 'loading';
  useEffect(() => {
    if (!silent) return;
    const timer = setTimeout(() => setLast({ key, status: 'MAP_TIMEOUT' }), slowest);
    return () => clearTimeout(timer);
  }, [key, silent]);

  const onMessage = (message: MapMessage) => {
    if (message.type === 'ERROR') setLast({ key, status: mapErrorCode(message.code) });
    if (message.type === 'READY') setLast({ key, status: 'ready' });
    if (message.type === 'PIN' && validMapPoint(message)) onPin?.({ lat: message.lat, lng: message.lng });
  };
  return { begun: Boolean(key), status, onMessage };
}

function problemText(status: Status, token: string, configError: string): string {
  if (status !== 'loading' && status !== 'ready') return `${mapErrors[status]} (${status})`;
  if (token) return '';
  return configError ? 'Could not reach VURO’s map configuration.' : 'Map access is not configured yet.';
}

const styles = StyleSheet.create({
  map: { overflow: 'hidden', borderRadius: radius.l },
  square: { borderRadius: 0 },
  waiting: { flex: 1 },
  badge: {
    position: 'absolute',
    left: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    borderRadius: radius.pill,
    backgroundColor: shared.white,
  },
  // Over a map that fills the screen, round buttons stand at the right.
  aside: { right: 80 },
  problem: {
    position: 'absolute',
    left: space.l,
    right: space.l,
    gap: space.m,
    padding: space.l,
    borderRadius: radius.m,
    backgroundColor: shared.white,
  },
  low: { right: space.l, gap: 0, paddingVertical: space.s },
  retry: { alignItems: 'center', borderWidth: 1, borderColor: shared.edge, borderRadius: radius.m },
});
