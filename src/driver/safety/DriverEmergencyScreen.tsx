import { useState } from 'react';
import { Linking } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Button, ErrorNotice } from '../../ui/kits/riderKit';
import { Layer } from '../../ui/layers/Layer';
import { Scroll } from '../../ui/Scroll';

type Props = { api: ApiClient; visible: boolean; onClose: () => void; onAddContact: () => void };

export function DriverEmergencyScreen({ visible, onClose, onAddContact }: Props) {
  const [error, setError] = useState('');
  const call = () =>
    void Linking.openURL('tel:112').catch(() =>
      setError('Could not open your dialler. Call emergency services directly from your phone.'),
    );
  return (
    <Layer level="emergency" open={visible} label="Emergency" onClose={onClose}>
      <Scroll contentContainerStyle={{ padding: 16, gap: 12 }}>
        <Empty
          icon="alert"
          title="Choose how to get help"
          text="In immediate danger, call emergency services first."
        />
        <ErrorNotice message={error} />
        <Button title="Call Emergency Services" danger onPress={call} />
        <Button title="Add Trusted Contact" secondary onPress={onAddContact} />
        <Button title="Back" secondary onPress={onClose} />
      </Scroll>
    </Layer>
  );
}
