import * as v from 'valibot';
import { time } from '../../core/answers';
import type { RequestKind } from '../../core/sending/requestWay';
import type { ChangeTexts } from './changeTexts';

/** Something that one person changes in what a family shares. */
export type Change = { owner: string; requestId: string };

/** What is special about one kind of change. How it is saved, sent and looked up is the same for all. */
export type ChangeKind<C extends Change, R extends { status: string }> = RequestKind<C, R> & {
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
