import { phoneDay } from '../../ui/formats/days';
import type { DriverBilling, DriverPaymentChoice, PaidMembership } from './paymentRecords';
import { cardBrand, isLast4, membershipLabel, paidPeriod, planName, shortDate } from './paymentWords';

/** Where a paid membership stands, from all that is known of it. What nobody has confirmed isn't claimed. */
export function membershipState(
  record: PaidMembership | null | undefined,
  billing: DriverBilling | undefined,
  choice: DriverPaymentChoice | null,
) {
  const end = record?.paid_period_end || billing?.current_period_end;
  const start = record?.paid_period_start || billing?.current_period_start;
  const plan = planName(billing?.active_plan);
  const active =
    plan === 'Vuro Monthly Membership' &&
    shortDate(end) !== 'Not available' &&
    (end ?? '').slice(0, 10) >= phoneDay();
  const own = membershipLabel(record?.membership_status);
  const scheduled = own === 'Scheduled' && Boolean(record?.paid_period_start);
  const ends = record?.cancellation_effective_at || null;
  const { payment_card_brand: brand, payment_card_last4: last4, automatic_billing } = record ?? {};
  const may = record?.capabilities;
  return {
    active,
    /** The day with which a cancelled membership ends. */
    ends,
    end,
    paid: active || scheduled,
    plan: active || scheduled ? 'Vuro Monthly Membership' : plan,
    label: ends
      ? 'Cancellation Scheduled'
      : active
        ? 'Membership Active'
        : scheduled
          ? 'Scheduled'
          : membershipLabel(record?.membership_status || billing?.subscription_status),
    period: paidPeriod(start, end, 'Not confirmed'),
    begins: shortDate(record?.selected_start_date || billing?.membership_start_date || choice?.start_date),
    nextPayment: shortDate(record?.next_billing_date || billing?.next_payment_date),
    card: last4
      ? `${cardBrand(brand)} ${isLast4(last4) ? `•••• ${last4}` : 'Card details unavailable'}`
      : 'No verified card details available',
    /** Null while it is unknown. */
    automatic: typeof automatic_billing === 'boolean' ? automatic_billing : null,
    unsettled: record?.provider_entitlement_reconciliation_needed === true,
    maySwitch: may?.update_auto_billing === true,
    mayCancel: active && !ends && may?.cancel_paid === true,
    mayReactivate: may?.reactivate === true,
  };
}
export type MembershipState = ReturnType<typeof membershipState>;
