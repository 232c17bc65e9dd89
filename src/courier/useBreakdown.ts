import { useEffect, useEffectEvent, useRef } from 'react';
import { usePolling } from '../core/usePolling';
import { receiptRoute, type TripReceipt } from '../trip/tripRecords';
import { useStaleTrip } from '../trip/useStaleTrip';
import { breakdownReceipt, readBreakdown } from './breakdown';
import type { CourierTrip } from './useCourierTrip';
import { useEntries } from './useEntries';

/** The record of a breakdown return, and what both sides' steps in it share. */
export function useBreakdown(
  courier: CourierTrip,
  active: boolean,
  onCompleted?: (receipt: TripReceipt) => void,
) {
  const { api, job, trip, action, access } = courier;
  const poll = usePolling(async () => {
    const path = `/v1/courier/jobs/${encodeURIComponent(job.id)}/breakdown`;
    return readBreakdown(await api.request(path), job.id);
  }, job.id);
  const { data: record } = poll;

  const staleJob = useStaleTrip(trip, active);
  const staleRecord = useStaleTrip(poll, active);
  const current =
    !staleJob &&
    !staleRecord &&
    access.fresh &&
    access.data?.ok === true &&
    access.data.breakdown_actions_enabled === true;

  const entries = useEntries(
    JSON.stringify([
      record?.return_verified,
      record?.refund_declared,
      record?.refund_confirmed,
      record?.return_completed,
      record?.cash_refund_due_cents,
    ]),
  );

  const closing = useRef(false);
  const complete = useEffectEvent(() => {
    const receipt = closing.current && breakdownReceipt(job, record);
    if (!receipt) return;
    closing.current = false;
    onCompleted?.({ ...receipt, ...receiptRoute(job) });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the receipt is due once both records tell how it ended.
  useEffect(() => complete(), [job, record]);

  const refresh = () => Promise.all([poll.refresh(), courier.refresh()]);
  return {
    record,
    error: poll.error,
    entries,
    ready: current && !action.busy,
    refresh,
    /** Takes a step, and reads everything anew however it ends. */
    act: (step: () => Promise<unknown>) =>
      void action.run(async () => {
        if (!current) throw new Error('Refresh this breakdown return before confirming.');
        try {
          await step();
        } finally {
          await refresh();
        }
      }),
    /** The driver is closing the return on this phone: once it is closed, its receipt shows. */
    expectCompletion: () => {
      closing.current = true;
    },
  };
}
export type Breakdown = ReturnType<typeof useBreakdown>;
