import { View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Layer } from '../../ui/layers/Layer';
import { Button } from '../../ui/riderKit';

type Props = { api: ApiClient; visible: boolean; onClose: () => void; onAddContact: () => void };

export const DriverEmergencyScreen = ({ visible, onClose, onAddContact }: Props) => (
  <Layer level="emergency" open={visible} label="Emergency" onClose={onClose}>
    <View style={{ padding: 16, gap: 12 }}>
      <Empty
        icon="alert"
        title="Choose how to get help"
        text="For immediate danger, call emergency services on 112 directly. Alerts can’t be sent from here yet."
      />
      <Button title="Add Trusted Contact" onPress={onAddContact} />
      <Button title="Back" secondary onPress={onClose} />
    </View>
  </Layer>
);
