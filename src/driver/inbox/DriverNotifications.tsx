import { useState } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import type { AccountSection } from '../../core/records/accountSections';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { phase7Destination, setDriverPhase7Unread } from '../../device/driverNoticeCentre';
import { useBack } from '../../ui/layers/useBack';
import type { Tab } from '../../ui/page/TabBar';
import { checkinWanted } from '../safety/checkin';
import { NotificationPage } from './NotificationPage';
import { NotificationsView } from './NotificationsView';
import { type DriverNotification, notificationsAnswer } from './notification';

type Props = {
  api: ApiClient;
  onNavigate: (section: AccountSection) => void;
  onTab: (tab: Tab) => void;
};

const path = '/v1/driver/phase7/notifications';
const failed = 'Could not update the notification. Check your connection and try again.';

export function DriverPhase7NotificationsScreen({ api, onNavigate, onTab }: Props) {
  const list = usePolling(
    async () => {
      const { items, unread_count } = readAnswer(notificationsAnswer, await api.request(path));
      setDriverPhase7Unread(unread_count);
      return items;
    },
    api.session?.user.id ?? '',
    25_000,
  );
  const { busy, error, run, setError } = useAction({ text: () => failed });
  // Shown as it was opened, whatever becomes of it in the list.
  const [open, setOpen] = useState<DriverNotification | null>(null);
  const [options, setOptions] = useState<DriverNotification | null>(null);

  const update = (kind: 'read' | 'delete', body: object) =>
    run(async () => {
      await api.request(`${path}/${kind}`, 'POST', body);
      await list.refresh();
      // The driver may have opened the options of another notification by now.
      setOptions((now) => (now === options ? null : now));
    });
  const markRead = (items: readonly DriverNotification[]) => {
    const keys = items.filter(({ read }) => !read).map(({ key }) => key);
    if (keys.length > 0) void update('read', { keys });
  };

  useBack(() => {
    if (!open) return false;
    setOpen(null);
  });

  if (open)
    return (
      <NotificationPage
        item={open}
        error={error}
        onBack={() => setOpen(null)}
        onFollow={() => {
          const to = phase7Destination(open.target_kind ?? '');
          if (to === 'safety') checkinWanted.tell();
          if (to === 'history' || to === 'money') onTab(to);
          else if (to) onNavigate(to);
        }}
      />
    );
  return (
    <NotificationsView
      items={list.data}
      loading={list.loading}
      failed={Boolean(list.error)}
      busy={busy}
      error={error}
      options={options}
      onOpen={(item) => {
        setError('');
        setOpen(item);
        setOptions(null);
        markRead([item]);
      }}
      onOptions={(item) => {
        setError('');
        setOptions(item);
      }}
      onRead={markRead}
      onDelete={({ key }) => void update('delete', { key })}
      onRefresh={() => void list.refresh()}
      onSettings={() => onNavigate('notification-settings')}
    />
  );
}
