import type { ApiClient } from '../../core/apiClient';
import { DriverAddPaystackCard } from './cards/DriverAddPaystackCard';
import { SavedCards } from './cards/SavedCards';
import { PaymentHistory } from './history/PaymentHistory';
import { Membership } from './Membership';
import type { DriverBilling, DriverPaymentChoice } from './paymentRecords';
import type { PlanStep } from './planSteps';

type Props = {
  api: ApiClient;
  step: PlanStep;
  billing: DriverBilling | undefined;
  choice: DriverPaymentChoice | null;
  backTitle: string;
  onBack: () => void;
  onGo: (step: PlanStep) => void;
  onBillingRefresh: () => void;
};

/** The steps about cards and payments, which read their own records. All others draw nothing here. */
export function PaymentSection({ api, step, billing, choice, onGo, onBillingRefresh, ...way }: Props) {
  const onCards = () => onGo('paymentMethod');
  switch (step) {
    case 'paymentNext':
      return (
        <DriverAddPaystackCard
          api={api}
          choice={choice}
          backTitle={way.backTitle}
          onBack={way.onBack}
          onCards={onCards}
          onBillingRefresh={onBillingRefresh}
        />
      );
    case 'cancel':
      return (
        <Membership
          api={api}
          billing={billing}
          choice={choice}
          refresh={onBillingRefresh}
          onGo={(section) => onGo(section === 'cards' ? 'paymentMethod' : 'paymentHistory')}
        />
      );
    case 'paymentHistory':
      return <PaymentHistory api={api} billing={billing} onCards={onCards} />;
    case 'paymentMethod':
      return <SavedCards api={api} onAdd={() => onGo('paymentNext')} />;
    default:
      return null;
  }
}
