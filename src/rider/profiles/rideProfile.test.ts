/*
 * Checks which profile lists, changes and answers the profile rules accept. `list` and `toA` are
 * the good starting values: Personal pays at revision 4, and the change asks for 'a' at that same
 * revision. The table rows spread a small alteration over them, so that a refusal points to the
 * rule the row names. The last test takes a change through the store on a fake disk.
 */
import { fakeStore } from '../../core/fakeStore';
import {
  canSwitchProfile,
  matchingProfileSwitch,
  type ProfileSnapshot,
  type ProfileSwitch,
  personalProfileSnapshot,
  type RideProfile,
  rideProfileStore,
  validProfileSnapshot,
} from './rideProfile';

const personal = personalProfileSnapshot('u1').profiles[0] as RideProfile;
/**
 * The cast lets rows build profiles that the type forbids, such as one with the permission
 * 'SHARE'.
 */
const business = (id: string, change: object = {}) =>
  ({ id, kind: 'BUSINESS', name: id, state: 'ACTIVE', permissions: ['SCHEDULE'], ...change }) as RideProfile;
/**
 * 'closed' is listed so that a row can select a profile that exists but can't pay, as distinct
 * from 'b', which is missing.
 */
const list: ProfileSnapshot = {
  owner: 'u1',
  revision: 4,
  connected: true,
  selectedId: 'PERSONAL',
  profiles: [personal, business('a'), business('closed', { state: 'UNAVAILABLE' })],
};
/**
 * The capital F in the id matters: the row 'another request' lowers the case and expects the
 * answer to be refused.
 */
const toA: ProfileSwitch = {
  owner: 'u1',
  requestId: '3F2b1c9e-1111-9222-0333-abcdefabcdef',
  expectedRevision: 4,
  profileId: 'a',
};

/**
 * Replaces the whole array, because spreading over `list` does not merge nested values.
 */
const withOne = (change: object) => ({ profiles: [personal, business('a', change)] });
// The names sit on both sides of the limit: a space, 158 letters and a space make 160 and pass,
// 161 letters fail. A business without permissions is still valid here, since only the selected
// profile has to be bookable. The row without a personal profile selects 'a', so that the
// selection itself is in order.
test.each<[string, object, boolean]>([
  ['as they should be', {}, true],
  ['what is known without a service', personalProfileSnapshot('u1'), true],
  ['somebody else’s', { owner: 'u2' }, false],
  ['a business that pays', { selectedId: 'a' }, true],
  ['a closed business that pays', { selectedId: 'closed' }, false],
  ['a missing one that pays', { selectedId: 'b' }, false],
  ['a business that pays without a service', { selectedId: 'a', connected: false }, false],
  ['no personal one', { profiles: [business('a')], selectedId: 'a' }, false],
  ['a personal one that can’t be used', { profiles: [{ ...personal, state: 'UNAVAILABLE' }] }, false],
  ['one twice', { profiles: [personal, business('a'), business('a')] }, false],
  ['a business that passes for the rider', withOne({ id: 'PERSONAL' }), false],
  ['one without permissions', withOne({ permissions: [] }), true],
  ['a permission twice', withOne({ permissions: ['SCHEDULE', 'SCHEDULE'] }), false],
  ['an unknown permission', withOne({ permissions: ['SHARE'] }), false],
  ['a long name', withOne({ name: ` ${'x'.repeat(158)} ` }), true],
  ['too long a name', withOne({ name: 'x'.repeat(161) }), false],
  ['a blank name', withOne({ name: '  ' }), false],
  ['half a revision', { revision: 1.5 }, false],
])('the profiles: %s', (_, change, valid) => {
  expect(validProfileSnapshot({ ...list, ...change }, 'u1')).toBe(valid);
});

/**
 * Leaves 'a' with a single permission: BOOK_NOW or SCHEDULE alone is enough to pay, OWN_RECEIPTS
 * is not.
 */
const only = (permission: string) => withOne({ permissions: [permission] });
// The request stays the same and the list moves. At revision 5 it no longer fits, because `toA`
// expects 4.
test.each<[string, Partial<ProfileSnapshot>, boolean]>([
  ['another profile', {}, true],
  ['one that books only at once', only('BOOK_NOW'), true],
  ['one that only shows receipts', only('OWN_RECEIPTS'), false],
  ['the one that pays already', { selectedId: 'a' }, false],
  ['one of an older list', { revision: 5 }, false],
  ['one while no service answers', { connected: false }, false],
  ['one that is gone', { profiles: [personal] }, false],
])('a rider can change to %s', (_, change, can) => {
  expect(canSwitchProfile({ ...list, ...change }, toA)).toBe(can);
});

/**
 * Repeats the fields of the request and raises the revision by one, from 4 to 5, as an applied
 * change must.
 */
const applied = { ...toA, status: 'APPLIED', snapshot: { ...list, revision: 5, selectedId: 'a' } };
// APPLIED needs both a higher revision and the asked profile paying. REJECTED accepts the
// unchanged list, where the rise is 4 - 4 = 0, but not one in which 'a' pays. A list at revision 3
// gives a rise of -1 and is refused whatever the status.
test.each<[string, unknown, boolean]>([
  ['applied', applied, true],
  ['applied, in the old list', { ...applied, snapshot: { ...applied.snapshot, revision: 4 } }, false],
  ['applied, but another one pays', { ...applied, snapshot: { ...list, revision: 5 } }, false],
  ['rejected', { ...applied, status: 'REJECTED', snapshot: list }, true],
  ['rejected, and it pays all the same', { ...applied, status: 'REJECTED' }, false],
  ['pending', { ...applied, status: 'PENDING', snapshot: list }, true],
  ['pending, in a list of before', { ...toA, status: 'PENDING', snapshot: { ...list, revision: 3 } }, false],
  ['another request', { ...applied, requestId: toA.requestId.toLowerCase() }, false],
  ['another profile', { ...applied, profileId: 'closed' }, false],
  ['somebody else’s profiles', { ...applied, snapshot: { ...applied.snapshot, owner: 'u2' } }, false],
  ['nothing', null, false],
])('an answer that says: %s', (_, answer, accepted) => {
  expect(matchingProfileSwitch(answer, toA)).toBe(accepted);
});

// The owner is part of the key and is also checked in the value. A request of 'u2' under the key
// of 'u1' is therefore refused when read, and it stays on the disk instead of being dropped.
test('a change is kept for its rider only', async () => {
  const phone = fakeStore();
  const key = 'vuro.rider.profile.u1.pending.v1';
  const store = rideProfileStore('u1', phone);
  await store.savePending(toA);
  expect(phone.disk.get(key)).toBe(JSON.stringify(toA));
  expect(await store.pending()).toEqual(toA);

  const foreign = { ...toA, owner: 'u2' };
  await expect(store.savePending(foreign)).rejects.toThrow('Invalid profile request');
  phone.disk.set(key, JSON.stringify(foreign));
  await expect(store.pending()).rejects.toThrow('Invalid profile request');
  expect(phone.disk.has(key)).toBe(true);
});
