/*
 * Holds the permissions that can be asked for, with their labels, their groups and a short
 * summary. The label table is the source: the type, the list of codes and the check on incoming
 * lists are derived from it, so a new permission starts there.
 */
import * as v from 'valibot';
import { areUnique } from '../../core/answers';
import type { IconName } from '../../ui/Icon';

/** What the owner of a business profile may let somebody else do with it. */
export const sharedPermissionLabels = {
  BOOK_NOW: 'Request immediate rides',
  SCHEDULE: 'Schedule rides',
  CATEGORIES: 'Choose permitted ride categories',
  TRACK: 'Track authorised trips',
  MESSAGE: 'Message assigned drivers',
  NOTIFICATIONS: 'Receive trip notifications',
  RECEIPTS: 'View and receive authorised receipts',
} as const;
export type SharedPermission = keyof typeof sharedPermissionLabels;
/**
 * Keeps the order of the table above, which is also the order of the words in sharedSummary.
 */
export const sharedPermissions = Object.keys(sharedPermissionLabels) as SharedPermission[];

type Group = { title: string; icon: IconName; codes: readonly SharedPermission[] };
/** Riders ask for a whole group or for none of it. */
export const sharedPermissionGroups: readonly Group[] = [
  { title: 'Book and schedule rides', icon: 'calendar', codes: ['BOOK_NOW', 'SCHEDULE', 'CATEGORIES'] },
  {
    title: 'View trip status and message drivers',
    icon: 'pin',
    codes: ['TRACK', 'MESSAGE', 'NOTIFICATIONS'],
  },
  { title: 'Access receipts', icon: 'document', codes: ['RECEIPTS'] },
];

/**
 * A repeated code fails the list. areSamePermissions needs that: TRACK twice would otherwise equal
 * TRACK and MESSAGE.
 */
export const permissionList = v.pipe(v.array(v.picklist(sharedPermissions)), v.check(areUnique));

/** In whatever order. */
export const areSamePermissions = (some: readonly SharedPermission[], others: readonly SharedPermission[]) =>
  some.length === others.length && some.every((code) => others.includes(code));

/**
 * CATEGORIES is left out on purpose of the type: sharedSummary skips a code without a word.
 */
const short: Partial<Record<SharedPermission, string>> = {
  BOOK_NOW: 'Book',
  SCHEDULE: 'Schedule',
  TRACK: 'Track',
  MESSAGE: 'Message',
  NOTIFICATIONS: 'Notifications',
  RECEIPTS: 'Receipts',
};
/**
 * Walks the table's order, not the argument's.
 */
export const sharedSummary = (permissions: readonly SharedPermission[]): string =>
  sharedPermissions.flatMap((code) => (permissions.includes(code) ? (short[code] ?? []) : [])).join(' · ');
