import { fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { getDriverInboxUnread } from '../../core/records/driverInbox';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverInboxScreen } from './DriverInboxScreen';
import { type InboxFilter, messagesByDay } from './inboxMessages';

const message = (key: string, more: object = {}) => ({
  key,
  kind: 'UPDATES',
  title: key,
  body: 'Your payout was sent.',
  created_at: '2026-03-01T10:00:00Z',
  ...more,
});

test.each<[InboxFilter, string, string[][]]>([
  ['All', '', [['old', 'same day'], ['support']]],
  ['Unread', '', [['support'], ['same day']]],
  ['Support', '', [['support']]],
  ['Updates', '  PAYOUT ', [['old', 'same day']]],
])('%s messages with "%s" stand under their days', (filter, search, days) => {
  const messages = [
    message('old', { read: true }),
    message('support', { kind: 'SUPPORT', created_at: '2026-03-01T22:30:00Z' }),
    message('same day'),
  ];
  expect(messagesByDay(messages, filter, search).map(([, shown]) => shown.map(({ key }) => key))).toEqual(
    days,
  );
});

test('an opened message is read once the service says so, and leads to what it names', async () => {
  AppState.currentState = 'active';
  const messages = [
    message('paid', { read: false, target_kind: 'PAYOUT', target_id: 'p1' }),
    message('hidden', { kind: 'SUPPORT' }),
  ];
  let refuses = true;
  const request = async (_path: string, method = 'GET', body?: object) => {
    if (method === 'POST') {
      if (refuses) throw new Error('lost');
      const { keys } = body as { keys: string[] };
      for (const each of messages) if (keys.includes(each.key)) Object.assign(each, { read: true });
    }
    const open = messages.filter((each) => !('read' in each) || !each.read);
    return structuredClone({ messages, unread_count: open.length });
  };
  const ways = {
    onOpenRide: jest.fn(),
    onOpenPayout: jest.fn(),
    onOpenOffer: jest.fn(),
    onOpenHelp: jest.fn(),
  };
  await render(
    <LayerHost>
      <DriverInboxScreen api={{ request, session: null }} {...ways} />
    </LayerHost>,
  );
  await fireEvent.press(await screen.findByLabelText('Open message paid'));
  expect(await screen.findByText('Couldn’t update read status. Try again.')).toBeOnTheScreen();
  await fireEvent.press(screen.getByLabelText('View payout details'));
  expect(ways.onOpenPayout).toHaveBeenCalledWith('p1');
  await fireEvent.press(screen.getByLabelText('‹ Inbox'));
  expect(screen.getByText('2 unread')).toBeOnTheScreen();

  refuses = false;
  await fireEvent.press(screen.getByLabelText('Updates'));
  await fireEvent.press(screen.getByLabelText('Mark all as read'));
  expect(await screen.findByText('0 unread')).toBeOnTheScreen();
  expect(screen.queryByText('Couldn’t update read status. Try again.')).toBeNull();
  expect(getDriverInboxUnread()).toBe(0);
});
