import { fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../core/fakeBackend';
import { getDriverPhase7Unread } from '../../device/driverNoticeCentre';
import { LayerHost } from '../../ui/layers/LayerHost';
import { DriverPhase7NotificationsScreen } from './DriverNotifications';

AppState.currentState = 'active';
const path = '/v1/driver/phase7/notifications';

async function open() {
  let items: Record<string, unknown>[] = [
    {
      key: 'a',
      category: 'DOCUMENT',
      title: 'Licence',
      body: 'x'.repeat(151),
      target_kind: 'DOCUMENT',
      created_at: '2027-01-02T10:00:00Z',
    },
    {
      key: 'b',
      category: 'ODD',
      title: 'No text',
      target_kind: 'PAYOUT',
      created_at: '2027-01-01T10:00:00Z',
    },
    {
      key: 'c',
      category: 'TRIP',
      title: 'Trip',
      body: 'x'.repeat(150),
      read: true,
      created_at: '2027-01-02T09:00:00Z',
    },
  ];
  const sent: unknown[] = [];
  const { api, answers } = fakeBackend({
    [`GET ${path}`]: () => ({ items, unread_count: 1500 }),
    [`POST ${path}/read`]: (body) => {
      sent.push(body);
      const { keys } = body as { keys: unknown[] };
      items = items.map((item) => (keys.includes(item.key) ? { ...item, read: true } : item));
      return {};
    },
    [`POST ${path}/delete`]: (body) => {
      sent.push(body);
      items = items.filter(({ key }) => key !== (body as { key: string }).key);
      return {};
    },
  });
  const onNavigate = jest.fn();
  const onTab = jest.fn();
  await render(<DriverPhase7NotificationsScreen api={api} onNavigate={onNavigate} onTab={onTab} />, {
    wrapper: LayerHost,
  });
  return { sent, answers, onNavigate, onTab };
}
const press = async (...names: string[]) => {
  for (const name of names) await fireEvent.press(screen.getByRole('button', { name }));
};

test('opening a new notification shows it whole, marks it read and leads on', async () => {
  const { sent, onNavigate, onTab } = await open();
  expect(getDriverPhase7Unread()).toBe(999);
  expect(screen.getByText('2 unread')).toBeVisible();
  expect(screen.getByText(`${'x'.repeat(150)}…`)).toBeVisible();
  await press('Open notification Licence');
  expect(sent).toEqual([{ keys: ['a'] }]);
  expect(screen.getByText('x'.repeat(151))).toBeVisible();
  await press('View Document');
  expect(onNavigate).toHaveBeenCalledWith('portal-documents');
  await press('Back to Notifications');
  expect(screen.getByText('1 unread')).toBeVisible();
  await press('Open notification No text', 'View Payment');
  expect(onTab).toHaveBeenCalledWith('money');
});

test('all are marked as read whatever the filter, and one is deleted only when the backend says so', async () => {
  const { sent, answers } = await open();
  await press('Read', 'Mark All as Read');
  expect(sent).toEqual([{ keys: ['a', 'b'] }]);
  await press('Unread (0)', 'View All Notifications', 'Options for Trip');
  const remove = answers[`POST ${path}/delete`] as object;
  answers[`POST ${path}/delete`] = 503;
  await press('Delete Notification');
  expect(screen.getAllByText(/^Could not update the notification/)[0]).toBeTruthy();
  await press('Close', 'Options for Licence');
  expect(screen.queryByText(/^Could not update the notification/)).toBeNull();
  await press('Close', 'Options for Trip');
  answers[`POST ${path}/delete`] = remove;
  await press('Delete Notification');
  expect(screen.queryByText('Trip')).toBeNull();
});
