import * as v from 'valibot';
import { time } from '../../core/answers';
import type { ChangeTexts } from './changeTexts';

/** Something that one person changes in what a family shares. */
export type Change = { owner: string; requestId: string };

/** What is special about one kind of change. How it is saved, sent and looked up is the same for all. */
export type ChangeKind<C extends Change, R extends { status: string }> = {
  /** In the phone's store: a rider has one of each kind under way, whatever family it is for. */
  name: string;
  contract: string;
  paths: { send: string; lookUp: string };
  /** What an answer fails with that doesn't belong to the change. */
  failure: string;
  change: v.GenericSchema<unknown, C>;
  body(change: C): object;
  /** Reads only an answer to this very change. */
  result(change: C): v.GenericSchema<unknown, R>;
  /** The outcomes that are what the rider wanted. */
  successes: readonly R['status'][];
  outcome(result: R): string;
  texts: ChangeTexts;
};

/** What every answer about a change says. */
export const answerTo = (contract: string, { owner, requestId }: Change) => ({
  ok: v.literal(true),
  contract: v.literal(contract),
  user_id: v.literal(owner),
  request_id: v.literal(requestId),
  server_time: time,
});
