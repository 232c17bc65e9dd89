import { courierStatusLabel, jobStatusLabel } from '../core/records/trip';
import { readBreakdown } from './breakdown';
import { type CashStatus, readCashStatus } from './cashStatus';
import { courierCanCloseUnpaidDelivery, courierPaymentLabel, courierReturnReceipt } from './courierStatus';
import { readCourierJobDetails } from './details';
import { brokenDown, cash, delivery, parcel } from './sampleDelivery';
import { sampleFare } from './sampleFare';

test.each([
  [{ delivered_unpaid: true, delivery_completed: true }, 'Delivered · payment outstanding'],
  [{ returned_unpaid: true, return_completed: true }, 'Returned · payment outstanding'],
  [{ return_completed: true, return_required: true }, 'Returned to sender'],
  [{ return_required: true }, 'Returning to sender'],
  [{ return_required: true, return_verified: true }, 'Return verified'],
  [{ delivery_completed: true }, 'Delivered'],
  [{ return_verified: true }, 'Delivery in progress'],
  [{ delivery_verified: true, remaining_cash_due_cents: 605 }, 'Delivered · cash due'],
  [{ delivery_verified: true, remaining_cash_due_cents: 0 }, 'Delivered'],
  [{ breakdown_reported: true }, 'Return to sender'],
  [{ breakdown_reported: true, return_verified: true }, 'Parcel returned · refund check'],
  [{ breakdown_reported: true, return_verified: true, refund_required: false }, 'Return verified'],
])('%j reads "%s", on the parcel’s own page and wherever only its job is known', (status, text) => {
  expect(courierStatusLabel({ job_status: 'IN_PROGRESS' }, status)).toBe(text);
  const job = { service_code: 'SEND', courier_status: status };
  expect(jobStatusLabel({ ...job, job_status: 'IN_PROGRESS' })).toBe(text);
  expect(jobStatusLabel({ ...job, job_status: 'CANCELLED' })).toBe('Courier cancelled');
});

const paid = { cash_receipt_confirmed: true };
test.each<[CashStatus, string]>([
  [{ delivered_unpaid: true, delivery_completed: true }, 'Parcel delivered. Payment is outstanding.'],
  [{ returned_unpaid: true, return_completed: true }, 'Parcel returned. Payment is outstanding.'],
  [{ return_completed: true, delivery_completed: true, ...paid }, 'Parcel returned and cash confirmed.'],
  [{ return_completed: true }, 'Parcel returned. Cash receipt is still pending.'],
  [{ delivery_completed: true, ...paid }, 'Delivery completed and cash confirmed.'],
  [{ delivery_completed: true }, 'Parcel delivered. Cash receipt is still pending.'],
  [
    { return_completed: true, support_settled_cents: 300, ...paid },
    'Parcel returned. Support has settled its payment.',
  ],
  [{ return_required: true, ...paid }, 'Cash confirmed by the assigned Driver.'],
  [{ return_required: true }, 'Return underway. The return fee becomes due after verification.'],
  [{ return_required: true, return_verified: true }, 'Cash receipt is still pending.'],
])('%j is paid so: "%s"', (cash, text) => expect(courierPaymentLabel(cash)).toBe(text));

const owing: CashStatus = {
  job_id: 'j1',
  cash_payer: 'RECIPIENT',
  amount_cents: 605,
  driver_earnings_cents: 94,
  cash_receipt_confirmed: false,
};

test.each<[string, CashStatus, boolean]>([
  ['with nothing paid', {}, true],
  ['with part of it paid', { cash_received_cents: 100 }, false],
  ['while it is unknown whether it was paid', { cash_receipt_confirmed: undefined }, false],
  ['for another amount than was agreed', { amount_cents: 600 }, false],
  ['that the sender paid for', { cash_payer: 'SENDER' }, false],
  ['that goes back', { return_required: true }, false],
  ['of another job', { job_id: 'j2' }, false],
])('a delivery %s can be closed unpaid: %s', (_, change, can) => {
  const job = { id: 'j1', job_status: 'IN_PROGRESS' as const, service_code: 'SEND' };
  const details = { job_id: 'j1', fare: sampleFare, delivery_pin_verified: true, details: {} };
  const cash = { ...owing, ...change };
  expect(courierCanCloseUnpaidDelivery(job, cash, details)).toBe(can);
  expect(courierCanCloseUnpaidDelivery(job, cash, { ...details, delivery_pin_verified: false })).toBe(false);
});

const unpaid = { unpaid_cents: 605, unpaid_driver_earnings_cents: 94, earnings_advanced: false };
const delivered = { ...unpaid, delivered_unpaid: true, delivery_completed: true };
const returned = { ...unpaid, unpaid_cents: 300, returned_unpaid: true, return_completed: true };
const settled = { ...paid, settlement_status: 'DIRECT_POSTED' };
test.each<[string, CashStatus, object | null]>([
  ['delivered, unpaid', delivered, { outcome: 'DELIVERED', cashConfirmed: false, unpaidCents: 605 }],
  ['delivered, partly unpaid', { ...delivered, unpaid_cents: 600 }, null],
  ['delivered, unpaid and settled at once', { ...delivered, ...settled }, null],
  ['returned, unpaid', returned, { outcome: 'RETURNED_TO_SENDER', cashConfirmed: false, unpaidCents: 300 }],
  ['delivered', { delivery_completed: true, ...settled }, { outcome: 'DELIVERED', cashConfirmed: true }],
  [
    'returned',
    { return_completed: true, delivery_completed: true, ...settled },
    { outcome: 'RETURNED_TO_SENDER', cashConfirmed: true },
  ],
  ['not yet settled', { delivery_completed: true, ...paid }, null],
  ['of another job', { delivery_completed: true, ...settled, job_id: 'j2' }, null],
])('the receipt of a parcel %s', (_, change, receipt) => {
  const cash = { ...owing, ...change };
  const made = courierReturnReceipt({ id: 'j1', job_status: 'COMPLETED' }, cash);
  if (receipt) expect(made).toMatchObject({ fare: 605, earnings: 94, jobId: 'j1', ...receipt });
  else expect(made).toBeNull();
  expect(courierReturnReceipt({ id: 'j1', job_status: 'IN_PROGRESS' }, cash)).toBeNull();
});

test.each<[(answer: unknown, jobId: string) => unknown, object]>([
  [readCashStatus, cash],
  [readCourierJobDetails, parcel],
  [readBreakdown, brokenDown],
])('what belongs to another delivery is not taken for this one’s', (read, answer) => {
  expect(read(answer, delivery.id)).toEqual(answer);
  expect(() => read(answer, 'another')).toThrow();
});
