import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { isRefusal } from '../../core/apiError';
import { useOutcome } from '../../core/outcomes';
import type { Job } from '../../core/records/trip';
import { useAction } from '../../core/useAction';
import { useNewest } from '../../core/useNewest';
import { ratingsForJourney, savedJourneyRating } from '../../trip/journey';
import type { JourneyRatings } from '../../trip/journeyRatings';
import { type Feedback, ratingBody, savedText } from './feedback';

export type RideFeedbackProps = {
  api: ApiClient;
  job: Job;
  visible: boolean;
  /** What is known of the ride's ratings. */
  state: JourneyRatings | null;
  /** `state` is up to date. */
  fresh: boolean;
  /** Reads them again; gives nothing when that failed. */
  refresh: () => Promise<JourneyRatings | undefined>;
};

export const feedbackPage = 'Rate your ride';
const notSent = 'You left before your feedback was sent. Open the ride again to rate it.';

/** A rating is given once and for good. Whether it was saved is never guessed, only read back. */
export function useRideFeedback({ api, job, visible, state, fresh, refresh }: RideFeedbackProps) {
  const { busy, error, run } = useAction({ page: feedbackPage, open: visible });
  const say = useOutcome(feedbackPage, { open: visible });
  const [feedback, setFeedback] = useState<Feedback>({ score: 0, tags: [], comment: '' });
  /** Nobody knows whether the last submission was saved. */
  const [uncertain, setUncertain] = useState(false);
  const polled = savedJourneyRating(state, job, job.rider_user_id);
  const [rating, setRating] = useState(polled);
  if (polled && polled.id !== rating?.id) setRating(polled);

  const newest = useNewest();
  // biome-ignore lint/correctness/useExhaustiveDependencies: nothing is sent from a page that was closed meanwhile
  useEffect(() => newest.drop, [newest, visible]);

  async function readBack(userId: string) {
    const answer = await refresh();
    const saved = savedJourneyRating(answer, job, userId);
    if (saved) {
      setRating(saved);
      setUncertain(false);
    }
    return { saved, ratings: ratingsForJourney(answer, job, userId) };
  }

  const submit = () =>
    run(async () => {
      const act = beginAct(api);
      const still = newest.begin();
      const before = await readBack(act.userId);
      if (before.saved) return;
      if (!still() || !act.isCurrent() || AppState.currentState !== 'active')
        return say(notSent, { failed: true });
      if (!before.ratings?.can_rate) throw new Error('Refresh the trip before submitting feedback.');

      let refused = false;
      try {
        await api.request(`/v1/jobs/${encodeURIComponent(job.id)}/rating`, 'POST', ratingBody(feedback));
      } catch (failure) {
        refused = isRefusal(failure);
      }
      const after = await readBack(act.userId);
      if (after.saved) return say(savedText(after.saved));
      if (refused && after.ratings?.can_rate)
        throw new Error('Feedback was not saved. Your changes are still here; review them and try again.');
      setUncertain(true);
      throw new Error('The submission result is not confirmed. Check feedback status before trying again.');
    });

  const check = () =>
    run(async () => {
      const { saved, ratings } = await readBack(beginAct(api).userId);
      if (saved) return;
      if (!ratings) throw new Error('Feedback status is unavailable. Check again before submitting.');
      if (!ratings.can_rate) throw new Error('Feedback is not available for this trip.');
      setUncertain(false);
    });

  const canRate = state?.can_rate === true;
  return {
    rating,
    feedback,
    uncertain,
    fresh,
    busy,
    error,
    canRate,
    canSubmit: fresh && canRate && feedback.score > 0 && !uncertain && !busy,
    onChange: setFeedback,
    onSubmit: () => void submit(),
    onCheck: () => void check(),
  };
}
export type RideFeedback = ReturnType<typeof useRideFeedback>;
