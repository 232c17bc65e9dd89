import type { Job } from '../core/records/trip';
import { ride } from '../trip/sampleRide';
import type { CourierBreakdown } from './breakdown';
import type { CashStatus } from './cashStatus';
import type { CourierJobDetails } from './details';
import { sampleFare } from './sampleFare';

// A delivery for the pictures and tests of its views; the recipient pays.

export const delivery: Job = {
  ...ride,
  service_code: 'SEND',
  vehicle_tier_code: 'SCOOTER_COURIER',
  job_status: 'DRIVER_ARRIVED',
};

export const parcel: CourierJobDetails = {
  job_id: delivery.id,
  fare: sampleFare,
  delivery_pin_verified: false,
  accompanying_passengers: 0,
  details: {
    parcel_description: 'A sealed envelope with two keys',
    parcel_count: 1,
    total_weight_grams: 250,
    sender_name: 'Lerato Dlamini',
    sender_phone: '+27821234567',
    recipient_name: 'Pieter van Wyk',
    recipient_phone: '+27837654321',
  },
};

export const cash: CashStatus = {
  job_id: delivery.id,
  payment_method: 'CASH',
  cash_payer: 'RECIPIENT',
  amount_cents: 605,
  driver_earnings_cents: 94,
  cash_receipt_confirmed: false,
  cash_received_cents: 0,
  earnings_advanced: false,
  settlement_status: null,
  delivery_completed: false,
  return_required: false,
  return_verified: false,
  return_completed: false,
  return_fee_cents: 300,
  return_fee_due_cents: 0,
  remaining_cash_due_cents: 605,
  delivered_unpaid: false,
  returned_unpaid: false,
  unpaid_cents: 0,
  unpaid_driver_earnings_cents: 0,
  breakdown_reported: false,
};

const nothing = () => undefined;
/** The sender's page of it, while nothing runs or fails there. */
export const senderPage = {
  ...{ parcel, driver: false, busy: false, failure: '', error: '', enabled: true },
  ...{ onCall: nothing, onRefresh: nothing, onHelp: nothing, onSafety: nothing },
};

/** The vehicle broke down after the sender had paid. */
export const brokenDown: CourierBreakdown = {
  job_id: delivery.id,
  breakdown_reported: true,
  return_verified: false,
  return_completed: false,
  refund_required: true,
  refund_declared: false,
  refund_confirmed: false,
  original_delivery_amount_cents: 605,
  cash_refund_due_cents: 605,
  cash_refunded_cents: 0,
  net_cash_collected_cents: 605,
  net_charge_cents: 0,
  vehicle_review_required: false,
};
