import { useEffect, useSyncExternalStore } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { createShared } from '../../core/bus';
import { keepEqual } from '../../core/keepEqual';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { randomUUID } from '../../platform/crypto';
import { useStaleTrip } from '../useStaleTrip';
import { messagePage, type OutgoingTripMessage, type Sides, sentMessage } from './chatMessages';
import { opened, withEarlier, withFailure, withRead, withSent } from './conversation';

/**
 * What this phone knows of one conversation. A message may be sent while others are read: whatever ends first, the rest
 * adds to `get()`, never to what was drawn before.
 */
export const openConversation = () => createShared(opened);
type Chat = ReturnType<typeof openConversation>;

/** One conversation on screen. `tell` hears why a message didn't arrive, also when its sender has left the chat. */
export function useConversation(
  api: ApiClient,
  sides: Sides,
  chat: Chat,
  tell: (failure: string) => void = () => undefined,
) {
  const shown = useSyncExternalStore(chat.subscribe, chat.get);
  const action = useAction();
  const { busy } = action;

  const path = `/v1/jobs/${encodeURIComponent(sides.jobId)}/messages`;
  const read = async (query: string) => messagePage(await api.request(path + query), sides);
  const poll = usePolling(
    async () => {
      const { cursor, pending } = chat.get();
      const page = await read(cursor ? `?after=${cursor}` : '');
      // Most reads bring nothing new, and then nothing is drawn anew.
      chat.set(keepEqual(chat.get(), withRead(chat.get(), page)));
      if (pending && !chat.get().pending) action.setError('');
      return page;
    },
    path,
    4000,
  );
  // Each read tells the service what the one before has brought. Nobody else tells it of the last.
  useEffect(
    () => () => {
      const { cursor } = chat.get();
      if (cursor) api.request(`${path}?after=${cursor}`).catch(() => undefined);
    },
    [api, path, chat],
  );
  const live = !useStaleTrip(poll);
  const hasRead = poll.data !== undefined;
  const troubled = !live || shown.error !== '' || action.error !== '';

  const send = async () => {
    const { draft, pending } = chat.get();
    const body = draft.trim();
    if (!live || !body) return;
    const message: OutgoingTripMessage = pending ?? {
      client_id: randomUUID(),
      assignment_driver_id: sides.driverId,
      body,
    };
    chat.set({ ...chat.get(), pending: message, error: '' });
    try {
      const answer = await api.request(path, 'POST', message);
      chat.set(withSent(chat.get(), sentMessage(answer, sides, message)));
    } catch (error) {
      chat.set(withFailure(chat.get(), message, error, pending !== null));
      // The message may have arrived all the same: the next read shows it.
      void poll.refresh().then(() => tell(chat.get().error));
      return;
    }
    await poll.refresh();
  };

  const loadEarlier = async () => {
    const [first] = chat.get().history;
    if (!first) return;
    const page = await read(`?before=${first.sequence}`);
    chat.set(withEarlier(chat.get(), page));
  };

  return {
    ...shown,
    live,
    hasRead,
    busy,
    /** Something is wrong, and a read may put it right. */
    troubled,
    /** An earlier page could not be loaded. */
    failed: action.error !== '',
    // Only where it shows, or each read would draw the screen anew.
    reading: troubled && poll.loading,
    onDraft: (draft: string) => chat.set({ ...chat.get(), draft }),
    onSend: () => void action.run(send),
    onEarlier: () => void action.run(loadEarlier),
    onRefresh: () => void poll.refresh(),
  };
}
export type ConversationView = ReturnType<typeof useConversation>;
