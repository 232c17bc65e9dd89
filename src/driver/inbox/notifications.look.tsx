import type { ReactNode } from 'react';
import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { NotificationPage } from './NotificationPage';
import { NotificationsView } from './NotificationsView';

const ignore = () => undefined;
const at = (content: ReactNode) => (
  <ToneProvider value={tones.driver}>
    <Page>{content}</Page>
  </ToneProvider>
);
const checkIn = {
  key: 'a',
  category: 'SAFETY',
  title: 'Are you okay?',
  body: 'We noticed something unusual during your trip. Confirm with your Safety PIN that you are safe.',
  created_at: '2027-01-02T10:00:00Z',
  target_kind: 'SAFETY',
  safety_open: true,
};
const list = {
  items: [
    checkIn,
    {
      key: 'b',
      category: 'DOCUMENT',
      title: 'Approved: driver licence',
      body: 'There is nothing more for you to do.',
      created_at: '2027-01-01T10:00:00Z',
      target_kind: 'DOCUMENT',
      read: true,
    },
  ],
  loading: false,
  failed: false,
  busy: false,
  error: '',
  options: null,
  onOpen: ignore,
  onOptions: ignore,
  onRead: ignore,
  onDelete: ignore,
  onRefresh: ignore,
  onSettings: ignore,
};

export default {
  list: at(<NotificationsView {...list} />),
  empty: at(<NotificationsView {...list} items={[]} />),
  failed: at(<NotificationsView {...list} items={[]} failed />),
  options: at(<NotificationsView {...list} options={checkIn} />),
  one: at(<NotificationPage item={checkIn} error="" onBack={ignore} onFollow={ignore} />),
} satisfies Looks;
