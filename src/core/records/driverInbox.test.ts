import { getDriverInboxUnread, setDriverInboxUnread, subscribeDriverInboxUnread } from './driverInbox';

test.each([
  [7, 7],
  [1500, 999],
  [-3, 0],
  [2.5, 0],
  ['7', 0],
  [null, 0],
])('an unread count of %j is held as %i', (given, held) => {
  setDriverInboxUnread(1);
  setDriverInboxUnread(given);
  expect(getDriverInboxUnread()).toBe(held);
});

test('listeners hear of changes only, and read the new number', () => {
  setDriverInboxUnread(0);
  const heard: number[] = [];
  const stop = subscribeDriverInboxUnread((count) => heard.push(count, getDriverInboxUnread()));
  for (const count of [0, -1, 4, 4]) setDriverInboxUnread(count);
  stop();
  stop();
  setDriverInboxUnread(5);
  expect(heard).toEqual([4, 4]);
});
