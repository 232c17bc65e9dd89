import type { Job } from '../core/records/trip';
import type { CashStatus } from './cashStatus';
import { askCourierPin, type PinKind } from './courierPins';
import { pinNow } from './ParcelNow';
import { cash } from './sampleDelivery';

const soon = new Date(Date.now() + 60_000).toISOString();
const past = new Date(Date.now() - 1000).toISOString();
const gone = 'PIN is verified, expired or locked. Refresh the delivery.';
const back = 'The return PIN is expired, locked or already verified. Contact VURO support.';

test.each<[PinKind, object, string]>([
  ['pickup', { start_pin: '0427', pin_expires_at: soon }, '0427'],
  ['pickup', { start_pin: '0427', pin_expires_at: past }, `The pickup ${gone}`],
  ['delivery', { delivery_pin: null, expires_at: null }, `The delivery ${gone}`],
  ['return', { return_pin: '730118' }, `The return ${gone}`],
  ['breakdown', { job_id: 'j1', return_pin: '730118', expires_at: soon }, '730118'],
  ['breakdown', { job_id: 'j2', return_pin: '730118', expires_at: soon }, back],
])('the %s PIN from %j: %s', async (kind, answer, outcome) => {
  const asked = askCourierPin({ request: async () => ({ ...answer }) }, 'j1', kind);
  expect(
    await asked.then(
      (pin) => pin.value,
      (error: Error) => error.message,
    ),
  ).toBe(outcome);
});

test.each<[Job['job_status'], Partial<CashStatus> | undefined, PinKind | null]>([
  ['SEARCHING', {}, null],
  ['DRIVER_ARRIVED', undefined, 'pickup'],
  ['IN_PROGRESS', undefined, null],
  ['IN_PROGRESS', {}, 'delivery'],
  ['IN_PROGRESS', { return_required: true }, 'return'],
  ['IN_PROGRESS', { return_required: true, return_verified: true }, null],
  ['IN_PROGRESS', { breakdown_reported: true }, 'breakdown'],
])('the sender of a parcel in %s that tells %j passes on: %s', (job_status, paid, kind) => {
  expect(pinNow({ job_status }, paid && { ...cash, ...paid })).toBe(kind);
});
