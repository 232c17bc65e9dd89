import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/riderKit';

export const DriverSafetyPhase5 = ({ onHelp }: { api: ApiClient; onHelp: () => void }) => (
  <Empty icon="shield" title="Safety" text="Trusted contacts can’t be added here yet.">
    <Button title="Get help" secondary onPress={onHelp} />
  </Empty>
);
