import { readLocalValue, writeLocalValue } from '../../core/localStore';
import type { OnboardingState } from './onboardingState';
import { statusLabel } from './steps';

/**
 * Holds the groups of pages that weren't sent to the end: the backend takes half a passport for a whole one. Each try
 * is a group of its own, and the backend may still have an earlier one.
 */
const pagesKey = 'vuro.driver.onboarding.pages.v1';

const unfinished = async () => (await readLocalValue(pagesKey).catch(() => null))?.split(' ') ?? [];

/** Before the first page of a document is sent. */
export async function beginPages(group: string) {
  const others = (await unfinished()).filter((other) => other !== group);
  await writeLocalValue(pagesKey, [...others, group].join(' ')).catch(() => undefined);
}

/** All pages have arrived, and have taken the place of whatever was there. */
export const endPages = () => writeLocalValue(pagesKey, null).catch(() => undefined);

/** The application as it is; a document whose pages this phone didn't finish sending has to be sent again. */
export async function withWholePages(state: OnboardingState): Promise<OnboardingState> {
  const { checklist, computed } = state;
  const identity = checklist?.identity_document;
  const group = identity?.document?.document_group_id;
  if (!group || !(await unfinished()).includes(group)) return state;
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
