import * as v from 'valibot';
import {
  type CaseDetail,
  mergeSupportMessages,
  ownedSupportCase,
  type SupportCase,
  type SupportMessage,
} from './supportModel';

export type CaseScope = 'OPEN' | 'CLOSED';
export type CasePage = { cases: readonly SupportCase[]; next_offset: number | null };

const pageSchema = v.looseObject({
  ok: v.literal(true),
  owner_user_id: v.string(),
  cases: v.array(v.unknown()),
  next_offset: v.nullable(v.pipe(v.number(), v.safeInteger())),
});

/** A page of this rider's cases, all of them open or all closed, which leads on if it leads anywhere. */
export function readCasePage(answer: unknown, owner: string, scope: CaseScope, offset = 0): CasePage {
  if (v.is(pageSchema, answer) && answer.owner_user_id === owner) {
    const cases = answer.cases.flatMap((each) => ownedSupportCase(each, owner) ?? []);
    const { next_offset } = answer;
    const whole = cases.length === answer.cases.length;
    const fit = cases.every(({ status }) => (status === 'CLOSED') === (scope === 'CLOSED'));
    if (whole && fit && (next_offset === null || next_offset > offset)) return { cases, next_offset };
  }
  throw new Error('This page could not be confirmed.');
}

export type Pages = {
  messages: readonly SupportMessage[];
  /** Leads to what came before them; empty at the beginning of the conversation. */
  before: string | null | undefined;
};

/**
 * Joins the latest messages to those that were read before. If the two share none, some are missing in between, and the
 * conversation starts again from the latest.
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
