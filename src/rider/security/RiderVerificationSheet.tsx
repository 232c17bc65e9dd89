import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Layer } from '../../ui/layers/Layer';
import { Button } from '../../ui/riderKit';

type Props = { api: ApiClient; visible: boolean; kind: 'account'; onClose: () => void };

export const RiderVerificationSheet = ({ visible, onClose }: Props) => (
  <Layer kind="sheet" open={visible} label="Security Check" onClose={onClose}>
    <Empty icon="shield" title="Security Check" text="Soon you’ll confirm your identity here.">
      <Button title="Close" secondary onPress={onClose} />
    </Empty>
  </Layer>
);
