import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { isRefusal } from '../../../core/apiError';
import { useForeground } from '../../../core/useForeground';
import { useNewest } from '../../../core/useNewest';
import { useStepAction } from '../friendlyError';
import type { OnboardingState } from '../onboardingState';
import { useLoad } from '../useLoad';
import { cardCount, readBriefing } from './safety';

export type BriefingProps = {
  api: ApiClient;
  state: OnboardingState;
  /** A card that has to be read again after a wrong answer, and for how long. */
  reviewCard: number | null;
  reviewSeconds: number;
  onBack: () => void;
  onStateRefresh: () => Promise<void>;
  onStartAssessment: () => void;
};

const tryAgainAfter = 3000;
const clamp = (card: number) => Math.min(cardCount, Math.max(1, card));

export function useBriefing({ api, state, onStateRefresh, onStartAssessment, ...review }: BriefingProps) {
  const { safety } = state;
  const [reviewing, setReviewing] = useState(() =>
    Boolean(review.reviewCard || safety?.review_required_card),
  );
  const unread = clamp((safety?.briefing_card_index ?? 0) + 1);
  const [number, setNumber] = useState(() =>
    clamp(review.reviewCard || safety?.review_required_card || unread),
  );
  const [seconds, setSeconds] = useState(() => review.reviewSeconds || safety?.review_remaining_seconds || 0);
  const { busy, error, run, setError } = useStepAction();
  const clockCalls = useNewest();

  const {
    data: cards,
    error: loadError,
    reload,
  } = useLoad(async () => {
    const { cards, progress } = readBriefing(await api.request('/v1/driver/onboarding/safety/briefing'));
    const review = progress?.review_required_card;
    // The application may have been read before the last review ended.
    if (progress) setReviewing(Boolean(review));
    if (progress && reviewing && !review) setNumber(unread);
    if (review) {
      setNumber(clamp(review));
      setSeconds(progress.review_time_remaining_seconds ?? 0);
    }
    return cards;
  });

  const counting = reviewing && seconds > 0;
  useEffect(() => {
    if (!counting) return;
    const timer = setInterval(() => setSeconds((left) => Math.max(0, left - 1)), 1000);
    return () => clearInterval(timer);
  }, [counting]);

  /** The backend counts how long the driver reads. It has to know when they leave the app. */
  function tellClock(what: 'pause' | 'resume', { opening = false } = {}) {
    const still = clockCalls.begin();
    const send = () => {
      if (!still()) return;
      api.request(`/v1/driver/onboarding/safety/review/${what}`, 'POST', {}).then(
        ({ review_time_remaining_seconds: left }) => {
          if (!still()) return;
          if (typeof left === 'number') setSeconds(left);
          else if (!opening) setSeconds(0);
        },
        // If the clock never went on, the driver could never begin the assessment. After a refusal, the time is over.
        (failure) => what === 'resume' && !isRefusal(failure) && setTimeout(send, tryAgainAfter),
      );
    };
    send();
  }
  const resume = useEffectEvent(() => tellClock('resume', { opening: true }));
  // The app may have ended while the clock was paused.
  useEffect(() => (counting ? resume() : undefined), [counting]);
  useForeground(
    () => reviewing && tellClock('resume'),
    () => reviewing && tellClock('pause'),
  );

  const goOn = () =>
    run(async () => {
      if (reviewing) {
        if (seconds > 0) return;
        await onStateRefresh();
        return onStartAssessment();
      }
      const path = '/v1/driver/onboarding/safety/briefing/card';
      const { briefing_completed } = await api.request(path, 'POST', { card: number });
      if (number < cardCount) setNumber(number + 1);
      if (number === cardCount || briefing_completed === true) await onStateRefresh();
      if (number < cardCount) return;
      onStartAssessment();
    });

  const card = cards?.find((each) => each.card === number) ?? cards?.[number - 1];

  /** False from the first card, and before there is any: back leaves the briefing there. */
  function stepBack(): boolean {
    if (reviewing) return true;
    if (number === 1 || !card) return false;
    if (!busy) {
      setNumber(number - 1);
      setError('');
    }
    return true;
  }

  return { card, number, reviewing, seconds, busy, error, loadError, reload, goOn, stepBack };
}
