import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { RiderAddPaystackCard } from './RiderAddPaystackCard';
import { RiderCardManagement } from './RiderCardManagement';
import { createPaystackCardManagementPort } from './savedCardsClient';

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
