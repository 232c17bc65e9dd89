import type { ApprovedAccess, SharedAccess, SharedSnapshot } from './sharedAccess';
import { sharedPermissions } from './sharedPermissions';

/** A request that waits for its owner, and an access that one has given. */
export const pendingAccess: SharedAccess = {
  id: 'p',
  revision: 3,
  requester: 'u1',
  recipientLabel: 'office@example.com',
  requestedAt: '2027-01-14T08:00:00Z',
  requested: ['BOOK_NOW', 'RECEIPTS'],
  state: 'PENDING',
};
export const approvedAccess: ApprovedAccess = {
  ...pendingAccess,
  id: 'a',
  requested: [...sharedPermissions],
  state: 'APPROVED',
  ownerLabel: 'Karoo Solar',
  traveller: 'Lerato Khumalo',
  payingProfile: 'Karoo Solar',
  granted: ['BOOK_NOW', 'CATEGORIES', 'TRACK'],
  categories: ['ECONOMY', 'COMFORT'],
  validUntil: '2027-02-01T00:00:00Z',
  payment: { brand: 'VISA', last4: '4242' },
  tripIds: [],
};
export const sharedList: SharedSnapshot = {
  requester: 'u1',
  revision: 1,
  serverTime: '2027-01-15T08:00:00Z',
  connected: true,
  capabilities: { requests: true, scan: true, qr: true },
  records: [approvedAccess, pendingAccess],
};
