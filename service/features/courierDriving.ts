import { once } from '../core/repeats.ts';
import { breakdownOf, closeBreakdown, declareRefund, reportBreakdown } from '../courier/breakdown.ts';
import { cashStatus, receiveCash, receiveReturnCash } from '../courier/cash.ts';
import { closeUnpaidDelivery, closeUnpaidReturn, receiveLateCash } from '../courier/closing.ts';
import { offerDetails } from '../courier/details.ts';
import { failDelivery, type Handover, handOver } from '../courier/handover.ts';
import { forDrivers } from '../sessions.ts';
import { offerOf } from '../trip/dispatch.ts';
import { ownRide } from '../trip/rides.ts';
import { type Job, jobs, type User } from '../world.ts';

type Confirm = (driver: User, job: Job, json: Record<string, unknown>) => void;

/** What a driver confirms about a parcel, each once, however often its answer gets lost. */
const confirmations: Record<string, Confirm> = {
  'confirm-cash': (_, job, json) => receiveCash(job, json),
  'confirm-return-cash': (_, job, json) => receiveReturnCash(job, json),
  'failed-delivery': failDelivery,
  'close-delivery-unpaid': closeUnpaidDelivery,
  'close-return-unpaid': closeUnpaidReturn,
  'collect-delivery-debt': (driver, job, json) => receiveLateCash(driver, job, 'delivery', json),
  'collect-return-debt': (driver, job, json) => receiveLateCash(driver, job, 'return', json),
  'report-breakdown': (_, job, json) => reportBreakdown(job, json),
  'declare-breakdown-refund': (_, job, json) => declareRefund(job, json),
  'close-breakdown': closeBreakdown,
};
const handovers: Record<string, Handover> = {
  'verify-delivery-pin': 'delivery',
  'verify-return-pin': 'return',
  'verify-breakdown-return': 'breakdown',
};

export const routes = [
  forDrivers('GET', '/v1/courier/driver/offers/:id/details', ({ user, params }) => {
    const offer = offerOf(user, params.id);
    return offerDetails(offer.id, jobs.get(offer.job) as Job);
  }),
  ...Object.entries(handovers).map(([path, handover]) =>
    forDrivers('POST', `/v1/courier/driver/jobs/:id/${path}`, (call) => {
      const job = ownRide(call);
      handOver(job, handover, call.json.pin);
      return stateOf(job);
    }),
  ),
  ...Object.entries(confirmations).map(([path, confirm]) =>
    forDrivers('POST', `/v1/courier/driver/jobs/:id/${path}`, (call) => {
      const job = ownRide(call);
      once(call.user, `${job.id} ${path}`, call.json, () => confirm(call.user, job, call.json));
      return stateOf(job);
    }),
  ),
];

function stateOf(job: Job) {
  const cash = cashStatus(job);
  return { job, ...(cash.breakdown_reported ? breakdownOf(job) : cash) };
}
