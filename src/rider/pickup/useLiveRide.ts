import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { usePolling, usePollValue } from '../../core/usePolling';
import { readLiveMap } from '../../maps/tripTracking';
import { callable } from '../../platform/links';
import { shownRide } from './liveRide';
import { meetDriver, useMetDriver } from './metDriver';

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
  const poll = usePolling(async () => {
    // Null replaces the last answer, where nothing would keep it.
    if (!enabled) return null;
    return meetLiveDriver(api, job);
  }, binding);
  const shown = usePollValue(poll, ({ data, error, updatedAt }, now) => {
    const live = data?.job_id === job.id && data.job_status === job.job_status ? data : null;
    return shownRide(live, !stale && !error && now - updatedAt < 30_000, now);
  });
  // Positions hold for a moment; name, car, plate and number for as long as the driver is the same.
  const driver = useMetDriver(job);
  const phone = driver?.phone ?? '';
  // A line that carries no data often still carries a call.
  return { ...shown, driver, phone: callable(phone) ? phone : '', error: poll.error };
}

/** Reads where the ride is, and remembers who drives it. */
export async function meetLiveDriver(api: ApiClient, job: Job) {
  const live = await readLiveMap(api, job.id);
  if (live.job_id === job.id && live.job_status === job.job_status) meetDriver(job, live);
  return live;
}
