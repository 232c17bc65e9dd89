import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/riderKit';

export const DriverVehiclesPhase = ({ onBack }: { api: ApiClient; onBack: () => void }) => (
  <Empty icon="car" title="Your vehicles" text="They can’t be shown here yet.">
    <Button title="Back" secondary onPress={onBack} />
  </Empty>
);
