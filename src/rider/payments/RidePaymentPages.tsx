import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { Loading } from '../../ui/Loading';
import { Awaited, onDemand } from '../../ui/onDemand';
import { RiderAddPaystackCard } from '../cards/RiderAddPaystackCard';
import { createPaystackCardManagementPort } from '../cards/savedCardsClient';

const RiderCardManagement = onDemand(
  async () => (await import('../wallet/RiderCardManagement')).RiderCardManagement,
);

type Props = {
  api: ApiClient;
  owner: string;
  page: 'cards' | 'add' | null;
  onClose: () => void;
  /** The rider may have other cards now. */
  onChanged: () => void;
};

/** Where cards are added and removed while a ride is being planned. */
export function RidePaymentPages({ api, owner, page, onChanged, ...props }: Props) {
  const [port] = useState(() => createPaystackCardManagementPort(api, owner));
  const [managed, setManaged] = useState(false);
  if (page === 'cards' && !managed) setManaged(true);
  const onClose = () => {
    props.onClose();
    // A card may be gone although the answer to its removal was lost.
    onChanged();
  };
  return (
    <>
      {managed ? (
        <Awaited fallback={<Loading />}>
          <RiderCardManagement
            owner={owner}
            visible={page === 'cards'}
            port={port}
            onClose={onClose}
            onRemoved={onChanged}
          />
        </Awaited>
      ) : null}
      <RiderAddPaystackCard api={api} visible={page === 'add'} onClose={onClose} onChanged={onChanged} />
    </>
  );
}
