import { readLocalValue, writeLocalValue } from '../../core/localStore';
import type { OnboardingState } from './onboardingState';
import { statusLabel } from './steps';

/**
 * Holds the group of pages that is being sent, until the last has arrived: the application takes half a passport for
 * a whole one.
 */
const pagesKey = 'vuro.driver.onboarding.pages.v1';

export const keepSentPages = (group: string | null) =>
  writeLocalValue(pagesKey, group).catch(() => undefined);

/** The application as it is; a document whose pages this phone didn't finish sending has to be sent again. */
export async function withWholePages(state: OnboardingState): Promise<OnboardingState> {
  const group = await readLocalValue(pagesKey).catch(() => null);
  const { checklist, computed } = state;
  const identity = checklist?.identity_document;
  if (!group || identity?.document?.document_group_id !== group) return state;
  // A reviewer who has seen it knows better.
  if (!['Uploaded', 'Under review'].includes(statusLabel(identity.status))) return state;
  const identity_document = {
    ...identity,
    status: 'NEEDS_CORRECTION',
    review_note: 'Not all pages have arrived. Send every page again.',
    document: null,
  };
  return {
    ...state,
    checklist: { ...checklist, identity_document },
    computed: { ...computed, compliance_complete: false },
  };
}
