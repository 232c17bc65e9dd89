/*
 * Keeps each rider's security messages and tells the rider of an approval. announceApproval stores
 * a message and sends a push that carries the same id; the other functions page through the list,
 * pick the message for the banner and set the two marks. New messages go to the front, and paging
 * and the banner rely on that order.
 */
import { randomUUID } from 'node:crypto';
import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { push } from '../pushes.ts';
import type { User } from '../world.ts';

type Message = {
  id: string;
  type: 'SECURITY_APPROVED';
  approved_at: string;
  created_at: string;
  read_at: string | null;
  banner_acknowledged_at: string | null;
};

const messages = table<Message[]>('security messages');
const pageSize = 20;

/** Newest first. */
const messagesOf = (user: User) => messages.of(user.id, () => []);

/** Tells a rider that nothing is held back any more. */
export function announceApproval(user: User) {
  const at = timestamp();
  const id = randomUUID();
  messagesOf(user).unshift({
    id,
    type: 'SECURITY_APPROVED',
    approved_at: at,
    created_at: at,
    read_at: null,
    banner_acknowledged_at: null,
  });
  const title = "Congratulations, you're approved!";
  push(user, title, 'Night rides and trips beyond your 10-ride limit are unlocked.', {
    type: 'SECURITY_APPROVED',
    approval_event_id: id,
  });
}

/** The one that the rider's home has yet to show. */
export const bannerOf = (user: User) =>
  messagesOf(user).find((each) => !each.banner_acknowledged_at && !each.read_at) ?? null;

export function messagePage(user: User, from: string | null) {
  const all = messagesOf(user);
  // A null, text that is no number and negatives become 0, and 20.7 becomes 20.
  const offset = Math.max(0, Math.trunc(Number(from)) || 0);
  const end = offset + pageSize;
  // With 45 messages, offset 20 gives 40 as the next one and offset 40 gives null.
  return { messages: all.slice(offset, end), next_offset: end < all.length ? end : null };
}

export function messageOf(user: User, id: string): Message {
  const message = messagesOf(user).find((each) => each.id === id);
  if (!message) throw new Refusal(404, 'SECURITY_MESSAGE_NOT_FOUND');
  return message;
}

export function markMessage(user: User, id: string, what: 'read_at' | 'banner_acknowledged_at') {
  // Sets a mark once: later calls keep the first time.
  messageOf(user, id)[what] ??= timestamp();
  return {};
}
