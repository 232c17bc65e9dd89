import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { changedElsewhere, refill } from '../../core/sending/refill';
import { type OnboardingState, onboardingState } from './onboardingState';
import type { StepForm } from './useStep';

/** What the driver types in a step, over what the application holds. Fields `together` come from one side. */
export function useFields<Form extends object>(
  api: ApiClient,
  { setError }: Pick<StepForm, 'setError'>,
  state: OnboardingState,
  read: (state: OnboardingState) => Form,
  together?: readonly (keyof Form)[],
) {
  const [form, setForm] = useState(() => read(state));
  const [opened, setOpened] = useState(form);
  return {
    form,
    change: (typed: Partial<Form>) => setForm((now) => ({ ...now, ...typed })),

    /** Before a save: false where something has changed elsewhere, which now stands in the form to be looked over. */
    async isCurrent(): Promise<boolean> {
      const now = read(onboardingState(await api.request('/v1/driver/onboarding/state')));
      const next = refill(form, opened, now, together);
      if (next === form) return true;
      setForm(next);
      setOpened(now);
      setError(changedElsewhere);
      return false;
    },
  };
}
