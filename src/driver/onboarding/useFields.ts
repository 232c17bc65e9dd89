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
  const [held, setHeld] = useState(state);
  const [form, setForm] = useState(() => read(state));
  return {
    /** As it was last read: beside what has changed elsewhere stands nothing old. */
    held,
    form,
    change: (typed: Partial<Form>) => setForm((now) => ({ ...now, ...typed })),

    /** Before a save: null where something has changed elsewhere, which now stands in the form to be looked over. */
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
