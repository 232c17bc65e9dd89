import { itemName, stepOfItem } from './checklist';
import type { OnboardingState } from './onboardingState';
import { reviewNote } from './reviewNotes';
import { isSentBack, type OnboardingStep } from './steps';

/** Something that a reviewer sent back, and the step in which it is replaced. */
export type Correction = { id: string; label: string; note: string; step?: OnboardingStep };

const unexplained = 'Open this item to review Vuro’s requested change.';

/** The photo and the proof of address, if they were sent back: no checklist has them. */
export function otherCorrections(
  state: Pick<OnboardingState, 'documents' | 'onboarding_profile'>,
): Correction[] {
  const proof = state.documents?.find(({ document_type }) => document_type === 'PROOF_OF_RESIDENCE');
  const photo = state.onboarding_profile?.selfie_review_note;
  const found: Correction[] = [];
  if (photo) found.push({ id: 'photo', label: 'profile photo', note: photo, step: 'ACCOUNT' });
  if (isSentBack(proof)) {
    const note = proof?.review_note || unexplained;
    found.push({ id: 'proof', label: 'proof of address', note, step: 'PAYOUT' });
  }
  return found;
}

export const corrections = (state: OnboardingState): Correction[] => [
  ...Object.entries(state.checklist ?? {})
    .filter(([, item]) => isSentBack(item))
    .map(([id, item]) => ({
      id,
      label: itemName(id),
      note: reviewNote(item) || unexplained,
      step: stepOfItem(id),
    })),
  ...otherCorrections(state),
];
