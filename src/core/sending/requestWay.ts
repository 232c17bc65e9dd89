import * as v from 'valibot';
import { requestFor } from '../act';
import { readAnswer } from '../answers';
import type { ApiClient } from '../apiClient';
import { ApiError } from '../apiError';
import { localStore } from '../localStore';
import { type CommandRules, commandStore, lookUp } from './command';

/** What is special about one kind of request that is carried out once, however often it is sent. */
export type RequestKind<C extends { owner: string; requestId: string }, R> = {
  /** In the phone's store: a rider has one of each kind under way. */
  name: string;
  contract: string;
  paths: { send: string; lookUp: string };
  /** The error for an answer that doesn't belong to the request. */
  failure: string;
  change: v.GenericSchema<unknown, C>;
  body(change: C): object;
  /** Reads only an answer to this very request. */
  result(change: C): v.GenericSchema<unknown, R>;
};

/** How requests of a kind are saved, sent and looked up for one person. */
export function wayOf<C extends { owner: string; requestId: string }, R>(
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
  kind: RequestKind<C, R>,
  store = localStore,
): Pick<CommandRules<C, R>, 'store' | 'send' | 'check' | 'settleOld'> {
  const { name, contract, paths, failure } = kind;
  const resultOf = (change: C) => (answer: unknown) =>
    readAnswer(kind.result(change), answer, () => new ApiError(failure));
  const asked = (requestId: string) => ({
    owner,
    requestId,
    path: `${paths.lookUp}/${encodeURIComponent(requestId)}`,
    contract,
    failure,
  });
  return {
    store: commandStore(
      `vuro.rider.${name}.${owner}.pending.v1`,
      v.pipe(
        kind.change,
        v.check((change) => change.owner === owner),
      ),
      { unreadable: 'Invalid saved request', invalid: 'Invalid request' },
      store,
    ),
    async send(change) {
      const body = { request_id: change.requestId, ...kind.body(change) };
      return resultOf(change)(await requestFor(api, owner, paths.send, 'POST', body));
    },
    check: (change) => lookUp(api, asked(change.requestId), resultOf(change)),
    async settleOld(saved) {
      const { requestId } = v.parse(v.looseObject({ owner: v.literal(owner), requestId: v.string() }), saved);
      await lookUp(api, asked(requestId), () => true);
    },
  };
}
