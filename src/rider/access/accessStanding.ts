import { accessEnded, type SharedAccess, sharedStateLabel } from './sharedAccess';

export const accessLabel = (record: SharedAccess, fresh: boolean, now: number): string => {
  if (accessEnded(record, now)) return 'Expired';
  return record.state === 'APPROVED' && !fresh ? 'Needs refresh' : sharedStateLabel[record.state];
};

const ended = 'This access or request has expired. No new shared actions are available.';
const texts: Record<SharedAccess['state'], string> = {
  PENDING: 'Waiting for the owner to approve. No access yet.',
  DECLINED: 'The owner declined this request. No access was granted.',
  REVOKED: 'New shared actions are blocked. Existing rides are not automatically cancelled.',
  EXPIRED: ended,
  CANCELLED: 'This access request was cancelled.',
  APPROVED: 'Refresh to check current permissions. Payment details and trip actions are hidden.',
};
/** Why a record gives no access now, in the list. */
export const noAccessNow = (record: SharedAccess, now: number): string =>
  accessEnded(record, now) ? ended : texts[record.state];

const warnings: Partial<Record<SharedAccess['state'], string>> = {
  PENDING: 'Your request is waiting for owner approval. No shared actions or payment details are available.',
  REVOKED:
    'Access has been revoked. New actions are blocked. Existing rides are not automatically cancelled; tracking and receipts require current authorisation.',
};
/** The same on the record's own page. */
export const noAccessWarning = (record: SharedAccess, now: number): string => {
  if (record.state === 'APPROVED' && !accessEnded(record, now))
    return 'Refresh access before viewing payment details or using trip permissions.';
  return (
    warnings[record.state] ??
    'This request does not grant access. Payment details and shared actions are unavailable.'
  );
};

export const notRefreshed =
  'Couldn’t refresh shared access. Your loaded requests are kept; refresh before using access.';
