import { useSyncExternalStore } from 'react';
import { getDriverInboxUnread, subscribeDriverInboxUnread } from '../../core/records/driverInbox';
import { TabBar, type TabBarProps } from '../page/TabBar';

/** The driver's tabs at the foot of a page that covers the shell. They tell of new messages as the shell's do. */
export function DriverTabBar(props: Pick<TabBarProps, 'value' | 'onChange'>) {
  const unread = useSyncExternalStore(subscribeDriverInboxUnread, getDriverInboxUnread);
  return <TabBar role="driver" unreadCount={unread} {...props} />;
}
