import type { ApiClient } from '../../core/apiClient';
import { Empty } from '../../ui/Empty';
import { Layer } from '../../ui/layers/Layer';
import { Button, ErrorNotice } from '../../ui/riderKit';
import type { SecurityCheckKind } from './riderEligibility';

type Props = {
  api: ApiClient;
  visible: boolean;
  kind: SecurityCheckKind;
  /** What became of the trip that waits for the check. */
  tripNotice?: string;
  onClose: () => void;
};

export const RiderVerificationSheet = ({ visible, tripNotice, onClose }: Props) => (
  <Layer kind="sheet" open={visible} label="Security Check" onClose={onClose}>
    <Empty icon="shield" title="Security Check" text="Soon you’ll confirm your identity here.">
      <ErrorNotice message={tripNotice} />
      <Button title="Close" secondary onPress={onClose} />
    </Empty>
  </Layer>
);
