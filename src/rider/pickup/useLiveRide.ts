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
  /** Names what the answer is for, such as this driver on this route; one for anything else is dropped. */
  binding: string;
  enabled: boolean;
  stale: boolean;
};

/** Where the driver is, how long they still need, and how to reach them. */
export function useLiveRide({ api, job, binding, enabled, stale }: Ride) {
  const poll = usePolling(async () => {
    // Null clears the last position; undefined would keep it.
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
  // Where there is no data, a phone call often still goes through.
  return { ...shown, driver, phone: callable(phone) ? phone : '', error: poll.error };
}

/** Reads where the ride is, and remembers who drives it. */
export async function meetLiveDriver(api: ApiClient, job: Job) {
  const live = await readLiveMap(api, job.id);
  const current = live.job_id === job.id && live.job_status === job.job_status;
  if (current && job.driver_user_id) meetDriver(job, live.driver, live.contact?.phone_e164);
  return live;
}
