import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/kits/riderKit';

type Props = { api: ApiClient; onManageVehicles: () => void; onProfileChanged: () => void };

export const DriverPortalAccount = ({ onManageVehicles }: Props) => (
  <Empty icon="user" title="Your details" text="Soon you’ll keep them up to date here.">
    <Button title="Manage Vehicles" secondary onPress={onManageVehicles} />
  </Empty>
);
