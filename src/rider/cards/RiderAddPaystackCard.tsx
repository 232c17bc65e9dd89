import type { ApiClient } from '../../core/apiClient';
import { Layer } from '../../ui/layers/Layer';
import { CardSetupPage } from './CardSetupPage';
import { useCardSetup } from './useCardSetup';

type Props = { api: ApiClient; visible: boolean; onClose: () => void; onChanged: () => void };

/** "Add debit/credit card". A setup that is under way goes on while the page is closed. */
export function RiderAddPaystackCard({ onClose, ...props }: Props) {
  const setup = useCardSetup(props);
  return (
    <Layer open={props.visible} label="Add debit/credit card" onClose={onClose}>
      <CardSetupPage {...setup} onClose={onClose} />
    </Layer>
  );
}
