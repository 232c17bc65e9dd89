import * as v from 'valibot';
import { beginActOf } from '../../../core/act';
import { cents, readAnswer, time } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import {
  activeStatuses,
  completedStatuses,
  drivenStatuses,
  endedStatuses,
  type JobStatus,
  jobStatuses,
} from '../../../core/records/trip';
import { lowerUuid } from '../familyBooking';
import { label } from '../familyOptions';

type Rule = {
  /** How the ride stands then. */
  jobs: readonly JobStatus[];
  /** What the ride can cost then, null while nobody knows. */
  final: (cents: number | null, reserved: number) => boolean;
  /** The reserved money has gone where it belongs: as a payment, or all of it back. */
  settled?: 'paid' | 'returned';
};
const none = (final: number | null) => final === null;
const zero = (final: number | null) => final === 0;
const some = (final: number | null) => final !== null && final > 0;
const known = (final: number | null) => final !== null;

/** What each status of the record can say. Whatever says more, or something else, isn't shown. */
const rules = {
  RESERVED: { jobs: activeStatuses, final: none },
  ABOVE_LIMIT: {
    jobs: [...drivenStatuses, 'CANCELLED'],
    final: (final, reserved) => final !== null && final > reserved,
  },
  CANCELLATION_REVIEW: { jobs: ['CANCELLED'], final: known },
  EARLY_REVIEW: { jobs: ['ENDED_EARLY'], final: () => true },
  REVIEW_REQUIRED: { jobs: jobStatuses, final: () => true },
  SETTLED: { jobs: completedStatuses, final: known, settled: 'paid' },
  CANCELLATION_SETTLED: { jobs: ['CANCELLED'], final: some, settled: 'paid' },
  EARLY_SETTLED: { jobs: ['ENDED_EARLY'], final: some, settled: 'paid' },
  RELEASED: { jobs: ['CANCELLED'], final: zero, settled: 'returned' },
  EARLY_WAIVED: { jobs: ['ENDED_EARLY'], final: zero, settled: 'returned' },
  SEARCH_RETRY: { jobs: ['NO_DRIVER_FOUND'], final: none },
  NO_DRIVER_RETURN_PENDING: { jobs: ['NO_DRIVER_FOUND'], final: zero },
  NO_DRIVER_REVIEW: { jobs: ['NO_DRIVER_FOUND'], final: zero },
  NO_DRIVER_RETURNED: { jobs: ['NO_DRIVER_FOUND'], final: zero, settled: 'returned' },
} satisfies Record<string, Rule>;
export type WalletStatus = keyof typeof rules;
const ruleOf = (status: WalletStatus): Rule => rules[status];

/** Whether the reserved money was paid, or came back; undefined while it is still held. */
export const outcomeOf = (status: WalletStatus) => ruleOf(status).settled;

const amount = v.nullable(cents);
const payment = v.object({
  role: v.picklist(['TRAVELLER', 'PAYER', 'DRIVER']),
  family_id: v.nullable(lowerUuid),
  family_label: label,
  job_status: v.picklist(jobStatuses),
  currency: v.literal('ZAR'),
  status: v.picklist(Object.keys(rules) as WalletStatus[]),
  reserved_cents: v.nullable(v.pipe(cents, v.minValue(1))),
  final_cents: amount,
  charged_cents: amount,
  returned_cents: amount,
  driver_credit_cents: amount,
  platform_cents: amount,
  confirmed_at: v.nullable(time),
  payment_confirmed: v.boolean(),
  wallet_settled: v.boolean(),
  bank_payout_confirmed: v.literal(false),
  read_only: v.literal(true),
  creation_enabled: v.literal(false),
  live_collection_integrated: v.literal(false),
  server_time: time,
  no_driver_final: v.optional(v.unknown()),
  /** Only where the search for a driver goes on. */
  retry_until: v.fallback(v.nullish(time), undefined),
});
export type WalletPayment = v.InferOutput<typeof payment>;

function addsUp(it: WalletPayment): boolean {
  const { status, reserved_cents: reserved, final_cents: final, charged_cents: charged } = it;
  const { jobs, final: mayCost, settled }: Rule = rules[status];
  const isOver = endedStatuses.some((each) => each === it.job_status);
  const fits =
    jobs.includes(it.job_status) &&
    (isOver || final === null) &&
    (status === 'REVIEW_REQUIRED' || (reserved !== null && it.family_id !== null)) &&
    mayCost(final, reserved ?? 0) &&
    it.wallet_settled === (settled !== undefined) &&
    it.payment_confirmed === (settled === 'paid') &&
    (it.confirmed_at !== null) === (settled !== undefined);
  const parts = [charged, it.returned_cents, it.driver_credit_cents, it.platform_cents];
  if (!settled) return fits && parts.every((part) => part === null);
  const [, returned, driver, platform] = parts.map(Number);
  return (
    fits &&
    parts.every((part) => part !== null) &&
    charged === final &&
    Number(charged) + Number(returned) === reserved &&
    Number(driver) + Number(platform) === charged
  );
}

/** For whom no driver was found: either the search goes on later, or it is over for good. */
function isOfNoDriver(it: WalletPayment): boolean {
  if (it.status === 'REVIEW_REQUIRED' || !ruleOf(it.status).jobs.includes('NO_DRIVER_FOUND')) return true;
  const goesOn = it.status === 'SEARCH_RETRY';
  const ends = goesOn
    ? Date.parse(it.retry_until ?? '') > Date.parse(it.server_time)
    : it.retry_until === null;
  return it.role !== 'DRIVER' && ends && it.no_driver_final === !goesOn;
}

const record = v.looseObject({
  ok: v.literal(true),
  contract: v.literal('VURO_FAMILY_WALLET_SETTLEMENT_1'),
  user_id: v.string(),
  job_id: v.string(),
  applies: v.boolean(),
});

/** What became of the money that a family reserved for a ride; without a payment, the ride is paid in another way. */
export type WalletRecord = { owner: string; jobId: string; payment: WalletPayment | null };

export async function readFamilyWalletPayment(
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
  jobId: string,
  familyId?: string,
): Promise<WalletRecord> {
  const failure = () => new ApiError('FAMILY_PAYMENT_RESPONSE_INVALID');
  if (![owner, jobId, familyId ?? owner].every((id) => v.is(lowerUuid, id))) throw failure();
  const act = beginActOf(api, owner);
  const answer = await api.request(`/v1/jobs/${jobId}/family-wallet-payment`);
  act.check();
  const { user_id, job_id, applies } = readAnswer(record, answer, failure);
  if (user_id !== owner || job_id !== jobId) throw failure();
  if (!applies) return { owner, jobId, payment: null };
  const read = readAnswer(payment, answer, failure);
  const isMeant = familyId === undefined || read.family_id === familyId;
  const isNamed = read.role !== 'DRIVER' || read.family_label === 'Family wallet';
  if (!isMeant || !isNamed || !addsUp(read) || !isOfNoDriver(read)) throw failure();
  return { owner, jobId, payment: read };
}
