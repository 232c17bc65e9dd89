import * as v from 'valibot';
import { localStore } from '../../core/localStore';
import { type CommandStore, commandStore } from '../../core/sending/command';
import { type DraftStore, draftStore } from '../../core/sending/draft';
import {
  type AutoRefillAnswer,
  type AutoRefillCommand,
  type AutoRefillSetup,
  refillCommandOf,
  refillDraftSchema,
} from './autoRefill';

/** The way to the service that keeps the settings and charges the card. */
export type AutoRefillPort = {
  read(): Promise<AutoRefillSetup>;
  /** Called once for each change, after it was saved. */
  save(command: AutoRefillCommand): Promise<AutoRefillAnswer>;
  /** Null while the change may still arrive. One that no longer can is refused. */
  status(command: AutoRefillCommand): Promise<AutoRefillAnswer | null>;
};

const recordSchema = v.object({
  /** The settings that the rider was changing. */
  baseRevision: v.nullable(v.pipe(v.number(), v.safeInteger(), v.minValue(1))),
  draft: refillDraftSchema,
});
export type AutoRefillDraftRecord = v.InferOutput<typeof recordSchema>;
export type AutoRefillStore = CommandStore<AutoRefillCommand> & DraftStore<AutoRefillDraftRecord>;

/** A rider's unsent changes, which never keep a consent, and the one change that may be under way. */
export function autoRefillStore(owner: string, store = localStore): AutoRefillStore {
  const key = `vuro.rider.refill.${owner}.v1`;
  const refusal = 'Invalid auto-refill request';
  const drafts = draftStore(`${key}.draft`, recordSchema, 'Invalid auto-refill draft', store);
  return {
    draft: drafts.draft,
    saveDraft: (record) =>
      drafts.saveDraft(record && { ...record, draft: { ...record.draft, consent: false } }),
    ...commandStore(
      `${key}.pending`,
      refillCommandOf(owner),
      { unreadable: refusal, invalid: refusal },
      store,
    ),
  };
}
