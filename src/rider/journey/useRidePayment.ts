import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/trip';
import { usePolling, usePollValue } from '../../core/usePolling';
import { type JourneyPaymentView, journeyFare, journeyPaymentView } from '../../trip/journey';
import { readJobPayment } from '../../trip/payment';
import { type PaystackTrip, paystackTripView, readPaystackTrip } from '../../trip/paystackTrip';
import { familyWalletJourneyView } from '../family/familyWalletViews';
import { type PaystackFinal, paystackFinalView, readPaystackFinal } from '../payments/paystackFinal';

type Props = { api: ApiClient; job: Job; riding: boolean; stale: boolean; parted: boolean };

/** What is known of the payment of a ride. The record of a Family wallet isn't read yet. */
export function useRidePayment({ api, job, riding, stale, parted }: Props) {
  const method = job.payment_method;
  const poll = usePolling(
    async () => {
      if (method === 'CARD') {
        const card = await readPaystackTrip(api, job.id);
        return { card, final: owesMore(job, card) ? await readPaystackFinal(api, job.id) : undefined };
      }
      if (riding || method === 'FAMILY_WALLET') return undefined;
      return { record: (await readJobPayment(api, job.id)).payment };
    },
    JSON.stringify([job.id, job.job_status, job.final_total_cents, job.ending_disposition]),
    15_000,
  );
  const fresh = usePollValue(
    poll,
    ({ error, updatedAt }, now) => !stale && !error && now - updatedAt <= 30_000,
  );
  return { poll, view: paymentView(job, poll.data, fresh, parted) };
}

/** The card is charged before the ride; what that costs in the end may be more. */
const owesMore = (job: Job, { operation }: PaystackTrip) =>
  Number(journeyFare(job)) > Number(operation?.amount_cents);

type Records = {
  card?: PaystackTrip;
  final?: PaystackFinal;
  record?: Parameters<typeof journeyPaymentView>[1];
};

export function paymentView(
  job: Job,
  records: Records | undefined,
  fresh: boolean,
  parted?: boolean,
): JourneyPaymentView {
  if (job.payment_method === 'FAMILY_WALLET') return familyWalletJourneyView();
  if (job.payment_method !== 'CARD') return journeyPaymentView(job, records?.record, fresh, parted);
  const { card, final } = records ?? {};
  const charge = paystackTripView(fresh ? card : null, job.job_status === 'CANCELLED');
  const rest = charge.confirmed && final ? paystackFinalView(final) : null;
  const { title, detail } = rest ?? charge;
  const paid = charge.confirmed && (rest?.settled ?? !(card && owesMore(job, card)));
  return { title, detail, paid, sandbox: card?.environment === 'test' };
}
