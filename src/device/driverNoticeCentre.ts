import { createShared } from '../core/bus';
import type { IconName } from '../ui/Icon';

const documents = { icon: 'document', name: 'Documents & Compliance' } as const;
const payments = { icon: 'wallet', name: 'Membership & Payments' } as const;
const safety = { icon: 'shield', name: 'Safety' } as const;

/** The looks of the driver's notification categories; one that is not listed looks like SYSTEM. */
export const categoryUi: Readonly<
  Record<string, { icon: IconName; name: string }> & { SYSTEM: { icon: IconName; name: string } }
> = {
  TRIP: { icon: 'car', name: 'Trip' },
  ACCOUNT: { icon: 'user', name: 'Account' },
  DOCUMENT: documents,
  COMPLIANCE: documents,
  VEHICLE: { icon: 'car', name: 'Vehicle' },
  MEMBERSHIP: payments,
  PAYMENT: payments,
  SAFETY: safety,
  DEZORUVOV: safety,
  SYSTEM: { icon: 'settings', name: 'Platform Updates' },
};

/** "history" and "money" are the driver's tabs of those names, the others are account sections. */
export type NoticeDestination =
  'portal-documents' | 'profile' | 'membership' | 'vehicles' | 'safety' | 'history' | 'money';

const destinations = new Map<string, NoticeDestination>([
  ['DOCUMENT', 'portal-documents'],
  ['DOCUMENTS', 'portal-documents'],
  ['ACCOUNT', 'profile'],
  ['PROFILE', 'profile'],
  ['MEMBERSHIP', 'membership'],
  ['PAYMENT', 'membership'],
  ['PAYOUT', 'money'],
  ['VEHICLE', 'vehicles'],
  ['DEZORUVOV', 'safety'],
  ['SAFETY', 'safety'],
  ['TRIP', 'history'],
  ['SCHEDULED_RIDE', 'history'],
]);

/** The page to which a notification's target kind leads, if to any. */
export const phase7Destination = (kind: string): NoticeDestination | null => destinations.get(kind) ?? null;

export type NoticeFilter = 'All' | 'Unread' | 'Read';

export function phase7Filter<Item extends { read?: boolean | null }>(
  items: readonly Item[],
  filter: NoticeFilter,
): Item[] {
  return items.filter(({ read }) => filter === 'All' || (filter === 'Read') === (read === true));
}

const unread = createShared(0);

/** The unread items of the driver's notification centre, at most 999. */
export const getDriverPhase7Unread = unread.get;
export const subscribeDriverPhase7Unread = unread.subscribe;

export function setDriverPhase7Unread(count: unknown) {
  unread.set(Number.isInteger(count) && Number(count) >= 0 ? Math.min(Number(count), 999) : 0);
}
