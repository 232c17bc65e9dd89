import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { type SavedCards, useSavedCards } from '../cards/useSavedCards';
import { RidePaymentChoice } from './RidePaymentChoice';
import { RidePaymentPages } from './RidePaymentPages';
import { anyCardPayment, cardRidePayment, type RidePayment } from './ridePayment';

export type RidePaymentProps = {
  api: ApiClient;
  owner: string;
  disabled?: boolean;
  /** The price may be paid by card, under the terms that this app shows. Unknown while there is no price. */
  cardAvailable: boolean | undefined;
  value: RidePayment;
  onChange: (payment: RidePayment) => void;
  /** The card changed by itself, as when the chosen one was removed: an error stays until the rider answers it. */
  onNote: (payment: RidePayment) => void;
  /** The rider has saved their first card. A price made without one can't be paid by card, so they need another. */
  onFirstCard: () => void;
};

/** Tells when a rider without cards has saved one: they want to pay for this very ride with it. */
export function useFirstCard({ cards, known }: SavedCards, onFirstCard: () => void) {
  const without = useRef(false);
  const has = cards.length > 0;
  const tell = useEffectEvent(onFirstCard);
  useEffect(() => {
    if (without.current && has) tell();
    without.current = known && !has;
  }, [known, has]);
}

/** How the ride that is being planned will be paid. Whoever chose a card pays cash only by choosing that. */
export function RiderRidePayment(props: RidePaymentProps) {
  const { api, owner, cardAvailable, value, onChange, disabled } = props;
  const saved = useSavedCards(api, owner);
  useFirstCard(saved, props.onFirstCard);
  const [page, setPage] = useState<'cards' | 'add' | null>(null);
  const { cards, known, failed } = saved;
  // Which card is open: a ride that is booked again doesn't tell, and the chosen one may have been removed.
  const unnamed = value.method === 'CARD' && known && !failed && !cards.some(({ id }) => id === value.cardId);
  // Of several cards without a default, the rider chooses.
  const other = cards.find(({ isDefault }) => isDefault) ?? (cards[1] ? undefined : cards[0]);
  const due = unnamed && Boolean(value.cardId || other);
  const change = useEffectEvent(() => props.onNote(other ? cardRidePayment(other) : anyCardPayment()));
  useEffect(() => {
    if (due) change();
  }, [due]);
  return (
    <>
      <RidePaymentChoice
        saved={saved}
        cardAvailable={cardAvailable}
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
