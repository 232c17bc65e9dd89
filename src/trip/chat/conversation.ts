import { isRefusal } from '../../core/apiError';
import {
  holds,
  mergeMessages,
  type OutgoingTripMessage,
  type TripMessage,
  type TripMessagePage,
  tripMessageError,
} from './chatMessages';

/** What one side sees of a conversation, and what it is about to say. */
export type Conversation = {
  readonly history: readonly TripMessage[];
  /**
   * The last message that a read brought; the next read asks for what came after it. One that was just sent from here
   * doesn't count: the other person may have written just before it.
   */
  readonly cursor: string | null;
  readonly hasEarlier: boolean;
  readonly draft: string;
  /** Sent, and not yet known to have arrived. It is sent again as it is, so that it can't arrive twice. */
  readonly pending: OutgoingTripMessage | null;
  readonly error: string;
};

export const opened: Conversation = {
  history: [],
  cursor: null,
  hasEarlier: false,
  draft: '',
  pending: null,
  error: '',
};
const arrived = { draft: '', pending: null, error: '' };

export function withRead(chat: Conversation, page: TripMessagePage): Conversation {
  let history: TripMessage[];
  try {
    history = mergeMessages(chat.history, page.messages);
  } catch {
    const error = 'The conversation response could not be confirmed. Return to pickup and reopen Message.';
    return { ...chat, error };
  }
  return {
    ...chat,
    history,
    hasEarlier: page.direction === 'older' ? page.more : chat.hasEarlier,
    cursor: page.messages.at(-1)?.sequence ?? chat.cursor,
    ...(chat.pending && holds(page, chat.pending) ? arrived : null),
  };
}

export const withEarlier = (chat: Conversation, page: TripMessagePage): Conversation => ({
  ...chat,
  history: mergeMessages(chat.history, page.messages),
  hasEarlier: page.more,
});

export const withSent = (chat: Conversation, message: TripMessage): Conversation => ({
  ...chat,
  ...arrived,
  history: mergeMessages(chat.history, [message]),
});

/** A refused message can be rewritten. One whose answer got lost may have arrived, and is only sent again as it is. */
export function withFailure(
  chat: Conversation,
  sent: OutgoingTripMessage,
  error: unknown,
  repeated: boolean,
): Conversation {
  // A read has shown meanwhile that it arrived.
  if (chat.pending?.client_id !== sent.client_id) return chat;
  return {
    ...chat,
    pending: isRefusal(error, { sentBefore: repeated }) ? null : chat.pending,
    error: tripMessageError(error),
  };
}
