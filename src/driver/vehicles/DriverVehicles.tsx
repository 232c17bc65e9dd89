import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/kits/riderKit';

export const DriverVehiclesPhase = ({ onBack }: { api: ApiClient; onBack: () => void }) => (
  <Empty icon="car" title="Your vehicles" text="Soon you’ll add and change your vehicles here.">
    <Button title="Back" secondary onPress={onBack} />
  </Empty>
);
