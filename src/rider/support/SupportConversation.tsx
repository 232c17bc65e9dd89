import { useState } from 'react';
import { AppState } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { lastReturn } from '../../core/useForeground';
import { usePolling, usePollValue } from '../../core/usePolling';
import { type Pages, withEarlier, withLatest } from './casePages';
import { SupportConversationView } from './SupportConversationView';
import { boundCaseDetail, type CaseDetail } from './supportModel';
import type { RiderSupport } from './useRiderSupport';

type Props = {
  api: ApiClient;
  /** Another case needs another key. */
  id: string;
  support: RiderSupport;
  draft: string;
  onDraft: (text: string) => void;
};

/** One case with all that was written about it, and the way to answer. */
export function SupportConversation({ api, id, support, draft, onDraft }: Props) {
  const { owner } = support;
  const earlier = useAction();
  const read = async (query: string, failure: string): Promise<CaseDetail> => {
    const answer = await api.request(`/v1/support/cases/${encodeURIComponent(id)}${query}`);
    const detail = boundCaseDetail(answer, owner, id);
    if (!detail) throw new Error(failure);
    return detail;
  };
  const poll = usePolling(() => read('', 'Conversation unavailable.'), `${owner} ${id}`, 10_000);
  const fresh = usePollValue(
    poll,
    ({ data, error, updatedAt }, now) =>
      data !== undefined &&
      !error &&
      now - updatedAt < 20_000 &&
      updatedAt >= lastReturn() &&
      AppState.currentState === 'active',
  );

  const latest = poll.data;
  const [kept, setKept] = useState<{ latest: CaseDetail | undefined; pages: Pages | null }>({
    latest: undefined,
    pages: null,
  });
  if (latest && latest !== kept.latest) setKept({ latest, pages: withLatest(kept.pages, latest) });

  const loadEarlier = async () => {
    const before = kept.pages?.before;
    if (!before) return;
    const failure = 'Earlier messages could not be confirmed.';
    const page = await read(`?before=${encodeURIComponent(before)}`, failure);
    if (page.next_before === before) throw new Error(failure);
    setKept((now) => (now.pages?.before === before ? { ...now, pages: withEarlier(now.pages, page) } : now));
  };
  const send = async () => {
    const now = await poll.refresh();
    if (!now) throw new Error('Refresh the conversation before replying. Your text is kept.');
    await support.reply(now.case, draft);
    onDraft('');
    await poll.refresh();
  };

  return (
    <SupportConversationView
      about={latest?.case}
      messages={kept.pages?.messages ?? []}
      hasEarlier={Boolean(kept.pages?.before)}
      interrupted={poll.error !== ''}
      error={earlier.error}
      loadingEarlier={earlier.busy}
      draft={draft}
      locked={support.action.busy || support.pending !== null}
      sending={support.action.busy}
      maySend={fresh && support.ready}
      onRetry={() => void poll.refresh()}
      onEarlier={() => void earlier.run(loadEarlier)}
      onDraft={onDraft}
      onSend={() => void support.action.run(send)}
    />
  );
}
