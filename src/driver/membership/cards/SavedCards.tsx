import { useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { usePolling } from '../../../core/usePolling';
import { useConfirmedWrite } from '../useConfirmedWrite';
import { cardsPath, type DriverPaymentCard, isNeeded, readCards } from './paymentCards';
import { SavedCardsView } from './SavedCardsView';

type Props = { api: ApiClient; onAdd: () => void };

export function SavedCards({ api, onAdd }: Props) {
  const list = usePolling(() => readCards(api), `driver-payment-cards:${api.session?.user.id ?? ''}`, 60_000);
  const { busy, error, success, write, setError } = useConfirmedWrite(api, list);
  const [options, setOptions] = useState<DriverPaymentCard | null>(null);
  const [removing, setRemoving] = useState<DriverPaymentCard | null>(null);
  const may = list.data?.capabilities;

  const change = (
    { id }: DriverPaymentCard,
    how: Pick<Parameters<typeof write>[0], 'method' | 'done' | 'shows'>,
    step = '',
  ) =>
    write({
      ...how,
      path: `${cardsPath}/${encodeURIComponent(id)}${step}`,
      body: { confirmed: true },
      onDone: () => {
        setOptions(null);
        setRemoving(null);
      },
    });

  const remove = () => {
    if (!removing || !list.data || !may?.remove_card || busy) return;
    if (isNeeded(removing.id, list.data)) {
      setRemoving(null);
      setError(
        'Add and verify another payment card before removing the card required for automatic billing.',
      );
    } else
      change(removing, {
        method: 'DELETE',
        done: 'Payment card removed. Previous transactions remain unchanged.',
        shows: ({ cards }) => !cards.some(({ id }) => id === removing.id),
      });
  };

  return (
    <SavedCardsView
      answer={list.data}
      loading={list.data === undefined && !list.error}
      failed={Boolean(list.error)}
      busy={busy}
      error={error}
      success={success}
      options={options}
      removing={removing}
      onRetry={() => void list.refresh()}
      onAdd={onAdd}
      onOptions={(card) => {
        setError('');
        setOptions(card);
      }}
      onDefault={(card) => {
        if (may?.set_default && !card.is_default)
          change(
            card,
            {
              method: 'PUT',
              done: 'Default payment card updated.',
              shows: ({ cards }) => cards.some(({ id, is_default }) => id === card.id && is_default),
            },
            '/default',
          );
      }}
      onRemoving={(card) => {
        setError('');
        setOptions(null);
        setRemoving(card);
      }}
      onRemove={remove}
    />
  );
}
