import * as v from 'valibot';
import { requestFor } from '../../core/act';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { type CommandRules, commandStore, lookUp } from '../../core/command';
import type { Change, ChangeKind } from './changes';

/** How changes of a kind are saved, sent and looked up for one person. */
export function wayOf<C extends Change, R extends { status: string }>(
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
  kind: ChangeKind<C, R>,
): Pick<CommandRules<C, R>, 'store' | 'send' | 'check'> {
  const { name, contract, paths, failure } = kind;
  const resultOf = (change: C) => (answer: unknown) =>
    readAnswer(kind.result(change), answer, () => new ApiError(failure));
  return {
    store: commandStore(
      `vuro.rider.${name}.${owner}.pending.v1`,
      v.pipe(
        kind.change,
        v.check((change) => change.owner === owner),
      ),
      { unreadable: 'Invalid saved family request', invalid: 'Invalid family request' },
    ),
    async send(change) {
      const body = { request_id: change.requestId, ...kind.body(change) };
      return resultOf(change)(await requestFor(api, owner, paths.send, 'POST', body));
    },
    check: (change) =>
      lookUp(
        api,
        { ...change, path: `${paths.lookUp}/${change.requestId}`, contract, failure },
        resultOf(change),
      ),
  };
}
