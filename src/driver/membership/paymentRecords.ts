import * as v from 'valibot';
import { readAnswer, text } from '../../core/answers';
import type { Answer, ApiClient } from '../../core/apiClient';

const any = v.optional(v.unknown());

const billing = v.looseObject({
  /** Codes of plans, read by `activePlan`. */
  active_plan: any,
  selected_plan: any,
  subscription_status: any,
  commission_rate: any,
  payment_status: text,
  membership_start_date: text,
  current_period_start: text,
  current_period_end: text,
  next_payment_date: text,
  last_payment_date: text,
  automatic_debits_enabled: any,
  billing_method: text,
});
/** How a driver pays for using the service now. */
export type DriverBilling = v.InferOutput<typeof billing>;

const choice = v.looseObject({ start_date: text, automatic_billing: any });
/** The membership that a driver would like, and hasn't paid for. */
export type DriverPaymentChoice = v.InferOutput<typeof choice>;

const membership = v.looseObject({
  ok: v.literal(true),
  membership_status: any,
  paid_period_start: text,
  paid_period_end: text,
  selected_start_date: text,
  next_billing_date: text,
  /** The last day of a membership that was cancelled. */
  cancellation_effective_at: text,
  automatic_billing: any,
  payment_card_brand: any,
  payment_card_last4: any,
  provider_entitlement_reconciliation_needed: any,
  capabilities: v.fallback(
    v.looseObject({ update_auto_billing: any, cancel_paid: any, reactivate: any }),
    {},
  ),
});
export type PaidMembership = v.InferOutput<typeof membership>;

export const billingPath = '/v1/driver/billing';
export const choicePath = '/v1/driver/portal/payment-choice';
export const membershipPath = '/v1/driver/portal/membership-management';

export const readBilling = async (api: ApiClient): Promise<DriverBilling> =>
  readAnswer(billing, await api.request(billingPath));

/** Null when none is saved. */
export async function readChoice(api: ApiClient): Promise<DriverPaymentChoice | null> {
  const { choice: saved } = await api.request(choicePath);
  return saved ? readAnswer(choice, saved) : null;
}

/** Null when the answer says nothing for certain. */
export async function readMembership(api: ApiClient): Promise<PaidMembership | null> {
  const read = v.safeParse(membership, await api.request(membershipPath));
  return read.success ? read.output : null;
}

export const isConfirmed = ({ confirmed }: Answer) => confirmed === true;
