import { randomUUID } from 'node:crypto';
import { timestamp } from './core/clock.ts';
import { table } from './core/store.ts';
import type { User } from './world.ts';

// What the service tells people on its own. Areas call these when something happens in them.

export type DriverNotification = {
  key: string;
  category: string;
  title: string;
  body: string;
  read: boolean;
  created_at: string;
  target_kind?: string;
  safety_open?: boolean;
};

export type InboxMessage = {
  key: string;
  kind: 'SUPPORT' | 'UPDATES';
  title: string;
  body: string;
  read: boolean;
  created_at: string;
  target_kind?: string;
  target_id?: string;
};

type Unsent<Item> = Omit<Item, 'key' | 'read' | 'created_at'>;

const notifications = table<DriverNotification[]>('notifications');
const inboxes = table<InboxMessage[]>('inboxes');

export const notificationsOf = (user: User) => notifications.of(user.id, () => []);
export const inboxOf = (user: User) => inboxes.of(user.id, () => []);

/** Into the driver's notification centre, newest first. Gives its key. */
export function notifyDriver(user: User, notice: Unsent<DriverNotification>): string {
  const made = { ...notice, ...fresh() };
  notificationsOf(user).unshift(made);
  return made.key;
}

/** Into the driver's inbox, newest first. */
export function writeToInbox(user: User, message: Unsent<InboxMessage>): InboxMessage {
  const made = { ...message, ...fresh() };
  inboxOf(user).unshift(made);
  return made;
}

function fresh() {
  return { key: randomUUID(), read: false, created_at: timestamp() };
}
