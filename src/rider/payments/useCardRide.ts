import { useEffect, useEffectEvent, useRef } from 'react';
import type { ApiClient } from '../../core/apiClient';
import { type Job, wasCalledOff, wasDriven } from '../../core/records/trip';
import { usePolling } from '../../core/usePolling';
import { readPaystackTrip } from '../../trip/paystackTrip';
import { dueAdjustment, readPaystackFinal } from './paystackFinal';
import { readPaystackRefund } from './paystackRefund';
import { dueRetry } from './paystackRetry';
import { useCardCharge } from './useCardCharge';

type Props = {
  api: ApiClient;
  job: Job;
  /** The ride is on show. */
  active: boolean;
  /** Reads the ride anew. */
  refreshRide: () => Promise<unknown>;
};

const every = 15_000;

/**
 * How a card pays for a ride. All pages of the ride share this, so none contradicts another, and a payment goes on when
 * the rider leaves its page.
 */
export function useCardRide({ api, job, active, refreshRide }: Props) {
  const byCard = active && job.payment_method === 'CARD';
  const card = usePolling(async () => (byCard ? readPaystackTrip(api, job.id) : undefined), job.id, every);
  const final = usePolling(
    async () => (byCard && wasDriven(job) ? readPaystackFinal(api, job.id) : undefined),
    job.id,
    every,
  );
  const isOver = wasCalledOff(job);
  const comesBack = isOver && (job.job_status === 'CANCELLED' || card.data?.payment_confirmed === true);
  const refund = usePolling(
    async () => (byCard && comesBack ? readPaystackRefund(api, job.id) : undefined),
    job.id,
    every,
  );

  const records = [card, final, refund];
  // When the ride moves on, its payment is read at once. Until that answer comes, what was known before stays.
  const stage = JSON.stringify([
    ...[byCard, comesBack, job.job_status, job.driver_user_id],
    ...[job.final_total_cents, job.ending_disposition],
  ]);
  const seen = useRef(stage);
  const readAll = useEffectEvent(() => records.forEach(({ refresh }) => void refresh()));
  useEffect(() => {
    if (seen.current !== stage) readAll();
    seen.current = stage;
  }, [stage]);

  /** Says whether the records could be read. */
  const refresh = async () => {
    const read = await Promise.all([card.refresh(), wasDriven(job) && final.refresh()]);
    await refreshRide();
    return !read.includes(undefined);
  };
  const charge = useCardCharge({
    api,
    jobId: job.id,
    charge: (isOver ? null : dueRetry(api, job.id, card.data)) ?? dueAdjustment(api, job.id, final.data),
    refresh,
  });
  return {
    card,
    final,
    refund,
    /** The ride was cancelled, or no driver was found. */
    isOver,
    /** Something may go back to the card. */
    comesBack,
    /** The final fare is known, or being looked into. */
    ended: wasDriven(job),
    charge,
    refresh,
  };
}
export type CardRide = ReturnType<typeof useCardRide>;
