/*
 * Checks the rules for what is read, typed, saved and sent about families. Most cases start from a
 * sound sample and change a little of it, so a row shows which detail is refused. The first part
 * reads whole answers through readFamily, and the second puts changes and their results to the
 * schemas in membershipChanges.
 */
import * as v from 'valibot';
import { fakeBackend } from '../../../core/fakeBackend';
import { readFamily, validFamilyEmail, validFamilyLabel } from './membership';
import { membershipChanges } from './membershipChanges';
import { invitation, joinedFamily, membership, membershipAnswer, ownFamily } from './sampleFamily';

/**
 * Replaces top-level fields of a sound answer and reads it as the rider 'u1'.
 */
const read = (change: object) =>
  readFamily(fakeBackend({ 'GET /v1/me/family': { ...membershipAnswer, ...change } }).api, 'u1');
const [own, mine] = [ownFamily.members[0], joinedFamily.members[0]];

test('a family is shown only as a whole, and only if it is nothing more than that', async () => {
  expect(await read({})).toEqual(membership);
  expect(await read({ email_verified: false, invitations: [] })).toMatchObject({ emailVerified: false });
  // Each key says what the answer would wrongly claim. 'counts more than it shows', for instance,
  // has 3 occupied slots but lists 2 members.
  const odd: Record<string, object> = {
    'somebody else’s': { user_id: 'u2' },
    'pays for rides': { billing_integrated: true },
    'follows rides': { trip_access_integrated: true },
    'larger than agreed': { member_limit: 5 },
    'open and closed': { membership_commands_available: false },
    'invites an unproven address': { email_verified: false },
    'two of one’s own': { families: [ownFamily, { ...ownFamily, id: joinedFamily.id }] },
    'invites its owner': { invitations: [{ ...invitation, family_id: ownFamily.id }] },
    'counts more than it shows': { families: [{ ...ownFamily, occupied_slots: 3 }] },
    'shows a member the others': {
      families: [{ ...joinedFamily, members: [mine, { ...mine, id: own?.id }] }],
    },
    'shows a member an address': { families: [{ ...joinedFamily, members: [own] }] },
    'too many': { families: Array(101).fill(joinedFamily) },
  };
  // A refusal is turned into its text, and the name of the case is compared along with it, so a
  // failure tells which case it was. An answer that is wrongly accepted shows up as an object in
  // place of the text.
  for (const [what, change] of Object.entries(odd))
    await expect([what, await read(change).catch(String)]).toEqual([
      what,
      'ApiError: FAMILY_RESPONSE_INVALID',
    ]);
});

// Length is measured after trimming, so 60 letters between two spaces pass and 61 don't. Control
// characters are sought in the text as typed, so a tab at the end fails even though trimming would
// remove it.
test.each([
  [validFamilyLabel, ` ${'a'.repeat(60)} `, true],
  [validFamilyLabel, 'a'.repeat(61), false],
  [validFamilyLabel, '  ', false],
  [validFamilyLabel, 'Home\t', false],
  [validFamilyEmail, ' a@b.c ', true],
  [validFamilyEmail, 'a@b', false],
  [validFamilyEmail, 'a b@c.d', false],
])('%p of %j is %p', (rule, text, valid) => {
  expect(rule(text)).toBe(valid);
});

const confirmed = true;
const [family_id, member_id] = [ownFamily.id, own?.id];
const requestId = invitation.id;
const asked = (action: string, payload: object) => ({ owner: 'u1', requestId, action, payload });
/**
 * Parsing gives both changes their exact types, and stops the file at once if a sample is no
 * longer valid.
 */
const [founding, removal] = [
  v.parse(membershipChanges.change, asked('CREATE', { label: 'Home' })),
  v.parse(membershipChanges.change, asked('REMOVE', { family_id, member_id, confirmed })),
];

// In order: a space in front, a capital in the address, a consent that is text instead of true, a
// member's id that DELETE doesn't take, and an unknown field.
test.each([
  asked('CREATE', { label: ' Home' }),
  asked('INVITE', { family_id, label: 'Lebo', email: 'Lebo@example.com' }),
  asked('ACCEPT', { family_id, member_id, confirmed: 'true' }),
  asked('DELETE', { family_id, member_id, confirmed }),
  { ...founding, more: 1 },
])('%j is never saved or sent', (change) => {
  expect(v.is(membershipChanges.change, change)).toBe(false);
});

const nobody = { family_id: null, member_id: null };
// The ids must fit both the change and the status. A created family has no member id, a removal
// names its member, and NOT_AVAILABLE names nobody. LIMIT_REACHED is refused because it is no
// outcome of CREATE.
test.each([
  [founding, { status: 'APPLIED', family_id, member_id: null }, true],
  [founding, { status: 'APPLIED', family_id, member_id }, false],
  [founding, { status: 'ALREADY_EXISTS', family_id, member_id: null }, true],
  [founding, { status: 'LIMIT_REACHED', ...nobody }, false],
  [removal, { status: 'APPLIED', family_id, member_id }, true],
  [removal, { status: 'APPLIED', family_id, member_id: null }, false],
  [removal, { status: 'NO_CHANGE', family_id, member_id: requestId }, false],
  [removal, { status: 'NOT_AVAILABLE', ...nobody }, true],
  [removal, { status: 'NOT_AVAILABLE', family_id, member_id: null }, false],
  [removal, { status: 'NO_CHANGE', ...nobody, action: 'REVOKE' }, false],
])('of %j it is said %j: %p', (change, said, belongs) => {
  const { action } = change;
  // What is said comes last, so the final row can answer a REMOVE as if it had been a REVOKE.
  const answer = { ...membershipAnswer, request_id: requestId, action, ...said };
  expect(v.is(membershipChanges.result(change), answer)).toBe(belongs);
});
