import { Layer } from '../../ui/layers/Layer';
import { RiderRideProfilesView } from './RiderRideProfilesView';
import { type RideProfilesHost, useRideProfiles } from './useRideProfiles';

/** Stays mounted while it is hidden: its host shows which profile pays. */
export function RiderRideProfiles(props: RideProfilesHost) {
  const profiles = useRideProfiles(props);
  return (
    <Layer open={props.visible} label="Ride profiles" onClose={profiles.onBack}>
      <RiderRideProfilesView {...profiles} />
    </Layer>
  );
}
