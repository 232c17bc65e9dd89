import { type Job, type Stop, shownStops } from '../../core/records/trip';
import type { MapCentre, MapMarker, RouteLine } from '../../maps/mapPoint';
import { RideMap } from '../../maps/RideMap';
import type { ShownRide } from './liveRide';

type Props = {
  job: Job;
  stops: readonly Stop[];
  /** A driver is being looked for. */
  searching?: boolean;
  /** Where the driver's car is. */
  fix?: ShownRide['position'];
  route?: RouteLine | null;
  height: number;
  /** How high the header is that lies over the map's top. */
  head?: number;
  /** How much of the map the panel covers. */
  inset?: number;
  center?: MapCentre;
};

/** The ride on the map. It shows everything at first and when a new driver comes; then the rider moves it. */
export function JourneyMap({ job, stops, searching = false, fix = null, route = null, ...map }: Props) {
  const { height, head = 0, inset = 0, center } = map;
  return (
    <RideMap
      fullBleed
      homeStyle
      markers={journeyMarkers(job, stops, fix, searching)}
      route={route}
      height={height}
      topInset={head}
      bottomInset={inset}
      center={center}
      scene={inset > 0 ? (fix && job.driver_user_id) || '' : undefined}
    />
  );
}

export function journeyMarkers(
  job: Job,
  stops: readonly Stop[],
  fix: ShownRide['position'],
  searching = false,
): MapMarker[] {
  const end = (at: 'pickup' | 'dropoff', kind: MapMarker['kind'], name: string) =>
    ({
      lat: job[`${at}_lat`],
      lng: job[`${at}_lng`],
      label: job[`${at}_address`] || name,
      kind,
    }) as MapMarker;
  return [
    end('pickup', searching ? 'search' : 'pickup', 'Pickup'),
    ...shownStops(stops).map((stop, at) => ({
      ...stop,
      label: `Stop ${at + 1}: ${stop.address}`,
      kind: 'stop' as const,
    })),
    end('dropoff', 'destination', 'Destination'),
    ...(fix ? [{ ...fix, label: 'Your assigned driver', kind: 'driver' as const }] : []),
  ];
}
