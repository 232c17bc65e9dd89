import type { SecurityMessage } from '../../core/records/approval';
import type { Looks } from '../../ui/look/Stage';
import { SecurityApprovalBanner } from './SecurityApprovalBanner';
import { SecurityMessagesView } from './SecurityMessagesView';
import type { MessagesPage } from './securityMessages';

const press = () => undefined;
const message = (id: string, read_at: string | null): SecurityMessage => ({
  id,
  type: 'SECURITY_APPROVED',
  approved_at: '2027-03-01T19:00:00Z',
  created_at: '2027-03-01T19:00:00Z',
  read_at,
  banner_acknowledged_at: null,
});
const page = (state: Partial<MessagesPage>) => (
  <SecurityMessagesView
    selected={null}
    arrived={false}
    messages={[]}
    next={null}
    busy={false}
    error=""
    onSelect={press}
    onRetry={press}
    onMore={press}
    onBack={press}
    onMap={press}
    {...state}
  />
);

export default {
  banner: <SecurityApprovalBanner onOpen={press} onDismiss={press} onShown={press} />,
  list: page({ messages: [message('1', null), message('2', '2027-03-02T08:00:00Z')], next: 20 }),
  empty: page({}),
  loading: page({ busy: true }),
  failed: page({ error: 'Your messages could not be loaded.' }),
  message: page({ selected: '1', arrived: true }),
  'not marked as read': page({
    selected: '1',
    arrived: true,
    error: 'Your message opened, but its read status could not be saved. Try again.',
  }),
} satisfies Looks;
