import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/trip';
import { usePolling, usePollValue } from '../../core/usePolling';
import { readLiveMap } from '../../maps/tripTracking';
import { shownRide } from './liveRide';

type Ride = {
  api: ApiClient;
  job: Job;
  /** What the answer depends on; one that was asked for under another key is dropped. */
  binding: string;
  enabled: boolean;
  stale: boolean;
};

/** The driver on the road, as far as it may be relied on at this moment. */
export function useLiveRide({ api, job, binding, enabled, stale }: Ride) {
  // Null replaces the last answer, where nothing would keep it.
  const poll = usePolling(async () => (enabled ? readLiveMap(api, job.id) : null), binding);
  const shown = usePollValue(poll, ({ data, error, updatedAt }, now) => {
    const live = data?.job_id === job.id && data.job_status === job.job_status ? data : null;
    return shownRide(live, !stale && !error && now - updatedAt < 30_000, now);
  });
  return { ...shown, error: poll.error };
}
