import {
  type AutoRefillCommand,
  type AutoRefillDraft,
  type AutoRefillSetup,
  draftFromAutoRefill,
  sameAutoRefillDraft,
  validAutoRefillSetup,
} from './autoRefill';
import type { AutoRefillPort } from './autoRefillStore';
import { parseFundingAmount } from './funding';

/** What the rider has changed, and the revision of the settings that they started from. */
export type RefillEdit = {
  draft: AutoRefillDraft;
  revision: number | null;
  /** Those settings have changed since. */
  outdated?: boolean;
};

/** An edit after the settings were read again. No consent outlives the settings or the terms that it was given for. */
export function rebased(
  edit: RefillEdit | null,
  before: AutoRefillSetup,
  next: AutoRefillSetup,
): RefillEdit | null {
  if (!edit || sameAutoRefillDraft(edit.draft, draftFromAutoRefill(before))) return null;
  // What the rider wanted may hold already, say from another phone. Consent isn't compared, since drafts never keep it.
  const now = draftFromAutoRefill(next);
  if (!edit.draft.consent && sameAutoRefillDraft({ ...edit.draft, consent: now.consent }, now)) return null;
  const revision = next.settings?.revision ?? null;
  // Where refills were off and stay off, the rider has nothing to review.
  const outdated = revision !== edit.revision && (edit.draft.enabled || now.enabled);
  const holds = !outdated && next.terms?.version === before.terms?.version;
  return { draft: holds ? edit.draft : { ...edit.draft, consent: false }, revision, outdated };
}

/** What is sent for a draft that may be applied. */
export function settingsOf(
  draft: AutoRefillDraft,
  { terms }: AutoRefillSetup,
): AutoRefillCommand['settings'] {
  const { enabled, threshold, amount, cardId, frequency } = draft;
  if (!enabled) return { enabled };
  return {
    enabled,
    thresholdCents: parseFundingAmount(threshold).cents ?? 0,
    amountCents: parseFundingAmount(amount).cents ?? 0,
    cardId,
    frequency,
    consentVersion: terms?.version ?? '',
  };
}

export async function readRefillSetup(port: AutoRefillPort, owner: string): Promise<AutoRefillSetup> {
  const setup = await port.read();
  if (!validAutoRefillSetup(setup, owner)) throw new Error('Invalid auto-refill settings');
  return setup;
}
