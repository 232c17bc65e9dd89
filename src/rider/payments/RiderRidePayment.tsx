import { Press } from '../../ui/base/Press';
import { PlanCard, PlanSection } from '../booking/planKit';
import { CashSummary } from '../booking/ReviewSummaries';
import { cashRidePayment, type RidePayment } from './ridePayment';

type Props = { disabled?: boolean; value: RidePayment; onChange: (payment: RidePayment) => void };

/** How the ride that is being planned will be paid. */
export const RiderRidePayment = ({ disabled, value, onChange }: Props) => (
  <PlanSection title="Pay for your ride">
    <PlanCard>
      <Press
        role="radio"
        label="Cash"
        checked={value.method === 'CASH'}
        disabled={disabled}
        onPress={() => onChange(cashRidePayment())}
        style={{ alignItems: 'stretch' }}
      >
        <CashSummary />
      </Press>
    </PlanCard>
  </PlanSection>
);
