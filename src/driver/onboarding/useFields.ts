import { useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { changedElsewhere, refill } from '../../core/sending/refill';
import { type OnboardingState, onboardingState } from './onboardingState';
import type { StepForm } from './useStep';

/** What the driver types in a step. Fields `together`, such as bank and account, are all typed or all saved ones. */
export function useFields<Form extends object>(
  api: ApiClient,
  { setError }: Pick<StepForm, 'setError'>,
  state: OnboardingState,
  read: (state: OnboardingState) => Form,
  together?: readonly (keyof Form)[],
) {
  const [held, setHeld] = useState(state);
  const [form, setForm] = useState(() => read(state));
  return {
    /** The application as it was last read, for all that the step shows beside the form. */
    held,
    form,
    change: (typed: Partial<Form>) => setForm((now) => ({ ...now, ...typed })),

    /** Reads it again before a save. Null if another phone has changed something: the driver checks the form first. */
    async current(): Promise<OnboardingState | null> {
      const now = onboardingState(await api.request('/v1/driver/onboarding/state'));
      const next = refill(form, read(held), read(now), together);
      setHeld(now);
      if (next === form) return now;
      setForm(next);
      setError(changedElsewhere);
      return null;
    },
  };
}
