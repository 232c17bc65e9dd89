import {
  canCancel,
  choiceLabel,
  isActive,
  type Job,
  jobStatusLabel,
  nextStop,
  type Point,
  quoteCanBook,
  validPoint,
} from './trip';

const place = { lat: -26.2, lng: 28.04, address: '1 Main Street' };
test.each([
  [place, true],
  [{ ...place, lat: -90, lng: 180 }, true],
  [{ ...place, address: '  ' }, false],
  [{ ...place, lat: 90.5 }, false],
  [{ ...place, lng: -180.01 }, false],
  [{ ...place, lat: '12.5' }, false],
  [null, false],
])('the point %j can be used: %s', (point, valid) => {
  expect(validPoint(point as Point)).toBe(valid);
});

const scheduled = { booking_mode: 'SCHEDULED', dispatch_paused: true };
test.each<[Pick<Job, 'job_status'> & Partial<Job>, string, boolean, boolean]>([
  [{ job_status: 'SEARCHING' }, 'Finding your driver', true, true],
  [{ job_status: 'SEARCHING', service_code: 'SEND', dispatch_paused: true }, 'Finding a courier', true, true],
  [{ job_status: 'ENDED_EARLY', service_code: 'SEND' }, 'Courier status', false, false],
  [
    { job_status: 'SEARCHING', ...scheduled, dispatch_pause_reason: 'SCHEDULED_WAIT' },
    'Scheduled',
    true,
    true,
  ],
  [
    { job_status: 'SEARCHING', ...scheduled, dispatch_pause_reason: 'SCHEDULED_RETRY_WAIT' },
    'Finding your driver',
    true,
    true,
  ],
  [
    { job_status: 'SEARCHING', ...scheduled, dispatch_pause_reason: 'RIDER_SAFETY_MISMATCH' },
    'Dispatch paused',
    true,
    true,
  ],
  [
    { job_status: 'SEARCHING', ...scheduled, dispatch_pause_reason: 'RIDER_SECURITY_VERIFICATION_REQUIRED' },
    'Waits for your Security Check',
    true,
    true,
  ],
  [{ job_status: 'IN_PROGRESS' }, 'Ride in progress', true, false],
  [{ job_status: 'COMPLETED' }, 'Ride complete', false, false],
  [{ job_status: 'PAYMENT_CAPTURED' }, 'payment captured', false, false],
  [{ job_status: 'SOMETHING_NEW' as never }, 'something new', false, false],
])('the job %j reads "%s"', (job, label, active, cancellable) => {
  expect([jobStatusLabel(job), isActive(job), canCancel(job)]).toEqual([label, active, cancellable]);
});

test('the next stop is the first by position that is still to be served', () => {
  const stop = (position: number, stop_status: string) => ({ position, stop_status });
  const stops = [stop(3, 'PENDING'), stop(2, 'ARRIVED'), stop(1, 'REMOVED')];
  expect(nextStop(stops)).toBe(stops[1]);
  expect(stops[0]?.position).toBe(3);
  expect(nextStop([stop(1, 'REMOVED'), stop(2, 'COMPLETED')])).toBeUndefined();
});

test('an unknown conversation choice counts as none', () => {
  expect([choiceLabel('QUIET'), choiceLabel('SING'), choiceLabel(null)]).toEqual([
    'Quiet ride',
    'No preference',
    'No preference',
  ]);
});

const now = Date.parse('2026-03-01T10:00:00Z');
test.each([
  ['STANDARD', false, 1, true],
  ['PRIORITY', false, 1, false],
  ['STANDARD', true, 1, true],
  ['PRIORITY', true, 1, false],
  ['STANDARD', false, 0, false],
] as const)('a %s quote (scheduled: %s) with %i ms left can be booked: %s', (queue, ahead, left, can) => {
  const expires_at = new Date(now + left).toISOString();
  const quote = { expires_at, standard_available: !ahead, priority_available: ahead };
  expect(quoteCanBook(quote, queue, ahead, now)).toBe(can);
  expect(quoteCanBook({ ...quote, expires_at: 'soon' }, queue, ahead, now)).toBe(false);
});
