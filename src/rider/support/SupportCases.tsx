import { useState } from 'react';
import * as v from 'valibot';
import type { ApiClient } from '../../core/apiClient';
import { useAction } from '../../core/useAction';
import { useNewest } from '../../core/useNewest';
import { usePolling } from '../../core/usePolling';
import { SupportCasesView } from './SupportCasesView';
import { ownedSupportCase, type SupportCase } from './supportModel';

export type CaseScope = 'OPEN' | 'CLOSED';
type Page = { cases: readonly SupportCase[]; next_offset: number | null };

const pageSchema = v.looseObject({
  ok: v.literal(true),
  owner_user_id: v.string(),
  cases: v.array(v.unknown()),
  next_offset: v.nullable(v.pipe(v.number(), v.safeInteger())),
});

/** A page of this rider's cases, all of them open or all closed, which leads on if it leads anywhere. */
export function readCasePage(answer: unknown, owner: string, scope: CaseScope, offset = 0): Page {
  if (v.is(pageSchema, answer) && answer.owner_user_id === owner) {
    const { cases, next_offset } = answer;
    const fit = (each: unknown): each is SupportCase =>
      ownedSupportCase(each, owner) && (each.status === 'CLOSED') === (scope === 'CLOSED');
    if (cases.every(fit) && (next_offset === null || next_offset > offset)) return { cases, next_offset };
  }
  throw new Error('This page could not be confirmed.');
}

const stateOf = (page: Page | undefined) =>
  page?.cases.map(({ id, updated_at }) => `${id} ${updated_at}`).join() ?? '';

type Props = {
  api: ApiClient;
  /** The service takes cases. */
  available: boolean;
  onOpen: (about: SupportCase) => void;
};

/** The rider's cases. Once one of the latest has changed, the pages after them no longer follow on. */
export function SupportCases({ api, available, onOpen }: Props) {
  const owner = api.session?.user.id ?? '';
  const [scope, setScope] = useState<CaseScope>('OPEN');
  const [more, setMore] = useState<Page & { after: string }>({ after: '', cases: [], next_offset: null });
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
