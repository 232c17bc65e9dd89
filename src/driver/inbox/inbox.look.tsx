import type { Looks } from '../../ui/look/Stage';
import { HomeHeader } from '../../ui/page/headers';
import { InboxList, type InboxListProps } from './InboxList';
import type { InboxMessage } from './inboxMessages';
import { MessageView } from './MessageView';

const press = () => undefined;
const page = {
  header: <HomeHeader role="driver" onProfile={press} />,
  error: '',
  loading: false,
  onRefresh: press,
};
const payout: InboxMessage = {
  key: '1',
  kind: 'UPDATES',
  title: 'Your earnings were paid out',
  body: 'R842.50 to your bank account ending in 7890.',
  created_at: '2026-03-02T10:00:00Z',
  target_kind: 'PAYOUT',
  target_id: 'p1',
};
const answer: InboxMessage = {
  ...payout,
  key: '2',
  kind: 'SUPPORT',
  title: 'The support team answered you',
  body: 'We have looked at the fare of your trip on Sunday and found that the longer way was not counted. The difference will be credited to you.',
  read: true,
  created_at: '2026-03-01T08:00:00Z',
  target_kind: 'HELP_CASE',
};
const list = (change: Partial<InboxListProps>) => (
  <InboxList
    {...page}
    inbox={{ messages: [payout, answer], unread_count: 1 }}
    failed={false}
    search=""
    filter="All"
    marking={false}
    onSearch={press}
    onFilter={press}
    onMarkAll={press}
    onOpen={press}
    {...change}
  />
);
const none = { messages: [], unread_count: 0 };

export default {
  inbox: list({}),
  'nothing found': list({ search: 'bonus' }),
  'all read': list({ filter: 'Unread', inbox: none }),
  empty: list({ inbox: none }),
  loading: list({ inbox: undefined, loading: true }),
  failed: list({ failed: true, error: 'Couldn’t update read status. Try again.' }),
  message: <MessageView {...page} message={payout} onBack={press} onFollow={press} />,
  answer: <MessageView {...page} message={answer} onBack={press} onFollow={press} />,
} satisfies Looks;
