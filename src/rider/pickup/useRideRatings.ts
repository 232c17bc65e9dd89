import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { usePolling, usePollValue } from '../../core/usePolling';
import { journeyDriverRating, ratingsForJourney } from '../../trip/journey';
import { readJourneyRatings } from '../../trip/journeyRatings';

/** How the rider rated this ride, and what others think of its driver. */
export function useRideRatings(api: ApiClient, job: Job) {
  const userId = api.session?.user.id;
  const asks = Boolean(job.driver_user_id) && userId === job.rider_user_id;
  const poll = usePolling(
    async () => (asks ? readJourneyRatings(api, job.id) : undefined),
    JSON.stringify([job.id, userId, job.driver_user_id, job.job_status]),
    30_000,
  );
  const fresh = usePollValue(poll, ({ error, updatedAt }, now) => !error && now - updatedAt <= 35_000);
  const ratings = ratingsForJourney(poll.data, job, userId);
  return {
    ratings,
    fresh: fresh && ratings !== null,
    driver: journeyDriverRating(ratings, job.driver_user_id),
    refresh: poll.refresh,
  };
}
