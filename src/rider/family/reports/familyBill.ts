import * as v from 'valibot';
import { beginActOf } from '../../../core/act';
import { cents, readAnswer, time } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { drivenStatuses, endedStatuses } from '../../../core/records/trip';
import { uuid } from '../familyBooking';
import { label } from '../familyOptions';

const breakdown = v.pipe(
  v.strictObject({
    transport_cents: cents,
    booking_fee_cents: cents,
    tolls_cents: cents,
    priority_cents: cents,
    // Both are part of the transport.
    waiting_included_cents: cents,
    stop_wait_included_cents: cents,
  }),
  v.check((it) => it.waiting_included_cents + it.stop_wait_included_cents <= it.transport_cents),
);
type Breakdown = v.InferOutput<typeof breakdown>;
const totalOf = (it: Breakdown) =>
  it.transport_cents + it.booking_fee_cents + it.tolls_cents + it.priority_cents;

const picked = { payment_method: v.picklist(['CASH', 'PAYSHAP_DIRECT']) };
const direct = {
  reason: v.literal('DIRECT_SETTLEMENT_RECORDED'),
  job_status: v.picklist(drivenStatuses),
  amount_cents: cents,
  posted_at: time,
  breakdown,
};
const free = {
  ...picked,
  status: v.literal('NO_CHARGE'),
  amount_cents: v.literal(0),
  posted_at: v.nullable(time),
  breakdown: v.null(),
};

/** What a bill can say, by its status. */
const bill = v.variant('status', [
  v.object({ ...direct, status: v.literal('CASH_DIRECT'), payment_method: v.literal('CASH') }),
  v.object({ ...direct, status: v.literal('PAYSHAP_DIRECT'), payment_method: v.literal('PAYSHAP_DIRECT') }),
  v.object({
    ...picked,
    status: v.literal('CANCELLATION_RECORDED'),
    reason: v.literal('WALLET_FEE_POSTED'),
    job_status: v.literal('CANCELLED'),
    amount_cents: v.pipe(cents, v.minValue(1)),
    posted_at: time,
    breakdown: v.null(),
  }),
  v.variant('reason', [
    v.object({ ...free, reason: v.literal('NO_DRIVER'), job_status: v.literal('NO_DRIVER_FOUND') }),
    v.object({ ...free, reason: v.literal('FARE_WAIVED'), job_status: v.literal('ENDED_EARLY') }),
    v.object({ ...free, reason: v.literal('FREE_CANCELLATION'), job_status: v.literal('CANCELLED') }),
  ]),
  v.object({
    status: v.literal('REVIEW_REQUIRED'),
    reason: v.picklist([
      'RECORDS_NOT_CONFIRMED',
      'UNSUPPORTED_PAYMENT',
      'FARE_REVIEW',
      'ADJUSTMENT_REVIEW',
      'CANCELLATION_RECORD_MISSING',
      'SETTLEMENT_RECORD_MISSING',
    ]),
    job_status: v.picklist(endedStatuses),
    amount_cents: v.null(),
    payment_method: v.null(),
    posted_at: v.null(),
    breakdown: v.null(),
  }),
]);

const envelope = v.object({
  ok: v.literal(true),
  contract: v.literal('VURO_FAMILY_BILLING_1'),
  user_id: v.string(),
  family_id: v.string(),
  job_id: v.string(),
  family_label: label,
  server_time: time,
  currency: v.literal('ZAR'),
  read_only: v.literal(true),
  payment_confirmed: v.literal(false),
  family_billing_integrated: v.literal(false),
  family_wallet_debited: v.literal(false),
  live_collection_integrated: v.literal(false),
  rider_wallet_charge_recorded: v.boolean(),
});

/** How a traveller's own ride was paid where the family's wallet had no part in it. */
export async function readFamilyBill(
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
  familyId: string,
  jobId: string,
) {
  const failure = () => new ApiError('FAMILY_BILLING_RESPONSE_INVALID');
  if (!v.is(uuid, familyId) || !v.is(uuid, jobId)) throw failure();
  const act = beginActOf(api, owner);
  const answer = await api.request(`/v1/me/family/${familyId}/trips/${jobId}/billing`);
  act.check();
  const about = readAnswer(envelope, answer, failure);
  const read = readAnswer(bill, answer, failure);
  const same = about.user_id === owner && about.family_id === familyId && about.job_id === jobId;
  const isCharge = read.status === 'CANCELLATION_RECORDED';
  const addsUp = !read.breakdown || totalOf(read.breakdown) === read.amount_cents;
  if (!same || !addsUp || about.rider_wallet_charge_recorded !== isCharge) throw failure();
  return { ...read, family_label: about.family_label, server_time: about.server_time };
}
export type FamilyBill = Awaited<ReturnType<typeof readFamilyBill>>;

const reviews: Partial<Record<FamilyBill['reason'], string>> = {
  FARE_REVIEW: 'Fare under review',
  ADJUSTMENT_REVIEW: 'Payment adjustment needs review',
};
const titles = {
  CASH_DIRECT: 'Cash fare recorded',
  PAYSHAP_DIRECT: 'Direct PayShap fare',
  CANCELLATION_RECORDED: 'Cancellation fee recorded',
  NO_CHARGE: 'No charge recorded',
  REVIEW_REQUIRED: 'Payment records need checking',
};
export const familyBillTitle = ({ status, reason }: Pick<FamilyBill, 'status' | 'reason'>) =>
  reviews[reason] ?? titles[status];

const explanations: Partial<Record<FamilyBill['status'] | FamilyBill['reason'], string>> = {
  CASH_DIRECT:
    'Payment is arranged directly with your driver in cash. The app does not confirm whether cash was received. Open Activity and support if you need help with a payment.',
  PAYSHAP_DIRECT:
    'Payment is arranged directly with your driver using PayShap. The app does not confirm whether your transfer was received. Open Activity and support if you need help with a payment.',
  CANCELLATION_RECORDED:
    'This cancellation fee was posted to your personal rider wallet. It is a recorded charge, not confirmation that the fee has been repaid. No Family wallet was charged.',
  NO_DRIVER: 'No driver was found. No fare or cancellation fee is recorded for this trip.',
  FARE_WAIVED: 'The early-ending fare was waived. No trip charge is recorded.',
  FREE_CANCELLATION: 'This cancellation was recorded without a cancellation fee.',
  FARE_REVIEW: 'The trip fare is still under review. No final amount is shown.',
  ADJUSTMENT_REVIEW:
    'A payment adjustment needs review. Open Activity for your receipt and support with any refund or remaining charge.',
  REVIEW_REQUIRED: 'This trip needs a payment review. Open Activity for your receipt and support.',
};
export const familyBillCopy = ({ status, reason }: Pick<FamilyBill, 'status' | 'reason'>) =>
  explanations[reason] ?? explanations[status] ?? '';
