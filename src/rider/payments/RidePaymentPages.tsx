import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { RiderAddPaystackCard } from '../cards/RiderAddPaystackCard';
import { createPaystackCardManagementPort } from '../cards/savedCardsClient';
import { RiderCardManagement } from '../wallet/RiderCardManagement';

type Props = {
  api: ApiClient;
  owner: string;
  page: 'cards' | 'add' | null;
  onClose: () => void;
  /** The rider has other cards now. */
  onChanged: () => void;
};

/** Where cards are added and removed while a ride is being planned. */
export function RidePaymentPages({ api, owner, page, onClose, onChanged }: Props) {
  const [port] = useState(() => createPaystackCardManagementPort(api, owner));
  return (
    <>
      <RiderCardManagement
        owner={owner}
        visible={page === 'cards'}
        port={port}
        onClose={onClose}
        onRemoved={onChanged}
      />
      <RiderAddPaystackCard api={api} visible={page === 'add'} onClose={onClose} onChanged={onChanged} />
    </>
  );
}
