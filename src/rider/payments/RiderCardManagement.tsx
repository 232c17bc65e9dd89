import { RiderCardManager } from './RiderCardManager';
import type { CardManagementPort, CardSnapshot } from './savedCards';

type Props = {
  owner: string;
  visible: boolean;
  port?: CardManagementPort;
  onClose: () => void;
  onRemoved: (snapshot: CardSnapshot, cardIds: readonly string[]) => void;
};

/** Where a rider's saved cards are removed. No card pays for refills yet, so none has to stay for them. */
export const RiderCardManagement = (props: Props) => <RiderCardManager {...props} />;
