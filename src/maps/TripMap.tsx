import { useColorScheme } from 'react-native';
import type { Job, Stop } from '../core/records/trip';
import { useClockValue } from '../core/useClock';
import type { MapMarker } from './mapPoint';
import { RideMap } from './RideMap';
import type { TripTracking } from './tripTracking';

type Props = {
  job: Job;
  stops: readonly Stop[];
  /** The driver's own view. */
  driverMode: boolean;
  tracking: TripTracking;
  height?: number;
  topInset?: number;
  bottomInset?: number;
  scene?: string;
  fullBleed?: boolean;
  /** Keeps the driver's map light at night. */
  lightDriverTrip?: boolean;
};

export function TripMap({ job, stops, driverMode, tracking, lightDriverTrip = false, ...map }: Props) {
  const darkPhone = useColorScheme() === 'dark';
  const night = useClockValue(isNight);
  const dark = driverMode && !lightDriverTrip && (darkPhone || night);
  return (
    <RideMap
      {...map}
      dark={dark}
      markers={tripMarkers(job, stops, tracking.location, driverMode)}
      route={tracking.route?.geometry ?? null}
    />
  );
}

export function isNight(time: number): boolean {
  const hour = new Date(time).getHours();
  return hour < 6 || hour >= 18;
}

export function tripMarkers(
  job: Job,
  stops: readonly Stop[],
  car: TripTracking['location'],
  driverMode: boolean,
): MapMarker[] {
  const at = (lat: unknown, lng: unknown) => ({ lat, lng }) as { lat: number; lng: number };
  return [
    { ...at(job.pickup_lat, job.pickup_lng), label: 'Pickup', kind: 'pickup' },
    { ...at(job.dropoff_lat, job.dropoff_lng), label: 'Destination', kind: 'destination' },
    ...stops
      .filter(({ stop_status }) => stop_status === 'PENDING' || stop_status === 'ARRIVED')
      .map((stop) => ({ ...stop, label: stop.address, kind: 'stop' as const })),
    ...(car ? [{ ...car, label: driverMode ? 'Your car' : 'Your driver', kind: 'driver' as const }] : []),
  ];
}
