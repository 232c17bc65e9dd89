import { useState } from 'react';
import { TerminationCard } from '../../trip/ending/TerminationCard';
import { nothingSaid, type TerminationCardProps } from '../../trip/ending/useTermination';
import { FamilyTermination } from '../family/ending/FamilyTermination';
import { useFamilyEnding } from '../family/ending/useFamilyEnding';

type Props = Omit<TerminationCardProps, 'role' | 'said'>;

/** Cancels a rider's ride, or ends it before its destination, by who pays for it. */
export function RiderEndingCard(props: Props) {
  const { id, job_status, driver_user_id, payment_method } = props.job;
  const said = useState(nothingSaid);
  const [driver, setDriver] = useState(driver_user_id);
  if (driver !== driver_user_id) {
    setDriver(driver_user_id);
    // What the rider wrote about the driver who left isn't true of the next one.
    if (driver) said[1](nothingSaid);
  }
  // A new driver or stage may change the fee, so the rider has to see it anew. Their reason for cancelling stays typed.
  const key = [id, job_status, driver_user_id].join(' ');
  return payment_method === 'FAMILY_WALLET' ? (
    <FamilyEndingCard key={key} {...props} said={said} />
  ) : (
    <TerminationCard key={key} {...props} said={said} role="rider" />
  );
}

const FamilyEndingCard = (props: Parameters<typeof useFamilyEnding>[0]) => (
  <FamilyTermination {...useFamilyEnding(props)} />
);
