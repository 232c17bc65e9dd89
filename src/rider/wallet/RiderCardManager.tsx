import { Layer } from '../../ui/layers/Layer';
import { RiderCardManagerView } from './RiderCardManagerView';
import { type CardManagerProps, useCardManager } from './useCardManager';

/** Stays mounted while it is hidden, for the answers that are still to come. */
export function RiderCardManager({
  onAutoRefill,
  ...props
}: CardManagerProps & { onAutoRefill?: () => void }) {
  const manager = useCardManager(props);
  return (
    <Layer open={props.visible} label="Manage cards" onClose={manager.onBack}>
      <RiderCardManagerView {...manager} onAutoRefill={onAutoRefill} />
    </Layer>
  );
}
