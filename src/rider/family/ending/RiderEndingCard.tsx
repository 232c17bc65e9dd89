import { TerminationCard } from '../../../trip/ending/TerminationCard';
import type { TerminationCardProps } from '../../../trip/ending/useTermination';
import { FamilyTermination } from './FamilyTermination';
import { useFamilyEnding } from './useFamilyEnding';

type Props = Omit<TerminationCardProps, 'role'>;

/** Cancels a rider's ride, or ends it before its destination, by who pays for it. */
export function RiderEndingCard(props: Props) {
  const { id, job_status, driver_user_id, payment_method } = props.job;
  // What somebody was told holds for this driver and this stage of the ride.
  const key = [id, job_status, driver_user_id].join(' ');
  return payment_method === 'FAMILY_WALLET' ? (
    <FamilyEndingCard key={key} {...props} />
  ) : (
    <TerminationCard key={key} {...props} role="rider" />
  );
}

const FamilyEndingCard = (props: Props) => <FamilyTermination {...useFamilyEnding(props)} />;
