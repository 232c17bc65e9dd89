import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/trip';
import { useClockValue } from '../../core/useClock';
import { usePolling, usePollValue } from '../../core/usePolling';
import { readLiveMap } from '../../maps/tripTracking';
import { callable } from '../../platform/links';
import { remainingEstimate } from '../../trip/timing';
import { liveLine, livePosition } from './liveRide';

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
  const { data, error } = poll;
  const live = data?.job_id === job.id && data.job_status === job.job_status ? data : null;

  const fresh = usePollValue(
    poll,
    ({ error, updatedAt }, now) => !stale && !error && now - updatedAt < 30_000,
  );
  const located = useClockValue((now) => fresh && livePosition(live, now) !== null);
  const routed = useClockValue((now) => located && liveLine(live, now) !== null);
  const phone = live?.contact?.phone_e164 ?? '';
  return {
    driver: live?.driver ?? null,
    position: located ? (live?.driver?.location ?? null) : null,
    line: routed ? (live?.route?.geometry ?? null) : null,
    secondsLeft: (now: number) => (located ? remainingEstimate(live?.route, now) : undefined),
    phone: fresh && callable(phone) ? phone : '',
    error,
  };
}
export type LiveRide = ReturnType<typeof useLiveRide>;
