import * as v from 'valibot';
import { flag, listOf, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { setDriverInboxUnread } from '../../core/records/driverInbox';
import { dateZA } from '../../ui/formats/times';

const messageSchema = v.looseObject({
  key: v.string(),
  /** SUPPORT for what the support team writes; anything else is news. */
  kind: text,
  title: v.fallback(v.string(), 'Message'),
  body: v.fallback(v.string(), ''),
  read: flag,
  created_at: text,
  target_kind: text,
  target_id: text,
});
export type InboxMessage = v.InferOutput<typeof messageSchema>;

const inboxSchema = v.looseObject({
  messages: listOf(messageSchema),
  unread_count: v.fallback(v.number(), 0),
});
export type Inbox = v.InferOutput<typeof inboxSchema>;

/** The badge of the tab follows each answer. */
export async function loadInbox(api: Pick<ApiClient, 'request'>): Promise<Inbox> {
  const inbox = readAnswer(inboxSchema, await api.request('/v1/driver/next/inbox'));
  setDriverInboxUnread(inbox.unread_count);
  return inbox;
}

export type InboxFilter = 'All' | 'Unread' | 'Support' | 'Updates';

const fits = {
  All: () => true,
  Unread: ({ read }) => !read,
  Support: ({ kind }) => kind === 'SUPPORT',
  Updates: ({ kind }) => kind === 'UPDATES',
} satisfies Record<InboxFilter, (message: InboxMessage) => boolean>;

/** The messages to show by their day, in the order in which they came. */
export function messagesByDay(messages: readonly InboxMessage[], filter: InboxFilter, search: string) {
  const wanted = search.trim().toLowerCase();
  const shown = messages.filter(
    (message) => fits[filter](message) && `${message.title} ${message.body}`.toLowerCase().includes(wanted),
  );
  return [...Map.groupBy(shown, ({ created_at }) => dateZA(created_at))];
}

export const unreadKeys = (messages: readonly InboxMessage[] = []) =>
  messages.filter(({ read }) => !read).map(({ key }) => key);
