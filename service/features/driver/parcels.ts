/*
 * Turns what a driver does with a parcel into routes, built from two tables: handovers proved by a
 * PIN, and confirmations about cash, failures and breakdowns. Each request finds the driver's own
 * ride, runs its step, and answers with the job and its money as they stand afterwards. A new step
 * needs only an entry in the right table.
 */
import {
  type InferOutput,
  literal,
  number,
  type ObjectEntries,
  type ObjectSchema,
  object,
  picklist,
} from 'valibot';
import { read } from '../../core/read.ts';
import { once } from '../../core/repeats.ts';
import { breakdownOf, closeBreakdown, declareRefund, reportBreakdown } from '../../courier/breakdown.ts';
import { cashStatus, receiveCash, receiveReturnCash } from '../../courier/cash.ts';
import { closeUnpaid, receiveLateCash } from '../../courier/closing.ts';
import { offerDetails } from '../../courier/details.ts';
import { failDelivery, failures, type Handover, handOver } from '../../courier/handover.ts';
import { forDrivers } from '../../sessions.ts';
import { offerOf } from '../../trip/dispatch.ts';
import { ownRide, shownTo } from '../../trip/rides.ts';
import { type Job, jobs, type User } from '../../world.ts';

type Confirm = (driver: User, job: Job, json: Record<string, unknown>) => void;
/**
 * These two must stand above the table, whose vouch calls use them while the module loads.
 */
const yes = literal(true);
const cents = number();

/** What a driver confirms about a parcel, each once, however often its answer gets lost. */
const confirmations: Record<string, Confirm> = {
  'confirm-cash': vouch(
    'CASH_RECEIPT',
    { expected_amount_cents: cents, cash_received: yes },
    (_, job, sent) => receiveCash(job, sent.expected_amount_cents),
  ),
  'confirm-return-cash': vouch(
    'RETURN_CASH',
    { expected_total_cents: cents, cash_received_cents: cents, cash_received: yes },
    (_, job, sent) => receiveReturnCash(job, sent.expected_total_cents, sent.cash_received_cents),
  ),
  'failed-delivery': (driver, job, json) =>
    failDelivery(driver, job, read(object({ reason: picklist(failures) }), json).reason),
  'close-delivery-unpaid': vouch(
    'UNPAID_DELIVERY',
    { expected_unpaid_cents: cents, no_cash_received: yes },
    (driver, job, sent) => closeUnpaid(driver, job, 'delivery', sent.expected_unpaid_cents),
  ),
  'close-return-unpaid': vouch(
    'UNPAID_RETURN',
    { expected_unpaid_cents: cents, no_additional_cash_received: yes },
    (driver, job, sent) => closeUnpaid(driver, job, 'return', sent.expected_unpaid_cents),
  ),
  'collect-delivery-debt': vouch(
    'LATE_DELIVERY_CASH',
    { expected_unpaid_cents: cents, cash_received: yes },
    (driver, job, sent) => receiveLateCash(driver, job, 'delivery', sent.expected_unpaid_cents),
  ),
  'collect-return-debt': vouch(
    'LATE_CASH',
    { expected_unpaid_cents: cents, cash_received: yes },
    (driver, job, sent) => receiveLateCash(driver, job, 'return', sent.expected_unpaid_cents),
  ),
  'report-breakdown': vouch('BREAKDOWN', { breakdown_reported: yes }, (_, job) => reportBreakdown(job)),
  'declare-breakdown-refund': vouch(
    'BREAKDOWN_REFUND',
    { expected_amount_cents: cents, cash_refunded: yes },
    (_, job, sent) => declareRefund(job, sent.expected_amount_cents),
  ),
  'close-breakdown': closeBreakdown,
};

/** The driver's phone names the version of the words that the driver has agreed to. */
function vouch<const Entries extends ObjectEntries>(
  kind: string,
  entries: Entries,
  act: (driver: User, job: Job, sent: InferOutput<ObjectSchema<Entries, undefined>>) => void,
): Confirm {
  // The kind becomes part of the exact text expected: CASH_RECEIPT asks for
  // VURO_COURIER_CASH_RECEIPT_V1. The table above can call this function before its place in the
  // file because declarations are hoisted; a const arrow function would fail there.
  const version = object({ confirmation_version: literal(`VURO_COURIER_${kind}_V1`) });
  return (driver, job, json) => {
    // The same body is read twice, which works because object ignores keys it doesn't know. Either
    // read throws before act runs, so a wrong version or a missing field changes nothing.
    read(version, json);
    act(driver, job, read(object(entries), json));
  };
}

/**
 * The last part of the path decides which handover the PIN is checked for.
 */
const handovers: Record<string, Handover> = {
  'verify-delivery-pin': 'delivery',
  'verify-return-pin': 'return',
  'verify-breakdown-return': 'breakdown',
};

export const routes = [
  forDrivers('GET', '/v1/courier/driver/offers/:id/details', ({ user, params }) => {
    // Goes through the driver's own offers first; the job is then looked up by the id in the
    // offer.
    const offer = offerOf(user, params.id);
    return offerDetails(offer.id, jobs.get(offer.job) as Job);
  }),
  ...Object.entries(handovers).map(([path, handover]) =>
    forDrivers('POST', `/v1/courier/driver/jobs/:id/${path}`, (call) => {
      const job = ownRide(call);
      handOver(job, handover, call.json.pin);
      return stateOf(call.user, job);
    }),
  ),
  ...Object.entries(confirmations).map(([path, confirm]) =>
    forDrivers('POST', `/v1/courier/driver/jobs/:id/${path}`, (call) => {
      const job = ownRide(call);
      // The key joins job and step, so the same body sent for another job or another step is not
      // taken for a repeat.
      once(call.user, `${job.id} ${path}`, call.json, () => confirm(call.user, job, call.json));
      // Worked out outside once, so a repeated request also gets the current state.
      return stateOf(call.user, job);
    }),
  ),
];

/**
 * After a reported breakdown its figures take the place of the cash status rather than joining it.
 */
function stateOf(driver: User, job: Job) {
  const cash = cashStatus(job);
  return { job: shownTo(driver, job), ...(cash.breakdown_reported ? breakdownOf(job) : cash) };
}
