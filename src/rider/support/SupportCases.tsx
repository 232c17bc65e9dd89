import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { useNewest } from '../../core/useNewest';
import { usePolling } from '../../core/usePolling';
import { type CasePage, type CaseScope, readCasePage } from './casePages';
import { SupportCasesView } from './SupportCasesView';
import type { SupportCase } from './supportModel';

const stateOf = (page: CasePage | undefined) =>
  page?.cases.map(({ id, updated_at }) => `${id} ${updated_at}`).join() ?? '';

type Props = {
  api: ApiClient;
  /** The service takes cases. */
  available: boolean;
  onOpen: (about: SupportCase) => void;
};

/** The rider's cases. When one on the first page changes, the pages loaded after it no longer fit, and go. */
export function SupportCases({ api, available, onOpen }: Props) {
  const owner = api.session?.user.id ?? '';
  const [scope, setScope] = useState<CaseScope>('OPEN');
  const [more, setMore] = useState<CasePage & { after: string }>({ after: '', cases: [], next_offset: null });
  const action = useAction();
  const newest = useNewest();
  const read = async (offset = 0) => {
    const path = `/v1/support/cases?scope=${scope}&limit=25${offset ? `&offset=${offset}` : ''}`;
    return readCasePage(await api.request(path), owner, scope, offset);
  };
  const poll = usePolling(
    async () => (available ? read() : undefined),
    `${owner} ${scope} ${available}`,
    15_000,
  );

  const latest = poll.data;
  const after = `${scope} ${stateOf(latest)}`;
  const follows = more.after === after;
  const next = follows ? more.next_offset : (latest?.next_offset ?? null);
  const loadMore = async () => {
    if (next === null) return;
    const still = newest.begin();
    const page = await read(next);
    if (!still()) return;
    if (`${scope} ${stateOf(poll.peek().data)}` !== after)
      throw new Error('Cases changed. Load more again from the refreshed list.');
    setMore({ after, cases: [...(follows ? more.cases : []), ...page.cases], next_offset: page.next_offset });
  };

  const all = [...(latest?.cases ?? []), ...(follows ? more.cases : [])];
  return (
    <SupportCasesView
      scope={scope}
      available={available}
      cases={latest && [...new Map(all.map((each) => [each.id, each])).values()]}
      interrupted={poll.error !== ''}
      error={action.error}
      busy={action.busy}
      hasMore={next !== null}
      onScope={(chosen) => {
        newest.drop();
        action.setError('');
        setScope(chosen);
      }}
      onRetry={() => void poll.refresh()}
      onOpen={onOpen}
      onMore={() => void action.run(loadMore)}
    />
  );
}
