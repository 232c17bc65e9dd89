import {
  type ApprovedAccess,
  accessCurrent,
  cleanSharedSnapshot,
  type SharedAccess,
  type SharedSnapshot,
} from './sharedAccess';
import { sharedSummary } from './sharedPermissions';

const pending: SharedAccess = {
  id: 'p',
  revision: 3,
  requester: 'u1',
  recipientLabel: 'office@example.com',
  requestedAt: '2027-01-14T08:00:00Z',
  requested: ['BOOK_NOW', 'RECEIPTS'],
  state: 'PENDING',
};
const approved: ApprovedAccess = {
  ...pending,
  id: 'a',
  state: 'APPROVED',
  ownerLabel: 'Karoo Solar',
  traveller: 'Lerato Khumalo',
  payingProfile: 'Karoo Solar',
  granted: ['BOOK_NOW'],
  categories: ['ECONOMY'],
  validUntil: '2027-02-01T00:00:00Z',
  payment: null,
  tripIds: [],
};
const list: SharedSnapshot = {
  requester: 'u1',
  revision: 1,
  serverTime: '2027-01-15T08:00:00Z',
  connected: true,
  capabilities: { requests: true, scan: true, qr: true },
  records: [pending, approved],
};
const withOne = (change: object) => ({ records: [{ ...approved, ...change }] });

test.each<[string, object]>([
  ['somebody else’s list', { requester: 'u2' }],
  ['somebody else’s request in it', { records: [{ ...pending, requester: 'u2' }] }],
  ['one record twice', { records: [pending, pending] }],
  ['an odd word on what is offered', { capabilities: { requests: 1, scan: true, qr: true } }],
  ['more granted than asked for', withOne({ granted: ['TRACK'] })],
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
  expect(cleanSharedSnapshot({ ...list, records }, 'u1').records).toEqual([
    { ...approved, tripIds: ['t'] },
    { ...pending, id: 'r', state: 'REVOKED' },
  ]);
});

const end = Date.parse('2027-02-01T00:00:00Z');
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
  expect(sharedSummary(['RECEIPTS', 'CATEGORIES', 'BOOK_NOW'])).toBe('Book · Receipts');
  expect(sharedSummary(['CATEGORIES'])).toBe('');
});
