import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { CardStatus } from '../../trip/PaymentStatusCard';
import { RiderAddPaystackCard } from '../cards/RiderAddPaystackCard';
import { RiderPaystackFinalCard } from './RiderPaystackFinalCard';
import { RiderPaystackRecoveryCard } from './RiderPaystackRecoveryCard';
import { RiderPaystackRefundCard } from './RiderPaystackRefundCard';
import type { CardRide } from './useCardRide';

type Props = { api: ApiClient; job: Job; ride: CardRide };

/** What the card paid for a ride, what comes back to it, and what is still to be agreed to. */
export function RideCard({ api, job, ride }: Props) {
  const [adding, setAdding] = useState(false);
  const onAddCard = () => setAdding(true);
  return (
    <>
      <CardStatus
        api={api}
        jobId={job.id}
        poll={ride.card}
        over={ride.isOver}
        fee={job.cancellation_fee_cents}
      />
      {ride.comesBack ? <RiderPaystackRefundCard api={api} jobId={job.id} poll={ride.refund} /> : null}
      {ride.ended ? (
        <RiderPaystackFinalCard api={api} jobId={job.id} ride={ride} onAddCard={onAddCard} />
      ) : null}
      {ride.isOver ? null : <RiderPaystackRecoveryCard ride={ride} onAddCard={onAddCard} />}
      <RiderAddPaystackCard
        api={api}
        visible={adding}
        onClose={() => setAdding(false)}
        onChanged={() => {
          setAdding(false);
          ride.charge.onCardAdded();
        }}
      />
    </>
  );
}
