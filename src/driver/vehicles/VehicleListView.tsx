import { StyleSheet, View } from 'react-native';
import { Notice } from '../../ui/base/Notice';
import { Press } from '../../ui/base/Press';
import { Txt } from '../../ui/base/Txt';
import { space, tones } from '../../ui/base/tokens';
import { Icon } from '../../ui/Icon';
import { DriverAction, DriverEmpty, DriverPanel } from '../../ui/kits/driverKit';
import { Loading } from '../../ui/Loading';
import { Pill } from '../../ui/Pill';
import { VehicleHeader } from './VehicleHeader';
import { type PortalVehicle, type VehicleDraft, type VehicleList, vehicleName } from './vehicleRecords';
import { listTag } from './vehicleState';

type Props = {
  /** Absent until it is known. */
  list: VehicleList | undefined;
  failed: boolean;
  /** The driver's user id. */
  user: string;
  onRefresh: () => void;
  onAdd: (draft?: VehicleDraft) => void;
  onOpen: (vehicle: PortalVehicle) => void;
  onOptions: (vehicle: PortalVehicle) => void;
};

/** The driver's vehicles, and those that were only begun. */
export function VehicleListView({ list, failed, user, onRefresh, onAdd, onOpen, onOptions }: Props) {
  const empty = list && list.vehicles.length + list.drafts.length === 0;
  return (
    <>
      <Txt muted>Manage your vehicles and their approval status on Vuro.</Txt>
      <DriverAction title="+ Add Vehicle" onPress={() => onAdd()} />
      {failed ? (
        <Notice mood="warn" icon="alert" text="Could not load your vehicles.">
          <DriverAction title="Retry" secondary onPress={onRefresh} />
        </Notice>
      ) : null}
      {list || failed ? null : <Loading text="Loading your vehicles…" />}
      {empty ? (
        <DriverPanel>
          <DriverEmpty
            icon="car"
            title="No vehicles added yet"
            description="Add a vehicle to your Vuro account to begin the vehicle approval process."
          />
          <DriverAction title="Add Your First Vehicle" secondary onPress={() => onAdd()} />
        </DriverPanel>
      ) : null}
      {list?.vehicles.map((vehicle) => (
        <DriverPanel key={vehicle.id}>
          <Press
            label={[vehicleName(vehicle), vehicle.registration_number].join(', ')}
            value={[tags(vehicle)[0].text, tags(vehicle)[1].text].join(', ')}
            onPress={() => onOpen(vehicle)}
            style={styles.card}
          >
            <VehicleHeader vehicle={vehicle} />
            <Txt muted>{`${vehicle.passenger_capacity ?? 0} passenger seats`}</Txt>
            <State label="Vehicle" tag={tags(vehicle)[0]} />
            <State label="Driver Link" tag={tags(vehicle)[1]} />
            <View style={styles.more}>
              <Txt as="value" color={tones.driver.accent}>
                View Details
              </Txt>
              <Icon name="chevron" size={17} color={tones.driver.accent} />
            </View>
          </Press>
          {vehicle.owner_user_id === user ? (
            <DriverAction
              title="Vehicle options"
              label={`Vehicle options: ${vehicle.registration_number}`}
              secondary
              onPress={() => onOptions(vehicle)}
            />
          ) : null}
        </DriverPanel>
      ))}
      {list?.drafts.map((draft) => (
        <DriverPanel key={draft.id}>
          <View style={styles.state}>
            <Txt as="heading">{draftName(draft)}</Txt>
            <Pill {...listTag('DRAFT', 'vehicle')} />
          </View>
          <Txt muted>Not approved for trips. Continue when ready.</Txt>
          <DriverAction
            title="Continue Editing Draft"
            label={`Continue Editing Draft: ${draftName(draft)}`}
            secondary
            onPress={() => onAdd(draft)}
          />
        </DriverPanel>
      ))}
      <DriverAction title="Refresh vehicles" secondary onPress={onRefresh} />
    </>
  );
}

const tags = ({ vehicle_status, link_status, can_go_online }: PortalVehicle) =>
  [listTag(vehicle_status, 'vehicle'), listTag(can_go_online ? 'APPROVED' : link_status, 'link')] as const;

const draftName = ({ details: { make, model } }: VehicleDraft) =>
  [make, model].filter(Boolean).join(' ') || 'New vehicle';

const State = ({ label, tag }: { label: string; tag: ReturnType<typeof listTag> }) => (
  <View style={styles.state}>
    <Txt>{label}</Txt>
    <Pill {...tag} />
  </View>
);

const styles = StyleSheet.create({
  card: { alignItems: 'stretch', gap: space.s },
  state: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.s,
  },
  more: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
});
