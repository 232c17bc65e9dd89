import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import * as v from 'valibot';
import { listOf } from '../core/answers';
import { appApi } from '../core/build';
import type { Point } from '../core/records/trip';
import { useExpiryClock } from '../core/useClock';
import { usePolling } from '../core/usePolling';
import { Txt } from '../ui/base/Txt';
import { radius, shared, space } from '../ui/base/tokens';
import { isExpired, type MapCentre, type MapMarker, type RouteLine } from './mapPoint';
import { RideMap } from './RideMap';

type Props = {
  pickup: Point | null;
  destination: Point | null;
  stops: readonly (Point | null)[];
  route: RouteLine | null;
  height?: number;
  fullBleed?: boolean;
  bottomInset?: number;
  /** The map behind the rider's home: the camera stays where it is. */
  homeMode?: boolean;
  center?: MapCentre;
};

const position = v.object({ lat: v.number(), lng: v.number(), count: v.number(), expires_at: v.string() });
const nearbyDrivers = v.object({ positions: listOf(position) });
type Position = v.InferOutput<typeof position>;

const pretoria = { lat: -25.7479, lng: 28.1881 };
const none: Position[] = [];

/** The booking's places with the drivers around the pickup. */
export function BookingMap({
  pickup,
  destination,
  stops,
  route,
  height = 300,
  fullBleed = false,
  bottomInset = 0,
  homeMode = false,
  center,
}: Props) {
  const { top } = useSafeAreaInsets();
  const { fontScale } = useWindowDimensions();
  const [ready, setReady] = useState(false);
  const user = appApi.session?.user.id ?? '';
  const nearby = usePolling(
    async () => {
      if (!pickup) return null;
      const path = `/v1/rider/nearby-drivers?lat=${plain(pickup.lat)}&lng=${plain(pickup.lng)}`;
      return v.parse(nearbyDrivers, await appApi.request(path)).positions;
    },
    `${user} ${pickup?.lat} ${pickup?.lng}`,
    15_000,
  );
  const positions = nearby.error ? none : (nearby.data ?? none);
  const clock = useExpiryClock(positions);
  const live = positions.filter(({ expires_at }) => !isExpired(expires_at, clock));

  const markers = bookingMarkers(pickup, destination, stops, live);
  const caption = nearbyCaption(pickup, nearby.error, nearby.data && live);
  // On the home, the caption stands above the line at the map's foot that names the map's makers, and grows upwards.
  // Large text may leave no room for it there, beneath the home's head. While a ride is planned, it stands beside the
  // back arrow, where it hides no part of the route.
  const bottom = Math.min(bottomInset + 66, height - 128);
  const fits = !homeMode || height - bottom >= 128 * Math.min(fontScale, 2);
  const place = homeMode
    ? { bottom, maxWidth: '90%' as const }
    : { top: top + 12, left: 76, maxWidth: '72%' as const };
  return (
    <View>
      <RideMap
        markers={markers}
        route={route}
        height={height}
        fullBleed={fullBleed}
        topInset={top + 64}
        bottomInset={bottomInset}
        // The planner's map looks like the home's, by day and by night.
        homeStyle
        onReady={setReady}
        fit={!homeMode}
        center={center ?? (markers.length > 0 ? undefined : pretoria)}
      />
      {/* A map that failed needs the room for the way to bring it back. */}
      {fits && (ready || !fullBleed) ? (
        <View style={fullBleed ? [styles.floating, place] : styles.below}>
          <Txt as="caption" live>
            {caption}
          </Txt>
        </View>
      ) : null}
    </View>
  );
}

/** Small numbers would otherwise turn into powers of ten. */
const plain = (degrees: number) => (Math.abs(degrees) < 1e-6 ? degrees.toFixed(9) : String(degrees));

const drivers = (count: number) => `${count} nearby driver${count === 1 ? '' : 's'}`;

function bookingMarkers(
  pickup: Point | null,
  destination: Point | null,
  stops: readonly (Point | null)[],
  live: readonly Position[],
): MapMarker[] {
  const at = (point: Point | null, label: string, kind: MapMarker['kind']) =>
    point ? [{ lat: point.lat, lng: point.lng, label, kind }] : [];
  return [
    ...at(pickup, 'Pickup', 'pickup'),
    ...at(destination, 'Destination', 'destination'),
    ...stops.flatMap((stop) => at(stop, 'Stop', 'stop')),
    ...live.flatMap(cars),
  ];
}

/** Drivers who are known to be at one place stand about it. */
const cars = ({ lat, lng, count }: Position): MapMarker[] =>
  Array.from({ length: Math.min(count, mostCars) }, (_, at) => {
    const [turn, far] = [at * 2.4, 0.0006 * Math.sqrt(at)];
    return {
      lat: lat + far * Math.cos(turn),
      lng: lng + far * Math.sin(turn),
      label: drivers(1),
      kind: 'nearby',
    };
  });
const mostCars = 12;

export function nearbyCaption(
  pickup: Point | null,
  error: string,
  live: readonly { count: number }[] | null | undefined,
): string {
  if (!pickup) return 'Choose pickup to see nearby drivers';
  if (error) return 'Nearby availability unavailable';
  if (!live) return 'Checking nearby availability…';
  return `${drivers(live.reduce((sum, { count }) => sum + count, 0))} · approximate positions`;
}

const styles = StyleSheet.create({
  below: { paddingVertical: space.s },
  floating: {
    position: 'absolute',
    left: space.l,
    paddingHorizontal: space.m,
    paddingVertical: 6,
    borderRadius: radius.pill,
    backgroundColor: shared.white,
  },
});
