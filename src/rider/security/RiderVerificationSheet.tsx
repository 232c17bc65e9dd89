import type { ApiClient } from '../../core/apiClient';
import { supportEmail } from '../../core/support';
import { Empty } from '../../ui/Empty';
import { Layer } from '../../ui/layers/Layer';
import { useAsk } from '../../ui/layers/useAsk';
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

export const RiderVerificationSheet = ({ visible, ...check }: Props) => (
  <Layer kind="sheet" open={visible} label="Security Check" onClose={check.onClose}>
    <SecurityCheck {...check} />
  </Layer>
);

function SecurityCheck({ tripNotice, onClose }: Omit<Props, 'visible'>) {
  const ask = useAsk();
  return (
    <Empty icon="shield" title="Security Check" text="Soon you’ll confirm your identity here.">
      <ErrorNotice message={tripNotice} />
      <Button title="Get help" onPress={() => void riderVerificationHelp(ask)} />
      <Button title="Close" secondary onPress={onClose} />
    </Empty>
  );
}

/** Where those turn to whom the check keeps from riding. */
const riderVerificationHelp = (ask: ReturnType<typeof useAsk>) =>
  ask({
    title: 'Get help',
    text: `Contact ${supportEmail} for account and document-review help. ID approval follows a review; no instant approval is promised.`,
    answers: [{ id: 'close', title: 'Close' }],
  });
