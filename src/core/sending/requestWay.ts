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
  /** What an answer fails with that doesn't belong to the request. */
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
  const place = `vuro.rider.${name}.${owner}.pending.v1`;
  const asked = (requestId: string) => ({
    owner,
    requestId,
    path: `${paths.lookUp}/${encodeURIComponent(requestId)}`,
    contract,
    failure,
  });
  return {
    store: commandStore(
      place,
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
    async settleOld() {
      const named = v.looseObject({ owner: v.literal(owner), requestId: v.string() });
      const saved = v.safeParse(v.pipe(v.string(), v.parseJson(), named), await store.read(place));
      if (!saved.success || v.safeParse(kind.change, saved.output).success) return false;
      // Whatever came of it, the page now shows; and what never arrived, nobody can send any more.
      await lookUp(api, asked(saved.output.requestId), () => true);
      await store.write(place, null);
      return true;
    },
  };
}
