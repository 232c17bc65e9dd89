import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { usePolling, usePollValue } from '../../core/usePolling';
import { type JourneyPaymentView, journeyFare, journeyPaymentView } from '../../trip/journey';
import { readJobPayment } from '../../trip/payment';
import { type PaystackTrip, paystackTripView } from '../../trip/paystackTrip';
import { useFamilyWalletPayment, useFreshPayment } from '../family/reports/useWalletPayment';
import type { WalletPayment } from '../family/reports/walletRecord';
import { familyWalletJourneyView } from '../family/reports/walletTexts';
import { type PaystackFinal, paystackFinalView } from '../payments/paystackFinal';
import { type PaystackRefund, paystackRefundView } from '../payments/paystackRefund';
import type { CardRide } from '../payments/useCardRide';

type Props = {
  api: ApiClient;
  job: Job;
  card: CardRide;
  riding: boolean;
  stale: boolean;
  parted: boolean;
};

/** What is known of the payment of a ride. */
export function useRidePayment({ api, job, card, riding, stale, parted }: Props) {
  const method = job.payment_method;
  const poll = usePolling(
    async () => {
      if (riding || method === 'CARD' || method === 'FAMILY_WALLET') return undefined;
      return (await readJobPayment(api, job.id)).payment;
    },
    JSON.stringify([job.id, job.job_status, job.final_total_cents, job.ending_disposition]),
    15_000,
  );
  const fresh = usePollValue<unknown, boolean>(
    method === 'CARD' ? card.card : poll,
    ({ error, updatedAt }, now) => !stale && !error && now - updatedAt <= 30_000,
  );
  const wallet = useFamilyWalletPayment(api, job.id, {
    enabled: method === 'FAMILY_WALLET',
    of: JSON.stringify([job.job_status, job.final_total_cents, job.updated_at]),
    expected: true,
  });
  const reserved = useFreshPayment(wallet);
  const records = {
    wallet: stale ? null : reserved,
    card: card.card.data,
    final: card.final.data,
    refund: card.refund.data,
    record: poll.data,
  };
  return { poll, wallet, view: paymentView(job, records, { fresh, parted }) };
}

/** Whether the charge made before the ride covers the final fare, which may be higher or not known yet. */
function covers(card: PaystackTrip | undefined, job: Job): boolean {
  const fare = journeyFare(job);
  return fare !== null && fare <= Number(card?.operation?.amount_cents);
}

type Records = {
  wallet?: WalletPayment | null;
  card?: PaystackTrip;
  final?: PaystackFinal;
  refund?: PaystackRefund;
  record?: Parameters<typeof journeyPaymentView>[1];
};

export function paymentView(
  job: Job,
  records?: Records,
  { fresh = false, parted }: { fresh?: boolean; parted?: boolean } = {},
): JourneyPaymentView {
  if (job.payment_method === 'FAMILY_WALLET')
    return familyWalletJourneyView(job.job_status, journeyFare(job) ?? null, records?.wallet ?? null);
  if (job.payment_method !== 'CARD') return journeyPaymentView(job, records?.record, { fresh, parted });
  const { card, final, refund } = records ?? {};
  // What was paid once is paid, whatever can't be read now.
  const known = fresh || card?.payment_confirmed === true;
  const charge = paystackTripView(
    known ? card : null,
    job.job_status === 'CANCELLED',
    job.cancellation_fee_cents,
  );
  const rest = charge.confirmed && final ? paystackFinalView(final) : null;
  const back = charge.confirmed && refund ? paystackRefundView(refund) : null;
  const { title, detail } = back ?? rest ?? charge;
  const paid = charge.confirmed && (rest?.settled ?? covers(card, job));
  return { title, detail, paid, sandbox: card?.environment === 'test' };
}
