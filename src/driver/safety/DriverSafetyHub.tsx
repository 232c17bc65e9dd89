import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Button } from '../../ui/kits/riderKit';

export const DriverSafetyPhase5 = ({ onHelp }: { api: ApiClient; onHelp: () => void }) => (
  <Empty
    icon="shield"
    title="Your safety"
    text="Soon you’ll choose your trusted contacts here. In an emergency, call 112."
  >
    <Button title="Get help" secondary onPress={onHelp} />
  </Empty>
);
