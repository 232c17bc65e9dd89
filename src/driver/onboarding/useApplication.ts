import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { useNewest } from '../../core/useNewest';
import { useAsk } from '../../ui/layers/useAsk';
import { friendlyError } from './friendlyError';
import { type OnboardingState, onboardingState } from './onboardingState';
import { interruptedPick } from './papers/pendingPick';
import { withWholePages } from './sentPages';
import { isSubmitted, type OnboardingStep, stepFromState } from './steps';

/** A safety card that has to be read again after a wrong answer, and for how long. */
type Review = { reviewCard: number | null; reviewSeconds: number };
type Held = Review & {
  state: OnboardingState | null;
  step: OnboardingStep;
  /** Counts the steps that were opened. An answer for a closed one takes the driver out of no later one. */
  turn: number;
};

const reviewIn = ({ safety }: OnboardingState): Review => ({
  reviewCard: safety?.review_required_card || null,
  reviewSeconds: safety?.review_remaining_seconds ?? 0,
});

export type Application = ReturnType<typeof useApplication>;

/** The driver's application as it was last read, and the step that shows. */
export function useApplication(api: ApiClient, initialState?: OnboardingState | null) {
  const [held, setHeld] = useState<Held>(() => ({
    state: initialState ?? null,
    step: stepFromState(initialState),
    turn: 0,
    ...reviewIn(initialState ?? {}),
  }));
  const [loading, setLoading] = useState(!initialState);
  const [error, setError] = useState('');
  const newest = useNewest();
  const ask = useAsk();
  const { step, turn } = held;

  /** Opens a step, unless the one that asks for it has closed meanwhile. */
  const open = (next: OnboardingStep, review: Partial<Review> = {}) =>
    setHeld((now) => (now.turn === turn ? { ...now, ...review, step: next, turn: turn + 1 } : now));

  function read(): Promise<OnboardingState> {
    const still = newest.begin();
    return readApplication(api).then((state) => {
      if (still()) setHeld((now) => ({ ...now, state }));
      return state;
    });
  }

  const refreshState = ({ jump = false } = {}): Promise<void> =>
    read().then((state) => {
      setHeld((now) => ({ ...now, ...reviewIn(state) }));
      const next = stepFromState(state);
      if (jump && next !== step) open(next);
    });

  /** After a save. */
  const goOn = () => read().then((state) => open(stepFromState(state, step)));

  /** Back leads to the checklist, and from there to the review, once there is one: false where it leads nowhere. */
  function goBack(): boolean {
    if (step === 'COMPLIANCE' && !isSubmitted(held.state ?? {})) return false;
    open(step === 'COMPLIANCE' ? 'REVIEW' : 'COMPLIANCE');
    // A save may have got half way: what did arrive stands there when the step opens again.
    void read().catch(() => undefined);
    return true;
  }

  const load = () =>
    refreshState({ jump: true })
      .catch((failure) => setError(friendlyError(failure)))
      .finally(() => setLoading(false));

  function tryAgain() {
    setError('');
    setLoading(true);
    void load();
  }

  const begin = useEffectEvent(() => {
    whereItEnded(api.session?.user.id ?? '', initialState).then(
      ({ next, lost, whole }) => {
        if (whole) setHeld((now) => (now.state === initialState ? { ...now, state: whole } : now));
        if (next) open(next);
        if (lost) void ask({ ...lost, answers: [{ id: 'ok', title: 'OK' }] });
      },
      () => undefined,
    );
    if (!initialState) void load();
  });
  useEffect(() => begin(), []);

  return { ...held, loading, error, open, tryAgain, refreshState, goOn, goBack };
}

const readApplication = async (api: ApiClient) =>
  withWholePages(onboardingState(await api.request('/v1/driver/onboarding/state')));

/** The app may have ended while a file was chosen, or before the last page of a document had arrived. */
async function whereItEnded(owner: string, state: OnboardingState | null | undefined) {
  const pick = await interruptedPick(owner).catch(() => null);
  const whole = state && (await withWholePages(state));
  if (whole === state) return { next: pick?.step, lost: pick?.lost && pickLost };
  return { next: pick?.step ?? 'IDENTITY', lost: pick ? pick.lost && pickLost : pagesLost, whole };
}

const pickLost = {
  title: 'Choose your file again',
  text: 'Your phone closed the app while you were choosing a file, so it didn’t arrive. Everything you saved is still here.',
};
const pagesLost = {
  title: 'Send your identity document again',
  text: 'The app ended before all of its pages had arrived. Everything else that you saved is still here.',
};
