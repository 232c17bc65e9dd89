import { View } from 'react-native';
import { space } from '../../ui/base/tokens';
import { DriverAction } from '../../ui/kits/driverKit';
import { Layer } from '../../ui/layers/Layer';
import { SheetHead } from '../../ui/SheetHead';
import { type PortalVehicle, vehicleName } from './vehicleRecords';

type Act = (vehicle: PortalVehicle) => void;
type Props = {
  /** Open while there is one. */
  vehicle: PortalVehicle | null;
  onClose: () => void;
  onDetails: Act;
  onEdit: Act;
  onRemove: Act;
};

/** What a driver can do with a vehicle of their own. */
export function VehicleOptionsSheet({ vehicle, onClose, onDetails, onEdit, onRemove }: Props) {
  const then = (act: Act) => () => {
    onClose();
    if (vehicle) act(vehicle);
  };
  const title = vehicle ? vehicleName(vehicle) : '';
  return (
    <Layer kind="sheet" open={vehicle !== null} label={title} onClose={onClose}>
      <SheetHead title={title} onClose={onClose} />
      <View style={{ gap: space.s, padding: space.l, paddingTop: 0 }}>
        <DriverAction title="View Details" secondary onPress={then(onDetails)} />
        <DriverAction title="Edit Vehicle" secondary onPress={then(onEdit)} />
        <DriverAction title="Remove Vehicle" danger onPress={then(onRemove)} />
        <DriverAction title="Cancel" secondary onPress={onClose} />
      </View>
    </Layer>
  );
}
