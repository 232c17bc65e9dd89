/*
 * Keeps the papers that a driver sends anew, beside the documents of the application and without
 * changing those. submitReplacement puts a paper on the driver's list, decideReplacement approves
 * or rejects it, and papersOf merges the list with the application and a waiting photo into one
 * view. For each type the list holds at most one approved paper and one that is waiting or
 * rejected. Whenever a paper leaves the list, its file is dropped as well.
 */
import { picklist } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { dropFile, readFile, table } from '../core/store.ts';
import { takeUpload } from '../core/uploads.ts';
import * as fields from '../fields.ts';
import type { User } from '../world.ts';
import { type Review, unreviewed } from './application.ts';
import { newPhotoOf, submitPhoto } from './displayPhoto.ts';
import { fileName } from './documents.ts';
import { onFile } from './onFile.ts';

const types = ['PRDP', 'CRIMINAL_SCREENING'] as const;
/**
 * Derived from the list that picklist checks against, so a type added there is accepted and typed
 * at once.
 */
export type Replaced = (typeof types)[number];

/** A paper that a driver who drives sent anew. The approved one counts until this one is approved. */
export type Replacement = Review & {
  id: string;
  document_type: Replaced;
  file: string;
  file_name: string;
  mime_type: string;
  uploaded_at: string;
  expires_at: string;
};

const replacements = table<Replacement[]>('replaced papers');
export const replacementsOf = (driver: User): readonly Replacement[] => replacements.get(driver.id) ?? [];

/** Sent again after a lost answer, it is the same paper. */
export function submitReplacement(driver: User, json: Record<string, unknown>) {
  // Has to come before the type is read: a photo is not among `types` and would be refused. It
  // also needs neither a file name nor an expiry date.
  if (json.document_type === 'PROFILE_PHOTO') return void submitPhoto(driver, json.storage_path);
  const document_type = read(picklist(types), json.document_type, 'INVALID_DRIVER_DOCUMENT_TYPE');
  const file_name = read(fileName, json.file_name, 'UPLOAD_REQUEST_INVALID');
  const expires_at = read(fields.expiry, json.expires_at, 'UPLOAD_REQUEST_INVALID');
  // Cuts off the driver's id and the one character after it: for the driver `u1`, `u1/abc` gives
  // `abc`. The same path therefore gives the same id, by which a repeat is recognised.
  const id = String(json.storage_path).slice(driver.id.length + 1);
  const sent = replacementsOf(driver);
  // Stands before takeUpload, so that a repeated request neither takes the upload again nor ends
  // in the 409 below.
  if (sent.some((each) => each.id === id)) return;
  const file = takeUpload(driver.id, json.storage_path);
  if (!file) throw new Refusal(409, 'UPLOAD_NOT_CONFIRMED');
  const mime_type = readFile(file)?.type ?? '';
  const paper = {
    ...unreviewed,
    id,
    document_type,
    file,
    file_name,
    mime_type,
    uploaded_at: timestamp(),
    expires_at,
  };
  // A new paper pushes out the waiting or rejected one of its type but never the approved one.
  // From PRDP APPROVED and PRDP REJECTED, a new PRDP leaves the approved one and itself.
  const given = (other: Replacement) => other.document_type === document_type && other.status !== 'APPROVED';
  for (const other of sent.filter(given)) dropFile(other.file);
  replacements.set(driver.id, [...sent.filter((other) => !given(other)), paper]);
}

/** Decides about what waits; false where nothing does. */
export function decideReplacement(driver: User, type: string, approved: boolean, reason: string | null) {
  const sent = replacementsOf(driver);
  // There is one candidate at most, since submitReplacement removes an earlier waiting paper of
  // the same type.
  const paper = sent.find(({ document_type, status }) => document_type === type && status === 'UPLOADED');
  if (!paper) return false;
  Object.assign(paper, { status: approved ? 'APPROVED' : 'REJECTED', review_note: approved ? null : reason });
  // After a rejection the list stays as it is: the approved paper goes on counting, and the
  // rejected one keeps its note until another is sent.
  if (!approved) return true;
  // Only an approval retires the paper that counted before. `other !== paper` compares the objects
  // themselves, so both must come from the same `sent`.
  const old = (other: Replacement) => other.document_type === type && other !== paper;
  for (const other of sent.filter(old)) dropFile(other.file);
  replacements.set(
    driver.id,
    sent.filter((other) => !old(other)),
  );
  const { licence } = onFile(driver);
  // The permit's expiry date is also held with the licence details, and has to follow the new
  // paper. A criminal screening has no such date there.
  if (paper.document_type === 'PRDP' && licence) licence.prdp_expiry = paper.expires_at;
  return true;
}

/** All of a driver's own papers, the approved ones first. */
export function papersOf(driver: User) {
  const { documents, licence } = onFile(driver);
  const sent = replacementsOf(driver);
  // Only an approved replacement hides the document from the application; one that waits or was
  // rejected is listed beside it.
  const replaced = (type: Replaced) =>
    sent.some(({ document_type, status }) => document_type === type && status === 'APPROVED');
  // `type` is what to look for and `as` the name to list it under, so one licence card can appear
  // twice, each time with its own expiry date.
  const first = (type: string, as: string, expires_at: string | null) =>
    documents
      .filter(({ document_type }) => document_type === type)
      .map((document) => ({ ...document, document_type: as, expires_at }));
  return [
    ...sent.filter(({ status }) => status === 'APPROVED'),
    ...first('DRIVER_LICENCE', 'DRIVER_LICENCE', licence?.driver_licence_expiry ?? null),
    // The permit stands on the licence card until it is sent by itself.
    ...(replaced('PRDP') ? [] : first('DRIVER_LICENCE', 'PRDP', licence?.prdp_expiry ?? null)),
    ...(replaced('CRIMINAL_SCREENING') ? [] : first('CRIMINAL_SCREENING', 'CRIMINAL_SCREENING', null)),
    ...sent.filter(({ status }) => status !== 'APPROVED'),
    ...photoOf(driver),
  ];
}

/** The photo that is to replace the approved one, which stands in the driver's account. */
function photoOf(driver: User) {
  const photo = newPhotoOf(driver);
  if (!photo) return [];
  return [
    {
      ...photo,
      document_type: 'PROFILE_PHOTO',
      file_name: 'Driver photo',
      mime_type: readFile(photo.file)?.type ?? '',
      expires_at: null,
    },
  ];
}
