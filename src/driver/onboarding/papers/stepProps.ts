import type { ApiClient } from '../../../core/apiClient';
import type { OnboardingState } from '../onboardingState';

/** What each step that saves something is given. Its fields take their values from `state` only as it opens. */
export type DocumentStepProps = {
  api: ApiClient;
  state: OnboardingState;
  onBack: () => void;
  /** After a save: reads the application again and opens what follows; fails when that read does. */
  onDone: () => Promise<void>;
};
