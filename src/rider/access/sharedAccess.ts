import * as v from 'valibot';
import { areUnique, named, readAnswer, revision, time } from '../../core/answers';
import { isTierCode } from '../../trip/rideCatalogue';
import { permissionList } from './sharedPermissions';

export const sharedStateLabel = {
  PENDING: 'Pending approval',
  APPROVED: 'Approved',
  DECLINED: 'Declined',
  EXPIRED: 'Expired',
  REVOKED: 'Revoked',
  CANCELLED: 'Cancelled',
} as const;

const asked = {
  id: named(160),
  revision,
  /** The rider who asked. */
  requester: v.string(),
  recipientLabel: named(254),
  requestedAt: time,
  requested: permissionList,
};
/** A list of texts in which each counts once. */
const unique = (longest: number, most: number) =>
  v.pipe(
    v.array(named(longest)),
    v.maxLength(most),
    v.transform((texts) => [...new Set(texts)]),
  );

const approvedSchema = v.pipe(
  v.object({
    ...asked,
    state: v.literal('APPROVED'),
    ownerLabel: named(160),
    /** Who travels. */
    traveller: named(160),
    payingProfile: named(160),
    granted: permissionList,
    categories: v.pipe(
      unique(40, 20),
      v.transform((codes) => codes.filter(isTierCode)),
    ),
    /** Null where the access has no end. */
    validUntil: v.nullable(time),
    payment: v.optional(
      v.nullable(
        v.object({
          brand: v.picklist(['VISA', 'MASTERCARD', 'AMEX', 'OTHER']),
          last4: v.pipe(v.string(), v.regex(/^\d{4}$/)),
        }),
      ),
      null,
    ),
    tripIds: unique(160, 100),
  }),
  v.check(({ requested, granted }) => granted.every((code) => requested.includes(code))),
);
export type ApprovedAccess = v.InferOutput<typeof approvedSchema>;

export const accessSchema = v.variant('state', [
  approvedSchema,
  // Whatever else such a record says grants nothing, and isn't kept.
  v.object({ ...asked, state: v.picklist(['PENDING', 'DECLINED', 'EXPIRED', 'REVOKED', 'CANCELLED']) }),
]);
/** A request for access to somebody's business profile, or the access that came of it. */
export type SharedAccess = v.InferOutput<typeof accessSchema>;

const snapshotSchema = v.pipe(
  v.object({
    requester: v.string(),
    revision,
    serverTime: time,
    /** False while this rider can't share anybody's profile. */
    connected: v.boolean(),
    capabilities: v.object({ requests: v.boolean(), scan: v.boolean(), qr: v.boolean() }),
    records: v.pipe(
      v.array(accessSchema),
      v.check((records) => areUnique(records.map(({ id }) => id))),
    ),
  }),
  v.check(({ requester, records }) => records.every((record) => record.requester === requester)),
);
export type SharedSnapshot = v.InferOutput<typeof snapshotSchema>;

export function cleanSharedSnapshot(answer: unknown, owner: string): SharedSnapshot {
  const failure = () => new Error('Invalid shared profiles');
  const snapshot = readAnswer(snapshotSchema, answer, failure);
  if (snapshot.requester !== owner) throw failure();
  return snapshot;
}

/** Whether an access has run out, at a time that the service names. */
export const accessEnded = (record: SharedAccess, now: number): boolean =>
  record.state === 'APPROVED' && record.validUntil !== null && now >= Date.parse(record.validUntil);

/** Whether an access can be used now. `fresh` says that the list it stands on may be relied on. */
export const accessCurrent = (record: SharedAccess, fresh: boolean, now: number): record is ApprovedAccess =>
  fresh && record.state === 'APPROVED' && !accessEnded(record, now);
