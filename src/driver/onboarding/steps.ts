import { type ChecklistItem, isActiveDriver, type OnboardingState } from './onboardingState';

export type DocumentStep =
  'IDENTITY' | 'LICENCE' | 'BACKGROUND' | 'VEHICLE' | 'OPERATING' | 'INSPECTION' | 'INSURANCE';
export type OnboardingStep =
  DocumentStep | 'ACCOUNT' | 'COMPLIANCE' | 'PAYOUT' | 'BRIEFING' | 'ASSESSMENT' | 'SUMMARY' | 'REVIEW';

export type StatusWord =
  'Approved' | 'Uploaded' | 'Under review' | 'Needs correction' | 'Declined' | 'Missing';

const words: Readonly<Record<string, StatusWord>> = {
  VERIFIED: 'Approved',
  APPROVED: 'Approved',
  PENDING: 'Uploaded',
  UPLOADED: 'Uploaded',
  UNDER_REVIEW: 'Under review',
  REVIEW_REQUIRED: 'Needs correction',
  NEEDS_CORRECTION: 'Needs correction',
  REJECTED: 'Declined',
  DECLINED: 'Declined',
};

export function statusLabel(status: unknown): StatusWord {
  const word = String(status || '').toUpperCase();
  return Object.hasOwn(words, word) ? (words[word] as StatusWord) : 'Missing';
}

/** One status for several documents: the one that asks most of the driver. */
export function combineStatus(...statuses: unknown[]): string {
  const shown = statuses.map(statusLabel);
  if (shown.includes('Needs correction')) return 'NEEDS_CORRECTION';
  if (shown.includes('Declined')) return 'DECLINED';
  if (shown.includes('Missing')) return 'MISSING';
  if (shown.every((word) => word === 'Approved')) return 'APPROVED';
  return shown.includes('Under review') ? 'UNDER_REVIEW' : 'UPLOADED';
}

/** A reviewer sent it back: the driver has to replace it. */
export const isSentBack = (item: Pick<ChecklistItem, 'status'> | null | undefined) =>
  ['Needs correction', 'Declined'].includes(statusLabel(item?.status));

const nextSteps = new Map<unknown, OnboardingStep>([
  ['ACCOUNT_DETAILS', 'ACCOUNT'],
  ['PAYOUT_AND_INVOICING', 'PAYOUT'],
  ['SAFETY_BRIEFING', 'BRIEFING'],
  ['SAFETY_ASSESSMENT', 'ASSESSMENT'],
  ['APPLICATION_SUMMARY', 'SUMMARY'],
  ['REVIEW_STATUS', 'REVIEW'],
]);

/** People review it, or have approved it: what is saved now replaces something. */
export const isSubmitted = (state: OnboardingState) =>
  isActiveDriver(state) || Boolean(state.computed?.application_submitted);

/** Where a state leads: as the app starts, and after something was saved in the given step. */
export function stepFromState(state?: OnboardingState | null, saved?: OnboardingStep): OnboardingStep {
  // An active driver is here only because the account check failed; that step repeats it.
  if (state && isActiveDriver(state)) return 'REVIEW';
  const next = nextSteps.get(state?.computed?.next_step) ?? 'COMPLIANCE';
  if (saved && state && isSubmitted(state)) {
    if (Object.values(state.checklist ?? {}).some(isSentBack)) return 'COMPLIANCE';
    // The driver's photo and the proof of address come back, too, and stand in no checklist.
    return next === 'ACCOUNT' || next === 'PAYOUT' ? next : 'REVIEW';
  }
  if (saved && saved !== 'ACCOUNT' && saved !== 'PAYOUT') return 'COMPLIANCE';
  if (state?.safety?.review_required_card) return 'BRIEFING';
  // A driver who replaces a proof of address that came back may have passed the safety steps already.
  if (saved === 'PAYOUT') return next === 'ASSESSMENT' || next === 'SUMMARY' ? next : 'BRIEFING';
  return next;
}
