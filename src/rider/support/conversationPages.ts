import { type CaseDetail, mergeSupportMessages, type SupportMessage } from './supportModel';

export type Pages = {
  messages: readonly SupportMessage[];
  /** Leads to what came before them; empty at the beginning of the conversation. */
  before: string | null | undefined;
};

/**
 * Every page that was read stays, also when its messages have moved out of the latest one. Where that shares no message
 * with them, something is missing in between, and they start afresh.
 */
export function withLatest(pages: Pages | null, latest: CaseDetail): Pages {
  const known = new Set(pages?.messages.map(({ id }) => id));
  if (!pages || !latest.messages.some(({ id }) => known.has(id)))
    return { messages: mergeSupportMessages(latest.messages), before: latest.next_before };
  return { messages: mergeSupportMessages([...pages.messages, ...latest.messages]), before: pages.before };
}

export const withEarlier = (pages: Pages, earlier: CaseDetail): Pages => ({
  messages: mergeSupportMessages([...earlier.messages, ...pages.messages]),
  before: earlier.next_before,
});
