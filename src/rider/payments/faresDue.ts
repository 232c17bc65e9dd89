import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { dueAdjustment, type PaystackFinal, paystackFinalView, readPaystackFinal } from './paystackFinal';

export type FareDue = { job: Job; cents: number };

/** On a bad line, more at once would hold up what the rider is waiting for. */
const atOnce = 5;

/**
 * The rides that cost more than their card paid, and by how much. `records` keeps what was read: a settled ride is
 * asked about only once, and one that can't be read now stands as it was.
 */
export async function readFaresDue(
  api: ApiClient,
  rides: readonly Job[],
  records: Map<string, PaystackFinal>,
): Promise<FareDue[]> {
  const open = rides.filter(({ id }) => !paystackFinalView(records.get(id)).settled);
  for (let at = 0; at < open.length; at += atOnce)
    await Promise.all(
      open.slice(at, at + atOnce).map(async ({ id }) => {
        const record = await readPaystackFinal(api, id).catch(() => undefined);
        if (record) records.set(id, record);
      }),
    );
  return open.flatMap((job) => {
    const record = records.get(job.id);
    const cents = record?.settlement?.adjustment_due_cents;
    return cents && dueAdjustment(api, job.id, record) ? [{ job, cents }] : [];
  });
}
