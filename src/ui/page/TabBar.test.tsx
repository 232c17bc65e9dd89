import { render, screen, userEvent } from '@testing-library/react-native';
import { TabBar } from './TabBar';

const press = () => undefined;

test.each([
  ['driver', 0, null],
  ['driver', 7, '7'],
  ['driver', 99, '99'],
  ['driver', 100, '99+'],
  ['rider', 7, null],
] as const)('the bar of a %s with %i unread messages counts %s', async (role, unreadCount, shown) => {
  await render(<TabBar role={role} value="home" onChange={press} unreadCount={unreadCount} />);
  expect(screen.queryByText(/^\d/)?.props.children ?? null).toBe(shown);
});

test('a press reports the tab, also the current one; a tab outside the bar selects none', async () => {
  const hear = jest.fn();
  await render(<TabBar role="driver" value="inbox" onChange={hear} />);
  await userEvent.press(screen.getByRole('tab', { name: 'Inbox', selected: true }));
  await userEvent.press(screen.getByRole('tab', { name: 'Trips' }));
  expect(hear.mock.calls).toEqual([['inbox'], ['history']]);
  await screen.rerender(<TabBar role="driver" value="account" onChange={hear} />);
  expect(screen.getAllByRole('tab', { selected: false })).toHaveLength(5);
});
