import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useSavedCards } from '../cards/useSavedCards';
import { RidePaymentChoice } from './RidePaymentChoice';
import { RidePaymentPages } from './RidePaymentPages';
import { cashRidePayment, type RidePayment } from './ridePayment';

export type RidePaymentProps = {
  api: ApiClient;
  owner: string;
  disabled?: boolean;
  /** The price may be paid by card, under the terms that this app shows. Unknown while there is no price. */
  cardAvailable: boolean | undefined;
  value: RidePayment;
  onChange: (payment: RidePayment) => void;
};

/** How the ride that is being planned will be paid. A card that can't pay for it any more gives way to cash. */
export function RiderRidePayment({ api, owner, cardAvailable, value, onChange, disabled }: RidePaymentProps) {
  const saved = useSavedCards(api, owner);
  const [page, setPage] = useState<'cards' | 'add' | null>(null);
  const chosen = saved.cards.find(({ id }) => id === value.cardId);
  const lost = value.method === 'CARD' && saved.known && (!chosen || cardAvailable === false);
  const payCash = useEffectEvent(() => onChange(cashRidePayment()));
  useEffect(() => {
    if (lost) payCash();
  }, [lost]);
  return (
    <>
      <RidePaymentChoice
        saved={saved}
        cardAvailable={cardAvailable === true}
        disabled={disabled}
        value={value}
        onChange={onChange}
        onOpen={setPage}
      />
      <RidePaymentPages
        api={api}
        owner={owner}
        page={page}
        onClose={() => setPage(null)}
        onChanged={saved.refresh}
      />
    </>
  );
}
