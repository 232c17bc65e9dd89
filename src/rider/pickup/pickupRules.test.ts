import type { Job, JobStatus } from '../../core/records/trip';
import {
  pickupCanGeneratePin,
  pickupCopy,
  pickupFareQuote,
  pickupHasDriver,
  riderPickupPhase,
  usesRiderPickupScreen,
  validatePickupPin,
} from './pickupRules';

const job = (record: Partial<Job>): Job => ({ id: 'j1', stops: [], job_status: 'SEARCHING', ...record });
const scheduled = { booking_mode: 'SCHEDULED' };
const started = { ...scheduled, scheduled_dispatch_started_at: '2026-07-01T10:00:00Z' };
const paused = (dispatch_pause_reason?: string) => ({ dispatch_paused: true, dispatch_pause_reason });
const driven = (job_status: JobStatus) => ({ job_status, driver_user_id: 'd1' });

test.each<[string, Partial<Job>]>([
  ['searching', {}],
  ['searching', paused('SCHEDULED_WAIT')],
  ['searching', paused('SCHEDULED_RETRY_WAIT')],
  ['held', paused()],
  ['held', paused('FRAUD_REVIEW')],
  ['held', { ...scheduled, ...paused('FRAUD_REVIEW') }],
  ['unverified', { ...scheduled, ...paused('RIDER_SECURITY_VERIFICATION_REQUIRED') }],
  ['scheduled', scheduled],
  ['scheduled', { ...scheduled, ...paused('SCHEDULED_RETRY_WAIT') }],
  ['scheduled', { ...started, dispatch_pause_reason: 'SCHEDULED_WAIT' }],
  ['retry', { ...started, ...paused('SCHEDULED_RETRY_WAIT') }],
  ['searching', started],
  ['assigned', driven('DRIVER_ASSIGNED')],
  ['assigned', driven('DRIVER_EN_ROUTE')],
  ['checking', { job_status: 'DRIVER_EN_ROUTE' }],
  ['arrived', driven('DRIVER_ARRIVED')],
  ['pin', driven('WAITING_FOR_VERIFICATION')],
  ['no-driver', { job_status: 'NO_DRIVER_FOUND' }],
  ['safety-cancelled', { job_status: 'CANCELLED', dispatch_pause_reason: 'RIDER_SAFETY_MISMATCH' }],
])('%s is where the rider stands with %p', (phase, record) => {
  expect(riderPickupPhase(job(record))).toBe(phase);
  expect(usesRiderPickupScreen(job(record))).toBe(true);
  expect(usesRiderPickupScreen(job({ ...record, service_code: 'SEND' }))).toBe(false);
});

test('a ride that has begun or was cancelled otherwise is followed elsewhere', () => {
  for (const record of [
    driven('IN_PROGRESS'),
    { job_status: 'COMPLETED' as const },
    { job_status: 'CANCELLED' as const },
  ])
    expect(usesRiderPickupScreen(job(record))).toBe(false);
});

test('a PIN can be had only from the arrival of an assigned driver until it is verified', () => {
  const can = (record: Partial<Job>) => pickupCanGeneratePin(job(record));
  expect([can(driven('DRIVER_ARRIVED')), can(driven('WAITING_FOR_VERIFICATION'))]).toEqual([true, true]);
  expect(can(driven('DRIVER_EN_ROUTE'))).toBe(false);
  expect(can({ job_status: 'DRIVER_ARRIVED' })).toBe(false);
  expect(can({ ...driven('DRIVER_ARRIVED'), start_pin_verified_at: '2026-07-01T10:00:00Z' })).toBe(false);
  expect(pickupHasDriver(job(driven('IN_PROGRESS')))).toBe(false);
});

describe('a PIN answer', () => {
  const now = Date.parse('2026-07-01T10:00:00Z');
  const answer = { start_pin: '0427', pin_digits: 4, pin_expires_at: '2026-07-01T10:05:00Z' };

  test('gives the digits and when they end', () => {
    expect(validatePickupPin(answer, now)).toEqual({ value: '0427', expiresAt: now + 300_000 });
  });
  test.each([
    { start_pin: '042', pin_digits: 3 },
    { start_pin: '042042042', pin_digits: 9 },
    { start_pin: '04 7' },
    { start_pin: 427, pin_digits: 3 },
    { pin_digits: '4' },
    { pin_digits: 5 },
    { pin_expires_at: 'soon' },
    { pin_expires_at: '2026-07-01T10:00:00Z' },
  ])('is refused with %p', (odd) => {
    expect(() => validatePickupPin({ ...answer, ...odd }, now)).toThrow(/could not be confirmed/);
  });
});

test('an itemised fare counts only if the ride was booked at exactly that price', () => {
  const terms = { vehicle_tier_code: 'ECONOMY', passenger_count: 2 };
  const quote = {
    id: 'q1',
    service_code: 'RIDE',
    ...terms,
    standard_total_cents: 9000,
    priority_total_cents: 0,
  };
  const booked = job({ quote_id: 'q1', ...terms, quoted_total_cents: 9000 });
  expect(pickupFareQuote(quote, booked)).toBe(quote);
  expect(pickupFareQuote(quote, { ...booked, queue_mode: 'PRIORITY', quoted_total_cents: 0 })).toBe(quote);
  for (const other of [
    { queue_mode: 'PRIORITY' },
    { quoted_total_cents: 9001 },
    { quote_id: 'q2' },
    { passenger_count: 3 },
    { vehicle_tier_code: 'COMFORT' },
  ])
    expect(pickupFareQuote(quote, { ...booked, ...other })).toBeNull();
  const missing = { ...quote, standard_total_cents: undefined };
  expect(pickupFareQuote(missing, { ...booked, quoted_total_cents: undefined })).toBeNull();
});

test('the headline tells the minutes to the pickup, and an interrupted connection before anything else', () => {
  const coming = job(driven('DRIVER_EN_ROUTE'));
  const subtitle = (seconds: number | null) => pickupCopy(coming, seconds).subtitle;
  expect([1, 60, 61].map(subtitle)).toEqual([
    'Arriving in about 1 min',
    'Arriving in about 1 min',
    'Arriving in about 2 min',
  ]);
  expect(subtitle(null)).toBe('Waiting for a fresh pickup estimate');
  const verified = { ...driven('WAITING_FOR_VERIFICATION'), start_pin_verified_at: '2026-07-01T10:00:00Z' };
  expect(pickupCopy(job(verified), null).title).toBe('Pickup PIN verified');
  expect(pickupCopy(job(verified), null, { reconnecting: true }).title).toBe('Reconnecting to your ride');
});
