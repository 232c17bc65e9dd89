import { maxLength, minLength, pipe, string } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { dropFile, readFile } from '../core/store.ts';
import { isPicture, signUpload, takeUpload } from '../core/uploads.ts';
import type { User } from '../world.ts';
import { applicationOf, type Document, reopen, unreviewed } from './application.ts';
import { type DocumentType, isDocumentType, kinds, type Scope } from './kinds.ts';

/** The kind of document that a call is about, which has to fit the vehicle that it is for. */
function asked(driver: User, json: Record<string, unknown>): DocumentType {
  const { kind, document_type: type, vehicle_id } = json;
  const vehicle = kind === 'VEHICLE_DOCUMENT';
  if (!vehicle && kind !== 'DRIVER_DOCUMENT') throw new Refusal(400, 'UPLOAD_REQUEST_INVALID');
  if (!isDocumentType(type) || kinds[type].scope !== kind)
    throw new Refusal(400, vehicle ? 'INVALID_VEHICLE_DOCUMENT_TYPE' : 'INVALID_DRIVER_DOCUMENT_TYPE');
  if (vehicle && (!vehicle_id || applicationOf(driver).vehicle?.id !== vehicle_id))
    throw new Refusal(409, 'DRIVER_VEHICLE_NOT_FOUND');
  return type;
}

/** Phones allow file names of up to 255 characters. */
export const fileName = pipe(string(), minLength(1), maxLength(255));
const nameOf = (json: Record<string, unknown>) => read(fileName, json.file_name, 'UPLOAD_REQUEST_INVALID');

export function signDocument(driver: User, json: Record<string, unknown>, origin: string) {
  asked(driver, json);
  nameOf(json);
  const type = json.mime_type;
  if (!isPicture(type) && type !== 'application/pdf') throw new Refusal(400, 'UPLOAD_REQUEST_INVALID');
  return { upload: signUpload(origin, driver.id, type) };
}

/** Records an upload. Asked again after a lost answer, it is the same document. */
export function completeDocument(driver: User, json: Record<string, unknown>) {
  const type = asked(driver, json);
  const details = readDetails(type, json);
  const file_name = nameOf(json);
  const { documents } = applicationOf(driver);
  const id = String(json.storage_path).slice(driver.id.length + 1);
  const known = documents.find((document) => document.id === id);
  if (known) return { document: documentRecord(known) };
  const file = takeUpload(driver.id, json.storage_path);
  if (!file) throw new Refusal(409, 'UPLOAD_NOT_CONFIRMED');
  const document: Document = {
    ...unreviewed,
    id,
    document_type: type,
    file,
    file_name,
    mime_type: readFile(file)?.type ?? '',
    uploaded_at: timestamp(),
    details,
  };
  const replaced = documents.filter((other) => takesPlaceOf(document, other));
  for (const other of replaced) dropFile(other.file);
  applicationOf(driver).documents = [...documents.filter((other) => !replaced.includes(other)), document];
  reopen(driver);
  return { document: documentRecord(document) };
}

/** How long ago an inspection may have been made. */
const inspectionDays = 365;

export function readDetails(type: DocumentType, json: Record<string, unknown>): Document['details'] {
  const details = read(kinds[type].details, json, kinds[type].refusal);
  const { issued_at } = details;
  if (typeof issued_at === 'string' && Date.parse(issued_at) < now() - inspectionDays * 86_400_000)
    throw new Refusal(400, 'INSPECTION_NOT_RECENT_ENOUGH');
  return details;
}

const identity: DocumentType[] = ['ID_DOCUMENT', 'PASSPORT'];
export const isIdentity = ({ document_type }: Document) => identity.includes(document_type);

/** The pages of one identity document stand side by side, as do the photos of the four sides of a vehicle. */
function takesPlaceOf(sent: Document, other: Document): boolean {
  if (isIdentity(sent) && isIdentity(other)) {
    const { document_group_id, page_number } = sent.details;
    const sameGroup = other.details.document_group_id === document_group_id;
    return !sameGroup || other.details.page_number === page_number;
  }
  return other.document_type === sent.document_type && other.details.photo_view === sent.details.photo_view;
}

/** A document of the driver's by its id, to be shown or changed. */
export function findDocument(driver: User, scope: unknown, id: unknown): Document {
  const found = applicationOf(driver).documents.find((document) => document.id === id);
  if (!found || kinds[found.document_type].scope !== (scope as Scope))
    throw new Refusal(404, 'DOCUMENT_NOT_FOUND');
  return found;
}

/** As the app reads it. */
export const documentRecord = ({ file, details, ...document }: Document) => ({ ...document, ...details });
