import { createShared } from '../bus';

const unread = createShared(0);

/** How many driver messages are unread. The inbox page and the tab bar's badge share it. */
export const getDriverInboxUnread = unread.get;
export const subscribeDriverInboxUnread = unread.subscribe;

export function setDriverInboxUnread(count: unknown) {
  unread.set(Number.isInteger(count) ? Math.min(Math.max(count as number, 0), 999) : 0);
}
