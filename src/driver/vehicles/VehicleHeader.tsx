import { Image, StyleSheet, View } from 'react-native';
import { Txt } from '../../ui/base/Txt';
import { radius, shared, space, tones } from '../../ui/base/tokens';
import { wholePlate } from '../../ui/formats/plate';
import { Icon } from '../../ui/Icon';
import { useStoredPhoto } from '../../ui/pictures/useStoredPhoto';
import { useShort } from '../../ui/useShort';
import { type PortalVehicle, vehicleName, vehiclePicture } from './vehicleRecords';

type PictureProps = { vehicle: Pick<PortalVehicle, 'image_url'>; tall?: boolean };

/** The photo by which a driver knows the vehicle, or a car in its place. */
export function VehiclePhoto({ vehicle, tall }: PictureProps) {
  const short = useShort();
  const uri = useStoredPhoto(vehiclePicture(vehicle));
  return (
    <View style={[styles.frame, tall && styles.tall, tall && short && styles.low]}>
      {uri ? (
        <Image source={{ uri }} resizeMode="contain" aria-hidden style={styles.picture} />
      ) : (
        <Icon name="car" size={tall ? 96 : 40} color={tones.driver.accent} />
      )}
    </View>
  );
}

/** Which vehicle a page is about. */
export const VehicleHeader = ({ vehicle }: { vehicle: PortalVehicle }) => (
  <View style={styles.row}>
    <VehiclePhoto vehicle={vehicle} />
    <View style={styles.texts}>
      <Txt as="heading">{vehicleName(vehicle)}</Txt>
      <Txt muted>{[vehicle.model_year, vehicle.colour].filter(Boolean).join(' · ')}</Txt>
      <Txt as="value">{wholePlate(vehicle.registration_number)}</Txt>
    </View>
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1, gap: 2 },
  frame: {
    width: 96,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    backgroundColor: shared.info.fill,
    overflow: 'hidden',
  },
  tall: { width: '100%', height: 190 },
  low: { height: 96 },
  picture: { width: '100%', height: '100%' },
});
