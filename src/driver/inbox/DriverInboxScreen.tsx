import { type ReactNode, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { usePolling } from '../../core/usePolling';
import { useBack } from '../../ui/layers/useBack';
import type { CaseKind } from '../support/helpCategories';
import { InboxList } from './InboxList';
import { type InboxFilter, type InboxMessage, loadInbox, unreadKeys } from './inboxMessages';
import { MessageView } from './MessageView';

type Props = {
  api: Pick<ApiClient, 'request' | 'session'>;
  header?: ReactNode;
  onOpenRide: (id: string) => void;
  onOpenPayout: (id: string) => void;
  onOpenOffer: (id: string) => void;
  onOpenHelp: (id: string, kind: CaseKind) => void;
};

/** What VURO writes to its drivers. It keeps what was searched and opened while another tab is in front. */
export function DriverInboxScreen({ api, header, ...ways }: Props) {
  const inbox = usePolling(() => loadInbox(api), `${api.session?.user.id}:driver-inbox`, 30_000);
  const [search, setSearch] = useState('');
  const [filter, setFilter] = useState<InboxFilter>('All');
  const [open, setOpen] = useState<InboxMessage | null>(null);
  const [error, setError] = useState('');
  const [marking, setMarking] = useState(false);

  const mark = async (keys: string[]) => {
    if (keys.length === 0) return;
    setMarking(true);
    setError('');
    try {
      await api.request('/v1/driver/next/inbox/read', 'POST', { keys });
      await inbox.refresh();
    } catch {
      setError('Couldn’t update read status. Try again.');
    }
    setMarking(false);
  };

  // Only a refresh that the driver asked for shows as one. The tab also reads by itself, every half minute.
  const [asked, setAsked] = useState(false);
  const refresh = async () => {
    setAsked(true);
    await inbox.refresh();
    setAsked(false);
  };

  const close = () => setOpen(null);
  useBack(() => (open ? close() : false));

  const follow = ({ target_kind: kind, target_id: id }: InboxMessage) => {
    if (!id) return;
    if (kind === 'SCHEDULED_RIDE') ways.onOpenRide(id);
    else if (kind === 'PAYOUT') ways.onOpenPayout(id);
    else if (kind === 'OFFER') ways.onOpenOffer(id);
    else if (kind === 'HELP_CASE' || kind === 'SAFETY_CASE') ways.onOpenHelp(id, kind);
  };

  const loading = asked || (!inbox.data && !inbox.error);
  const page = { header, error, loading, onRefresh: () => void refresh() };
  if (open) return <MessageView {...page} message={open} onBack={close} onFollow={() => follow(open)} />;
  return (
    <InboxList
      {...page}
      {...{ search, filter, marking }}
      inbox={inbox.data}
      failed={inbox.error !== ''}
      onSearch={setSearch}
      onFilter={setFilter}
      onMarkAll={() => void mark(unreadKeys(inbox.data?.messages))}
      onOpen={(message) => {
        setError('');
        setOpen(message);
        void mark(unreadKeys([message]));
      }}
    />
  );
}
