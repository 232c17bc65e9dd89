import type { IconName } from '../../ui/Icon';
import { isActiveDriver, type OnboardingState } from './onboardingState';
import { reviewNote } from './reviewNotes';
import { isSentBack } from './steps';

const outcomes = {
  approved: {
    title: 'Application approved',
    subtitle: 'Your Driver application has been approved. Continue to Vuro Driver.',
    word: 'Approved',
  },
  declined: {
    title: 'Application declined',
    subtitle:
      'Your application has been declined. Review any notes shown below and contact support if you need help.',
    word: 'Declined',
  },
  changes: {
    title: 'Changes requested',
    subtitle:
      'A reviewer needs changes before your application can continue. Your other saved details remain intact.',
    word: 'Changes requested',
  },
  waiting: {
    title: 'Application under review',
    subtitle: 'Your application has been submitted. Vuro will review your documents and details manually.',
    word: 'Pending review',
  },
} as const;

/** What the review of an application has come to, and the items that reviewers want changed. */
export function reviewOutcome(state: OnboardingState) {
  const status = isActiveDriver(state) ? 'APPROVED' : state.driver?.onboarding_status?.toUpperCase();
  const approved = status === 'APPROVED';
  const changes = Object.entries(state.checklist ?? {})
    .filter(([, item]) => isSentBack(item))
    .map(([id, item]) => ({
      id,
      label: id.replaceAll('_', ' '),
      note: reviewNote(item) || 'Open this item to review Vuro’s requested change.',
    }));
  const icon: IconName = approved ? 'check' : changes.length > 0 ? 'alert' : 'clock';
  const name = approved
    ? 'approved'
    : status === 'REJECTED'
      ? 'declined'
      : changes.length > 0
        ? 'changes'
        : 'waiting';
  return { ...outcomes[name], approved, icon, changes };
}
