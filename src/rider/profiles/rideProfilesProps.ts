import type { ReadState } from '../../core/useReading';
import type { ProfileSnapshot, ProfileSwitchResult } from './rideProfile';

export type RideProfilesPage = 'personal' | 'business' | 'review' | 'signup';

/** All that the pages on which riders choose a profile show, and what can be done there. */
export type RideProfilesProps = {
  page: RideProfilesPage;
  snapshot: ProfileSnapshot;
  state: ReadState;
  /** The business that the rider picked; empty until then. */
  choice: string;
  /** A change is saved and not yet settled. */
  pending: boolean;
  busy: boolean;
  result: ProfileSwitchResult['status'] | undefined;
  error: string;
  canChoose: boolean;
  canReview: boolean;
  canConfirm: boolean;
  canCheck: boolean;
  /** Names the way out of these pages. */
  returnLabel: string;
  backLabel: string;
  onBack: () => void;
  onWallet: () => void;
  onSignup: () => void;
  onBusiness: () => void;
  onChoice: (id: string) => void;
  onReview: () => void;
  onConfirm: () => void;
  onRetry: () => void;
  onStatus: () => void;
  onDone: () => void;
};
