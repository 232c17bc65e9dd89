import type { IconName } from '../../ui/Icon';
import { type Correction, corrections } from './corrections';
import { isActiveDriver, type OnboardingState } from './onboardingState';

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

type Outcome = {
  title: string;
  subtitle: string;
  word: string;
  approved: boolean;
  declined: boolean;
  icon: IconName;
  changes: Correction[];
};

/** What the review of an application has come to, and what reviewers want changed. */
export function reviewOutcome(state: OnboardingState): Outcome {
  const status = isActiveDriver(state) ? 'APPROVED' : state.driver?.onboarding_status?.toUpperCase();
  const approved = status === 'APPROVED';
  const changes = corrections(state);
  const icon: IconName = approved ? 'check' : changes.length > 0 ? 'alert' : 'clock';
  const name = approved
    ? 'approved'
    : status === 'REJECTED'
      ? 'declined'
      : changes.length > 0
        ? 'changes'
        : 'waiting';
  return { ...outcomes[name], approved, declined: name === 'declined', icon, changes };
}
