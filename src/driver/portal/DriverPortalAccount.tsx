import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/riderKit';

type Props = { api: ApiClient; onManageVehicles: () => void; onProfileChanged: () => void };

export const DriverPortalAccount = ({ onManageVehicles }: Props) => (
  <Empty icon="user" title="Account" text="Your details can’t be changed here yet.">
    <Button title="Manage Vehicles" secondary onPress={onManageVehicles} />
  </Empty>
);
