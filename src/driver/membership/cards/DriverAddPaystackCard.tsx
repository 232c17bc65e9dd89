import type { ApiClient } from '../../../core/apiClient';
import type { DriverPaymentChoice } from '../paymentRecords';
import { AddCardView } from './AddCardView';
import { useDriverCardSetup } from './useDriverCardSetup';

type Props = {
  api: ApiClient;
  choice: DriverPaymentChoice | null;
  onBack: () => void;
  onCards: () => void;
  onBillingRefresh: () => void;
};

export const DriverAddPaystackCard = (props: Props) => (
  <Setup key={props.api.session?.user.id ?? ''} {...props} />
);

function Setup({ api, choice, onBack, onCards, onBillingRefresh }: Props) {
  const setup = useDriverCardSetup(api, onBillingRefresh);
  return <AddCardView {...setup} choice={choice} onBack={onBack} onCards={onCards} />;
}
