/*
 * Lets a driver read, mark and delete notifications, read the inbox, and keep two display
 * preferences. Both lists share the same counting and marking helpers, which work on the items in
 * place. The bare import of driverNews is there for its side effects, as no name is taken from it.
 */
import { array, boolean, maxLength, object, pipe, string } from 'valibot';
import '../../driverNews.ts';
import { read } from '../../core/read.ts';
import { table } from '../../core/store.ts';
import { inboxOf, notificationsOf } from '../../notices.ts';
import { forDrivers } from '../../sessions.ts';

const Keys = pipe(array(string()), maxLength(1000));
const Preferences = object({ quick_access_enabled: boolean(), trip_widget_enabled: boolean() });

/**
 * By user id; a driver without an entry gets both switches on.
 */
const preferences = table<{ quick_access_enabled: boolean; trip_widget_enabled: boolean }>('overlay');

export const routes = [
  forDrivers('GET', '/v1/driver/phase7/notifications', ({ user }) => {
    const items = notificationsOf(user);
    return { items, unread_count: unread(items) };
  }),
  forDrivers('POST', '/v1/driver/phase7/notifications/read', ({ user, json }) => {
    markRead(notificationsOf(user), read(Keys, json.keys));
    return {};
  }),
  forDrivers('POST', '/v1/driver/phase7/notifications/delete', ({ user, json }) => {
    const items = notificationsOf(user);
    const index = items.findIndex((item) => item.key === json.key);
    // The check matters: splice with -1 would remove the last notification when the key is
    // unknown.
    if (index >= 0) items.splice(index, 1);
    return {};
  }),

  forDrivers('GET', '/v1/driver/next/inbox', ({ user }) => {
    const messages = inboxOf(user);
    return { messages, unread_count: unread(messages) };
  }),
  forDrivers('POST', '/v1/driver/next/inbox/read', ({ user, json }) => {
    markRead(inboxOf(user), read(Keys, json.keys));
    return {};
  }),

  forDrivers(
    'GET',
    '/v1/driver/phase7/preferences',
    ({ user }) => preferences.get(user.id) ?? { quick_access_enabled: true, trip_widget_enabled: true },
  ),
  forDrivers('PUT', '/v1/driver/phase7/preferences', ({ user, json }) => {
    // Both switches are required, as the stored entry is replaced whole.
    const wanted = read(Preferences, json);
    preferences.set(user.id, wanted);
    return wanted;
  }),
];

function unread(items: { read: boolean }[]): number {
  return items.filter((item) => !item.read).length;
}

/**
 * Unknown keys are passed over, and nothing is ever set back to unread, so repeating a request
 * does no harm.
 */
function markRead(items: { key: string; read: boolean }[], keys: string[]) {
  for (const item of items) if (keys.includes(item.key)) item.read = true;
}
