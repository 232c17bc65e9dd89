import { Sos } from '../ui/Sos';

export const EmergencyButton = ({ onPress }: { onPress: () => void }) => (
  <Sos label="Emergency / SOS" onPress={onPress} />
);
