import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { usePolling, usePollValue } from '../../core/usePolling';
import { readLiveMap } from '../../maps/tripTracking';
import { Txt } from '../../ui/base/Txt';
import { wholePlate } from '../../ui/formats/plate';

/** The driver and the car of a trip that is under way, shown only while the answer is up to date. */
export function Assignment({ api, job }: { api: ApiClient; job: Job }) {
  const { id, driver_user_id, job_status } = job;
  const poll = usePolling(() => readLiveMap(api, id), [id, driver_user_id, job_status].join(' '), 30_000);
  const driver = usePollValue(poll, ({ data, error, updatedAt }, now) =>
    !error && now - updatedAt < 35_000 && data?.job_id === id && data.job_status === job_status
      ? data.driver
      : null,
  );
  const { model, registration_number } = driver?.vehicle ?? {};
  return (
    <Txt as="small" live>
      {driver?.name
        ? [driver.name, model, wholePlate(registration_number)].filter(Boolean).join('\u00A0· ')
        : 'Driver assigned · open details for current information'}
    </Txt>
  );
}
