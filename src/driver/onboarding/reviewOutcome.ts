import type { IconName } from '../../ui/Icon';
import { type Correction, corrections } from './corrections';
import { isActiveDriver, type OnboardingState } from './onboardingState';

const outcomes = {
  approved: {
    title: 'Application approved',
    subtitle: 'Your Driver application has been approved. Continue to Vuro Driver.',
    word: 'Approved',
  },
  suspended: {
    title: 'Account suspended',
    subtitle: 'You can’t drive with this account at the moment. Contact support to learn what comes next.',
    word: 'Suspended',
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

const suspensions: ReadonlySet<string | undefined> = new Set(['SUSPENDED', 'BLOCKED']);

type Outcome = {
  title: string;
  subtitle: string;
  word: string;
  approved: boolean;
  /** Nothing in the app changes it: support has to be asked. */
  refused: boolean;
  icon: IconName;
  changes: Correction[];
};

/** What the review of an application has come to, and what reviewers want changed. */
export function reviewOutcome(state: OnboardingState): Outcome {
  const status = isActiveDriver(state) ? 'APPROVED' : state.driver?.onboarding_status?.toUpperCase();
  // A suspended driver's application was approved once, but "Continue" would lead them nowhere.
  const suspended = suspensions.has(state.driver?.driver_status?.toUpperCase());
  const approved = status === 'APPROVED' && !suspended;
  const changes = corrections(state);
  const icon: IconName = approved ? 'check' : changes.length > 0 || suspended ? 'alert' : 'clock';
  const name = suspended
    ? 'suspended'
    : approved
      ? 'approved'
      : status === 'REJECTED'
        ? 'declined'
        : changes.length > 0
          ? 'changes'
          : 'waiting';
  return { ...outcomes[name], approved, refused: name === 'suspended' || name === 'declined', icon, changes };
}
