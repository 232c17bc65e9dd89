/*
 * Tests which answers and changes the four family consents accept. Reading tests alter a valid
 * sample answer and pass it through a fake backend to the real reader. Change tests first check
 * what may be saved or sent, then whether an answer's status and revision fit the change that was
 * asked for. The last test covers the fare review of a single trip.
 */
import * as v from 'valibot';
import { fakeBackend } from '../../../core/fakeBackend';
import { fareChanges, fareIntents, readFarePermission, readTripFareReview } from './farePermission';
import { paymentChanges, readFamilyPayment } from './paymentChoice';
import { readReservations, reservationChanges } from './reservations';
import {
  choiceAnswer,
  familyId,
  fareAnswer,
  lebo,
  owner,
  reservationsAnswer,
  rulesAnswer,
  sipho,
  toMember,
  wallet,
} from './sampleConsents';
import { readFamilyRules, ruleChanges } from './spendingRules';

/**
 * Each key is also the last part of the address that its reader requests, so takes can build the
 * fake route from it.
 */
const readers = {
  'payment-choice': [readFamilyPayment, choiceAnswer],
  'spending-rules': [readFamilyRules, rulesAnswer],
  'reservation-approval': [readReservations, reservationsAnswer],
  'fare-permission': [readFarePermission, fareAnswer],
} as const;
type Path = keyof typeof readers;

/**
 * The change is spread over the top level only, so a case that alters owner_details must supply
 * the whole object. An invalid-answer error gives false. Any other error is returned itself,
 * equals neither true nor false, and so fails the test and shows up in its output.
 */
async function takes(path: Path, change: object) {
  const [read, answer] = readers[path];
  const { api } = fakeBackend({ [`GET /v1/me/family/${familyId}/${path}`]: { ...answer, ...change } }, owner);
  return read(api, owner, familyId).then(
    () => true,
    (error) => (/^FAMILY_\w+_RESPONSE_INVALID$/.test(error.message) ? false : error),
  );
}
/**
 * Both go together: an approval that was never given has revision 0 and no approval time.
 */
const never = { revision: 0, approved_at: null };
/**
 * The cast restores the type at each position, which map loses. Its order must match the array's.
 */
const [rules, funds, fare] = [rulesAnswer, reservationsAnswer, fareAnswer].map((it) => it.owner_details) as [
  typeof rulesAnswer.owner_details,
  typeof reservationsAnswer.owner_details,
  typeof fareAnswer.owner_details,
];
/**
 * Alters the owner's details and, one level deeper, the saved rules. saved_rules is written last,
 * so it must be altered through the second argument; inside the first it would be overwritten.
 */
const ruled = (change: object, saved: object = {}) => ({
  owner_details: { ...rules, ...change, saved_rules: { ...rules.saved_rules, ...saved } },
});
const nobodyChosen = { include_owner: false, member_ids: [] };
const noWallet = { wallet_available: false, wallet_id: null };
/**
 * What a member's payment answer must hold: all three wallet fields null. With toMember alone the
 * sample's wallet still shows, and the answer is refused.
 */
const member = { wallet_collection: null, selected_wallet_id: null, selected_wallet_available: null };

// Each row gives the path, a description, the altered fields and whether the reader accepts the
// result. Many rows come in pairs that differ in one respect: a saved choice of another wallet
// passes when it is marked unavailable, but fails when the sample's availability is left as it
// was.
test.each<[Path, string, object, boolean]>([
  ['payment-choice', 'a saved wallet', {}, true],
  ['payment-choice', 'a member', { ...toMember, ...member }, true],
  ['payment-choice', 'a member who sees the wallet', toMember, false],
  ['payment-choice', 'billing that is on', { wallet_debits_enabled: true }, false],
  ['payment-choice', 'another family', { family_id: lebo.id }, false],
  ['payment-choice', 'a choice never made', { revision: 0 }, false],
  [
    'payment-choice',
    'another wallet',
    { selected_wallet_id: lebo.id, selected_wallet_available: false },
    true,
  ],
  ['payment-choice', 'another wallet, said to be there', { selected_wallet_id: lebo.id }, false],
  ['payment-choice', 'none chosen, yet one named', { choice_saved: false }, false],
  ['payment-choice', 'a long name', { family_label: 'a'.repeat(61) }, false],

  ['spending-rules', 'saved rules', {}, true],
  ['spending-rules', 'a member', toMember, true],
  ['spending-rules', 'an owner without any', { owner_details: null }, false],
  ['spending-rules', 'authority to spend', { spending_authority: 'FULL' }, false],
  ['spending-rules', 'open, yet unverified', { email_verified: false }, false],
  ['spending-rules', 'rules without a wallet', ruled(noWallet), false],
  ['spending-rules', 'the same to review', ruled({ ...noWallet, state: 'REVIEW_REQUIRED' }), true],
  ['spending-rules', 'rules for nobody', ruled({}, nobodyChosen), false],
  ['spending-rules', 'a stranger', ruled({ members: [sipho] }), false],
  ['spending-rules', 'in disorder', ruled({}, { member_ids: [sipho.id, lebo.id] }), false],

  ['reservation-approval', 'an approval', {}, true],
  ['reservation-approval', 'a member', { ...toMember, approval_status: 'OWNER_MANAGED' }, true],
  [
    'reservation-approval',
    'less than a cent each',
    { owner_details: { ...funds, reserved_cents: 0 } },
    false,
  ],
  ['reservation-approval', 'no balance', { owner_details: { ...funds, available_cents: null } }, false],

  ['fare-permission', 'a permission', {}, true],
  ['fare-permission', 'settlement that is on', { settlement_integrated: true }, false],
  ['fare-permission', 'a member of a family that is gone', { ...toMember, family_active: false }, false],
  ['fare-permission', 'one for nothing', { owner_details: { ...fare, review: null } }, false],
  ['fare-permission', 'stopped, nobody knows when', { approval_status: 'REVOKED' }, false],
  ['fare-permission', 'never given, yet counted', { approval_status: 'NOT_APPROVED' }, false],
  [
    'fare-permission',
    'never given',
    { approval_status: 'NOT_APPROVED', owner_details: { ...fare, ...never } },
    true,
  ],
  [
    'fare-permission',
    'one for more than is reserved',
    { owner_details: { ...fare, review: { ...fare.review, coverage: 'ALL' } } },
    false,
  ],
])('%s with %s: %p', async (path, _, change, valid) => {
  // toBe compares strictly, so an error object returned by takes cannot pass for true.
  expect(await takes(path, change)).toBe(valid);
});

const { revision: seen } = fare;
const asked = { owner, requestId: sipho.id, familyId };
const permission = {
  ...asked,
  action: 'APPROVE',
  intent: fareIntents.give({ ...fare.review, expected_revision: seen, member_ids: [lebo.id, sipho.id] }),
};
/**
 * take sets the grounds to null, include_owner to false and member_ids to an empty list; the
 * revision is the one thing it carries over.
 */
const stop = { ...asked, action: 'REVOKE', intent: fareIntents.take(seen) };
/**
 * Expects revision 2, so an answer that reports the choice as saved must say 3.
 */
const chosen = { ...asked, action: 'SET_WALLET', expectedRevision: 2, walletId: wallet };
const cleared = { ...chosen, action: 'CLEAR', walletId: null };

// The odd changes each break one rule: an extra key, capitals in an id, an action with the other
// action's intent, members out of order, nobody covered, a revision with no room for one more, and
// a withdrawal that still names the owner. Comparing pairs makes a failure show which change was
// at fault.
test('only a whole change of one’s own is ever saved or sent', () => {
  const is = (change: object) => v.is(fareChanges.change, change);
  expect([permission, stop].map(is)).toEqual([true, true]);
  const { intent } = permission;
  for (const odd of [
    { ...permission, more: 1 },
    { ...permission, familyId: 'ABCDEF00-0000-4000-8000-000000000000' },
    { ...permission, action: 'REVOKE' },
    { ...permission, intent: { ...intent, member_ids: [sipho.id, lebo.id] } },
    { ...permission, intent: { ...intent, include_owner: false, member_ids: [] } },
    { ...permission, intent: { ...intent, expected_revision: Number.MAX_SAFE_INTEGER } },
    { ...stop, intent: { ...stop.intent, include_owner: true } },
  ])
    expect([odd, is(odd)]).toEqual([odd, false]);
  // CLEAR accepts a null wallet alone. The fare permission below must not pass as a change of
  // rules or reservations either, although all three share the same form of change.
  expect(v.is(paymentChanges.change, { ...cleared, walletId: wallet })).toBe(false);
  expect([ruleChanges, reservationChanges].map((kind) => v.is(kind.change, permission))).toEqual([
    false,
    false,
  ]);
});

/**
 * What an answer repeats of the request. request_id must equal the requestId in asked, so both use
 * the same sample id.
 */
const told = {
  ok: true,
  user_id: owner,
  request_id: sipho.id,
  family_id: familyId,
  server_time: '2027-03-01',
};
const fareTold = { ...fareAnswer, ...told };
// The columns are status, change, the answer's revision, further altered fields and whether the
// answer belongs. A change that was made needs seen + 1, and a refusal needs seen itself.
// REVISION_CHANGED needs any other number, even a lower one such as 1. CONTEXT_CHANGED fits giving
// but not stopping, and an intent that names another wallet is refused.
test.each([
  ['APPROVED', permission, seen + 1, {}, true],
  ['APPROVED', permission, seen, {}, false],
  ['REVOKED', permission, seen + 1, {}, false],
  ['CONTEXT_CHANGED', permission, seen, {}, true],
  ['REVISION_CHANGED', permission, seen, {}, false],
  ['REVISION_CHANGED', permission, 1, {}, true],
  ['APPROVED', permission, seen + 1, { intent: { ...permission.intent, wallet_id: lebo.id } }, false],
  ['REVOKED', stop, seen + 1, {}, true],
  ['CONTEXT_CHANGED', stop, seen, {}, false],
  ['NO_CHANGE', stop, seen + 1, {}, false],
])('a fare is %s (%#)', (status, change, revision, more, belongs) => {
  // The answer echoes the change's own action and intent; more is spread last so that a row can
  // replace the intent.
  const { action, intent } = change;
  const answer = { ...fareTold, action, intent, status, revision, ...more };
  expect(v.is(fareChanges.result(v.parse(fareChanges.change, change)), answer)).toBe(belongs);
});

// Both changes expect revision 2. SAVED at 3 still fails for CLEAR, whose own finished status is
// REMOVED, and a wallet can be unavailable only to the action that sets one.
test.each([
  ['SAVED', chosen, 3, true],
  ['WALLET_UNAVAILABLE', chosen, 2, true],
  ['REMOVED', cleared, 3, true],
  ['SAVED', cleared, 3, false],
  ['WALLET_UNAVAILABLE', cleared, 2, false],
])('a choice is %s (%#)', (status, change, revision, belongs) => {
  // Renames the fields to the names under which an answer repeats them.
  const { action, expectedRevision: expected_revision, walletId: requested_wallet_id } = change;
  const answer = {
    ...choiceAnswer,
    ...told,
    action,
    expected_revision,
    requested_wallet_id,
    status,
    revision,
  };
  expect(v.is(paymentChanges.result(v.parse(paymentChanges.change, change)), answer)).toBe(belongs);
});

test('a fare is allowed for the very trip that was asked about, and up to its price', async () => {
  const scope = { familyId, quoteId: lebo.id, queue: 'STANDARD', amountCents: 8450 } as const;
  const answer = {
    ...{ ok: true, contract: 'VURO_FAMILY_FARE_PERMISSION_1', user_id: owner, family_id: familyId },
    ...{ quote_id: lebo.id, queue_mode: 'STANDARD', scheduled_pickup_at: '2027-03-02T10:00:00+02:00' },
    ...{ amount_cents: 8450, currency: 'ZAR', server_time: '2027-03-01T10:00:00Z', quote_active: true },
    ...{ permission_available: true, permission_revision: 1, maximum_cents: 8450 },
    ...{ coverage: 'RESERVED_AMOUNT_ONLY', owner_terms: 'VURO_FAMILY_FARE_PERMISSION_1' },
    ...{ traveller_terms: 'VURO_FAMILY_TRAVELLER_FARE_1', reservation_made: false, creation_enabled: false },
    ...{ settlement_integrated: false, live_collection_integrated: false },
  };
  // The default pickup, 08:00 UTC, is the same instant as the answer's 10:00 at +02:00, so the
  // comparison must be by time and not by text.
  const read = (change: object, scheduledPickup: string | null = '2027-03-02T08:00:00Z') => {
    const path = `GET /v1/me/family/${familyId}/fare-permission-review`;
    const { api } = fakeBackend({ [path]: { ...answer, ...change } }, owner);
    return readTripFareReview(api, owner, { ...scope, scheduledPickup });
  };
  // The refusals that follow are a trip without the pickup time, a maximum of 9000 against a fare
  // of 8450, and a permission called unavailable that still has a revision and a maximum.
  expect(await read({})).toMatchObject({ permission_available: true });
  const invalid = 'FAMILY_FARE_RESPONSE_INVALID';
  await expect(read({}, null)).rejects.toThrow(invalid);
  await expect(read({ maximum_cents: 9000 })).rejects.toThrow(invalid);
  await expect(read({ permission_available: false })).rejects.toThrow(invalid);
});
