/*
 * Checks which lists of shared access are refused, what is kept of the records in an accepted one,
 * when an approved access counts as current and how permissions are summed up. The cases start
 * from shared samples and change them just enough to break or show one rule.
 */
import { approvedAccess as approved, sharedList as list, pendingAccess as pending } from './sampleAccess';
import { accessCurrent, cleanSharedSnapshot, type SharedAccess } from './sharedAccess';
import { sharedSummary } from './sharedPermissions';

/**
 * The change is spread last, so a key given as undefined takes the sample's value away.
 */
const withOne = (change: object) => ({ records: [{ ...approved, ...change }] });

test.each<[string, object]>([
  ['somebody else’s list', { requester: 'u2' }],
  ['somebody else’s request in it', { records: [{ ...pending, requester: 'u2' }] }],
  ['one record twice', { records: [pending, pending] }],
  ['an odd word on what is offered', { capabilities: { requests: 1, scan: true, qr: true } }],
  ['more granted than asked for', withOne({ requested: ['BOOK_NOW'] })],
  ['no word on its end', withOne({ validUntil: undefined })],
  ['a card with all its digits', withOne({ payment: { brand: 'VISA', last4: '4242424242424242' } })],
  ['too many categories', withOne({ categories: Array(21).fill('ECONOMY') })],
  ['an unknown state', withOne({ state: 'SHARED' })],
])('a list is refused for: %s', (_, change) => {
  expect(() => cleanSharedSnapshot({ ...list, ...change }, 'u1')).toThrow('Invalid shared profiles');
});

test('of a record only what its state allows is kept', () => {
  const records = [
    {
      ...approved,
      categories: ['ECONOMY', 'LUXURY', 'ECONOMY', 'LITE'],
      tripIds: ['t', 't'],
      payment: undefined,
    },
    { ...approved, id: 'r', state: 'REVOKED' },
  ];
  // Repeats go first, then the codes that isTierCode turns down, so four categories end as one.
  // The revoked record came with everything an approval has and keeps just the fields of a
  // request.
  expect(cleanSharedSnapshot({ ...list, records }, 'u1').records).toEqual([
    { ...approved, categories: ['ECONOMY'], tripIds: ['t'], payment: null },
    { ...pending, id: 'r', requested: approved.requested, state: 'REVOKED' },
  ]);
});

const end = Date.parse('2027-02-01T00:00:00Z');
// The end itself is too late: the access still counts one millisecond before it.
test.each<[string, SharedAccess, boolean, number, boolean]>([
  ['until its end', approved, true, end - 1, true],
  ['at its end', approved, true, end, false],
  ['without an end', { ...approved, validUntil: null }, true, end, true],
  ['in an old list', approved, false, 0, false],
  ['that is only asked for', pending, true, 0, false],
])('an access %s', (_, record, fresh, now, current) => {
  expect(accessCurrent(record, fresh, now)).toBe(current);
});

test('permissions are summed up in one order', () => {
  // CATEGORIES has no short word, so it leaves no gap.
  expect(sharedSummary(['RECEIPTS', 'CATEGORIES', 'BOOK_NOW'])).toBe('Book · Receipts');
  expect(sharedSummary(['CATEGORIES'])).toBe('');
});
