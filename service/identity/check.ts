/*
 * Takes riders' identity documents, holds them for review and carries out the decision.
 * submitDocument checks an upload, stores its images and leaves a PENDING entry; the handler given
 * to reviewed later settles that entry, drops the images and sets identityApproved on the user.
 * Decided entries stay in the submissions table, so a repeated submission id still finds its
 * answer, while the table of refusals holds the latest reason for identityReview.
 */
import { createHash } from 'node:crypto';
import { array, maxLength, object, picklist, pipe, regex, string, uuid } from 'valibot';
import { now } from '../core/clock.ts';
import { countUse, secondsLeft } from '../core/limits.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { dropFile, keepFile, table } from '../core/store.ts';
import { fitsType } from '../core/uploads.ts';
import { reviewed } from '../reviews.ts';
import type { User } from '../world.ts';
import { announceApproval } from './messages.ts';

/** The pages that each kind of document has, in their order. */
const partsOf = { ID_CARD: ['front', 'back'], ID_BOOK: ['photo'], PASSPORT: ['photo'] } as const;
const mostBytes = 4 * 1024 * 1024;
/**
 * In seconds, whereas now() counts milliseconds.
 */
const day = 86_400;

const Sent = object({
  submission_id: pipe(string(), uuid()),
  document_type: picklist(['ID_CARD', 'ID_BOOK', 'PASSPORT']),
  images: pipe(
    array(object({ part: string(), image_base64: pipe(string(), regex(/^[A-Za-z0-9+/]+=*$/)) })),
    maxLength(2),
  ),
});

type Submission = {
  id: string;
  user: string;
  type: keyof typeof partsOf;
  /** Gone once it is decided. */
  files: string[];
  /**
   * Hash of the type and images as sent, which tells a repeat from a different document under the
   * same id.
   */
  digest: string;
  status: 'PENDING' | 'APPROVED' | 'REJECTED';
  at: number;
};
const submissions = table<Submission>('identity documents');

/** What reviewers said of identities that they did not approve. */
const refusals = table<string | null>('refused identities');

/**
 * submitDocument refuses a second document while one waits, so a user has at most one PENDING
 * entry to find.
 */
const waitingOf = (user: User) =>
  submissions.values().find((each) => each.user === user.id && each.status === 'PENDING');
export const waitingDocuments = () => [...submissions.values()].filter(({ status }) => status === 'PENDING');

/** Where the check of this rider's identity stands. */
export const identityReview = (user: User) => ({
  id_review_status: user.identityApproved
    ? 'APPROVED'
    : waitingOf(user)
      ? 'PENDING'
      : refusals.has(user.id)
        ? 'REJECTED'
        : 'NOT_SUBMITTED',
  id_review_reason: waitingOf(user) ? null : (refusals.get(user.id) ?? null),
});

/** Takes a document for review. Sent again, as after a lost answer, it is still the same one. */
export function submitDocument(user: User, json: Record<string, unknown>) {
  const { submission_id: id, document_type: type, images } = read(Sent, json, 'ID_DOCUMENT_INVALID');
  const digest = createHash('sha256')
    .update(JSON.stringify([type, images]))
    .digest('hex');
  const known = submissions.get(id);
  if (known && (known.user !== user.id || known.digest !== digest))
    throw new Refusal(409, 'ID_SUBMISSION_CHANGED');
  // Comes before the checks on approval and waiting, or a repeat of an accepted upload would be
  // refused because of itself.
  if (known) return record(known);
  if (user.identityApproved) throw new Refusal(409, 'ID_SUBMISSION_CHANGED');
  if (waitingOf(user)) throw new Refusal(409, 'ID_REVIEW_PENDING');

  const parts = images.map(({ part }) => part);
  // Order counts: an ID card sent back first gives 'back,front', which does not match
  // 'front,back'.
  if (String(parts) !== String(partsOf[type])) throw new Refusal(400, 'ID_DOCUMENT_INVALID');
  const files = images.map(({ image_base64 }) => ({
    type: 'image/jpeg',
    bytes: Buffer.from(image_base64, 'base64'),
  }));
  if (files.some(({ bytes }) => bytes.length > mostBytes)) throw new Refusal(413, 'ID_DOCUMENT_TOO_LARGE');
  if (!files.every(fitsType)) throw new Refusal(400, 'ID_DOCUMENT_INVALID');

  const uses = `identity documents ${user.id}`;
  if (secondsLeft(uses, 10, day) > 0) throw new Refusal(429, 'ID_UPLOAD_LIMIT');
  // Counted after the checks, so repeats and refused uploads use up nothing.
  countUse(uses);
  const sent: Submission = {
    id,
    user: user.id,
    type,
    files: files.map(keepFile),
    digest,
    status: 'PENDING',
    at: now(),
  };
  submissions.set(id, sent);
  return record(sent);
}

export function findDocument(user: User, id: string | null) {
  const sent = submissions.get(id ?? '');
  if (sent?.user !== user.id) throw new Refusal(404, 'ID_DOCUMENT_NOT_FOUND');
  return record(sent);
}

const record = ({ id, status }: Submission) => ({ document: { id, status } });

reviewed('RIDER', 'identity', (user, approved, reason) => {
  const sent = waitingOf(user);
  // A decision may come with no document waiting; then only the approval and the reason change.
  if (sent) {
    for (const file of sent.files) dropFile(file);
    Object.assign(sent, { files: [], status: approved ? 'APPROVED' : 'REJECTED' });
  }
  if (approved) refusals.delete(user.id);
  else refusals.set(user.id, reason);
  // Must run before the next line overwrites the flag, so that approving an approved rider again
  // sends no second message.
  if (approved && !user.identityApproved) announceApproval(user);
  user.identityApproved = approved;
});
