import type { ApiClient } from '../../../core/apiClient';
import type { DriverPaymentChoice } from '../paymentRecords';
import { AddCardView } from './AddCardView';
import { useDriverCardSetup } from './useDriverCardSetup';

type Props = {
  api: ApiClient;
  choice: DriverPaymentChoice | null;
  backTitle: string;
  onBack: () => void;
  onCards: () => void;
  onBillingRefresh: () => void;
};

export const DriverAddPaystackCard = (props: Props) => (
  <Setup key={props.api.session?.user.id ?? ''} {...props} />
);

function Setup({ api, onBillingRefresh, ...way }: Props) {
  const setup = useDriverCardSetup(api, onBillingRefresh);
  return <AddCardView {...setup} {...way} />;
}
