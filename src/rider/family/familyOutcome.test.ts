import {
  type BookingStatus,
  checkFamilyBooking,
  closeFamilyBooking,
  confirmFamilyBookingResult,
} from './familyOutcome';

const id = '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11';
const other = id.replace('0d', '1d');
const cash = {
  quote_id: id,
  family_id: id,
  family_consent_version: 'VURO_FAMILY_HISTORY_1',
  family_sharing_confirmed: true,
  payment_method: 'CASH',
  queue_mode: 'STANDARD',
  scheduled_pickup_at: '2027-03-01T06:00:00.000Z',
};
const wallet = {
  ...cash,
  payment_method: 'FAMILY_WALLET',
  family_funding: {
    request_id: id,
    approval_revision: 1,
    reviewed_amount_cents: 4200,
    currency: 'ZAR',
    terms_version: 'VURO_FAMILY_TRAVELLER_RESERVATION_1',
    confirmed: true,
  },
};
const intent = {
  payment_method: 'CASH',
  queue_mode: 'STANDARD',
  scheduled_pickup_at: '2027-03-01T08:00:00+02:00',
};
const booked = {
  ok: true,
  contract: 'VURO_FAMILY_RIDES_1',
  user_id: 'u1',
  quote_id: id,
  billing_integrated: false,
  live_location_shared: false,
  found: true,
  closed: false,
  job_id: id,
  family_id: id,
  consent_version: 'VURO_FAMILY_HISTORY_1',
  intent,
};
const closed = { ...booked, found: false, closed: true, job_id: null };
const unknown = { ...closed, closed: false, family_id: null, consent_version: null, intent: null };
const paid = {
  ...booked,
  contract: 'VURO_FAMILY_FUNDED_BOOKING_1',
  server_time: '2027-03-01T05:00:00Z',
  creation_enabled: false,
  settlement_integrated: false,
  live_collection_integrated: false,
  request_id: id,
  reservation_id: id,
  intent: {
    ...intent,
    payment_method: 'FAMILY_WALLET',
    approval_revision: 1,
    reviewed_amount_cents: 4200,
    currency: 'ZAR',
    reservation_terms: 'VURO_FAMILY_TRAVELLER_RESERVATION_1',
    history_terms: 'VURO_FAMILY_HISTORY_1',
    confirmed: true,
  },
};

const cashCode = 'FAMILY_RIDE_RESPONSE_INVALID';
const walletCode = 'FAMILY_FUNDING_RESPONSE_INVALID';
const api = (answer: object) => ({
  epoch: 1,
  session: { user: { id: 'u1' }, access_token: 'a', refresh_token: 'r', expires_at: 0 },
  request: async () => answer as Record<string, unknown>,
});

test.each<[string, object, object, BookingStatus | string]>([
  ['a ride that was booked', cash, booked, { found: true, closed: false, jobId: id }],
  ['one that was closed', cash, closed, { found: false, closed: true, jobId: null }],
  ['one of which nothing is known', cash, unknown, { found: false, closed: false, jobId: null }],
  ['one that is both', cash, { ...booked, closed: true }, cashCode],
  ['another rider’s', cash, { ...booked, user_id: 'u2' }, cashCode],
  ['one for another time', cash, { ...booked, intent: { ...intent, scheduled_pickup_at: null } }, cashCode],
  ['a closed one with a trip', cash, { ...closed, job_id: id }, cashCode],
  ['a ride from the wallet', wallet, paid, { found: true, closed: false, jobId: id }],
  ['one without its reservation', wallet, { ...paid, reservation_id: null }, walletCode],
  [
    'one for another amount',
    wallet,
    { ...paid, intent: { ...paid.intent, reviewed_amount_cents: 4201 } },
    walletCode,
  ],
])('the status of %s', async (_, body, answer, expected) => {
  const status = checkFamilyBooking(api(answer), 'u1', body as Record<string, unknown>);
  if (typeof expected === 'string') await expect(status).rejects.toThrow(expected);
  else expect(await status).toEqual(expected);
});

test('a booking counts only with the family and the sharing that were agreed', () => {
  const job = { id, quote_id: id, rider_user_id: 'u1', payment_method: 'FAMILY_WALLET' };
  const family_context = {
    family_id: id,
    quote_id: id,
    job_id: id,
    consent_version: 'VURO_FAMILY_HISTORY_1',
    sharing: 'PAST_TRIPS_ONLY',
    billing_integrated: false,
    wallet_debited: false,
  };
  const answer = { ok: true, job, family_context, funding_context: paid, already_created: true };
  const confirm = (body: object, more = {}) =>
    confirmFamilyBookingResult({ ...answer, ...more }, body as Record<string, unknown>, 'u1');
  confirm(cash);
  confirm(wallet);
  expect(() => confirm(cash, { family_context: { ...family_context, sharing: 'ALL' } })).toThrow(cashCode);
  expect(() => confirm(cash, { family_context: { ...family_context, family_id: other } })).toThrow(cashCode);
  expect(() => confirm(wallet, { job: { ...job, id: other } })).toThrow(walletCode);
});

test.each([
  ['cash', { ...cash, scheduled_pickup_at: undefined }, { ...intent, scheduled_pickup_at: null }, {}],
  [
    'the wallet',
    wallet,
    { ...paid.intent, scheduled_pickup_at: cash.scheduled_pickup_at },
    { request_id: id },
  ],
])('a request paid from %s is closed by exactly what it asked for', async (_, asked, wanted, more) => {
  const body = JSON.parse(JSON.stringify(asked));
  const request = jest.fn(async () => ({}));
  await expect(closeFamilyBooking({ ...api({}), request }, 'u1', body)).rejects.toThrow('RESPONSE_INVALID');
  const closing = { family_id: id, intent: wanted, confirmed: true, ...more };
  expect(request).toHaveBeenCalledWith(expect.stringMatching(`/${id}/close$`), 'POST', closing);
});
