import { fakeBackend } from '../../../core/fakeBackend';
import type { PendingSupportRequest } from '../../support/supportOutbox';
import {
  type FamilyReviewEntry,
  familyReviewBody,
  familyReviewEntry,
  familyReviewMessageLimit,
  fitsQuestion,
  pendingFamilyReview,
} from './paymentEnquiry';
import { jobId, nobodyCame, reserved, rider, settled } from './sampleWallet';
import { readFamilyWalletPayment, type WalletPayment } from './walletRecord';
import { familyNoDriverView, familyWalletJourneyView } from './walletTexts';

async function read(payment: object) {
  const envelope = { ok: true, contract: 'VURO_FAMILY_WALLET_SETTLEMENT_1', user_id: rider, job_id: jobId };
  const answer = { applies: true, ...envelope, ...payment };
  const { api } = fakeBackend({ [`GET /v1/jobs/${jobId}/family-wallet-payment`]: answer }, rider);
  return readFamilyWalletPayment(api, rider, jobId).then(
    (record) => record.payment?.status ?? 'OTHER METHOD',
    (error) => error.code,
  );
}
const refused = 'FAMILY_PAYMENT_RESPONSE_INVALID';
const free = {
  final_cents: 0,
  charged_cents: 0,
  returned_cents: 9000,
  driver_credit_cents: 0,
  platform_cents: 0,
};
const retry = { status: 'SEARCH_RETRY', final_cents: null, no_driver_final: false };

test.each<[string, WalletPayment | object, object, string]>([
  ['a fare settled to the cent', settled, {}, 'SETTLED'],
  ['a ride that cost nothing', settled, free, 'SETTLED'],
  ['another way of paying, whatever else is said', {}, { applies: false, status: 'ODD' }, 'OTHER METHOD'],
  ['the record of another ride', settled, { job_id: rider }, refused],
  ['a cent too much that came back', settled, { returned_cents: 501 }, refused],
  ['a cent that nobody got', settled, { platform_cents: 1699 }, refused],
  ['a payment that is not confirmed', settled, { payment_confirmed: false }, refused],
  ['a cancellation fee of nothing', settled, { status: 'CANCELLATION_SETTLED', ...free }, refused],
  ['money held after the ride', reserved, { job_status: 'COMPLETED' }, refused],
  ['a reservation of nothing', reserved, { reserved_cents: 0 }, refused],
  [
    'a fare above the limit that is not',
    reserved,
    { status: 'ABOVE_LIMIT', job_status: 'COMPLETED', final_cents: 9000 },
    refused,
  ],
  [
    'a record that needs checking',
    reserved,
    { status: 'REVIEW_REQUIRED', family_id: null, reserved_cents: null },
    'REVIEW_REQUIRED',
  ],
  ['a search that is over for good', nobodyCame, {}, 'NO_DRIVER_RETURN_PENDING'],
  ['a search that goes on', nobodyCame, { ...retry, retry_until: '2027-03-01T11:00:00Z' }, 'SEARCH_RETRY'],
  ['a search that went on until now', nobodyCame, { ...retry, retry_until: settled.server_time }, refused],
  ['a driver where none came', nobodyCame, { role: 'DRIVER', family_label: 'Family wallet' }, refused],
])('%s', async (_, payment, change, outcome) => {
  expect(await read({ ...payment, ...change })).toBe(outcome);
});

test('a receipt says "paid" only of this fare, of this ride as it stands, to its traveller', () => {
  expect(familyWalletJourneyView('COMPLETED', 8500, settled)).toMatchObject({ paid: true });
  for (const [status, cents, payment] of [
    ['COMPLETED', 8600, settled],
    ['ENDED_EARLY', 8500, settled],
    ['COMPLETED', 8500, { ...settled, role: 'PAYER' }],
    ['COMPLETED', 8500, null],
    ['IN_PROGRESS', null, reserved],
  ] as const)
    expect(familyWalletJourneyView(status, cents, payment).paid).toBe(false);
});

test('another ride is offered only once the search for this one is over for good', () => {
  const offered = (payment: WalletPayment | null) => familyNoDriverView(payment).canReviewAnother;
  expect(offered(nobodyCame)).toBe(true);
  for (const status of ['SEARCH_RETRY', 'REVIEW_REQUIRED'] as const)
    expect(offered({ ...nobodyCame, status })).toBe(false);
  expect(offered(reserved)).toBe(false);
  expect(offered(null)).toBe(false);
});

test('a question to support takes the record along, and fits with it', () => {
  const record = (payment: WalletPayment) => familyReviewEntry({ owner: rider, jobId, payment });
  const entry = record(reserved) as FamilyReviewEntry;
  expect(entry).toMatchObject({
    topic: 'PAYMENT',
    caseJobId: jobId,
    fare: 'Not confirmed',
    reserved: 'R90.00',
  });
  const most = 'a'.repeat(familyReviewMessageLimit(entry));
  expect(familyReviewBody(entry, ` ${most} `)).toHaveLength(1000);
  expect([
    fitsQuestion(entry, ` ${most} `),
    fitsQuestion(entry, `${most}a`),
    fitsQuestion(entry, ' '),
  ]).toEqual([...[true, false, false]]);
  // Somebody who pays for another's trip sees nothing of the trip itself.
  expect(record({ ...reserved, role: 'PAYER' })?.caseJobId).toBeNull();
  expect(record({ ...settled, role: 'DRIVER' })).toBeNull();

  const saved = (body: string): PendingSupportRequest => ({
    ...{ userId: rider, requestId: jobId, operation: 'CREATE' },
    body: { topic: 'PAYMENT', subtopic: null, job_id: jobId, body },
  });
  expect(pendingFamilyReview(saved(familyReviewBody(entry, 'Why?')), entry)).toBe(true);
  expect(pendingFamilyReview(saved('Why?'), entry)).toBe(false);
});
