import { StyleSheet, View } from 'react-native';
import type { Job } from '../../core/records/trip';
import { type MapMarker, validMapPoint } from '../../maps/mapPoint';
import { RideMap } from '../../maps/RideMap';
import { radius } from '../../ui/base/tokens';

type Places = Pick<
  Job,
  'pickup_lat' | 'pickup_lng' | 'pickup_address' | 'dropoff_lat' | 'dropoff_lng' | 'dropoff_address'
>;

const pickupOf = ({ pickup_lat: lat, pickup_lng: lng }: Places) => ({ lat, lng });
const dropoffOf = ({ dropoff_lat: lat, dropoff_lng: lng }: Places) => ({ lat, lng });

export const hasPlaces = (job: Places) => validMapPoint(pickupOf(job)) && validMapPoint(dropoffOf(job));

type Props = { job: Places; height: number; dropoff?: string };

/** Where a trip began and ended; nothing where that isn't known. */
export function TripPlacesMap({ job, height, dropoff: name = 'Destination' }: Props) {
  const [pickup, dropoff] = [pickupOf(job), dropoffOf(job)];
  if (!validMapPoint(pickup) || !validMapPoint(dropoff)) return null;
  const markers: MapMarker[] = [
    { ...pickup, kind: 'pickup', label: job.pickup_address || 'Pickup' },
    { ...dropoff, kind: 'destination', label: job.dropoff_address || name },
  ];
  return (
    <View style={[styles.map, { height }]}>
      <RideMap markers={markers} height={height} fullBleed />
    </View>
  );
}

const styles = StyleSheet.create({ map: { borderRadius: radius.l, overflow: 'hidden' } });
