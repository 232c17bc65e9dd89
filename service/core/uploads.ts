import { randomBytes, randomUUID, timingSafeEqual } from 'node:crypto';
import { now } from './clock.ts';
import { Refusal } from './refusal.ts';
import { dropFile, keepFile, type StoredFile, table } from './store.ts';

type Upload = { owner: string; secret: string; type: string; most: number; until: number; file?: string };

const uploads = table<Upload>('uploads');

/** How the bytes of each accepted kind of file begin; a name and a header prove nothing. */
const beginnings: Record<string, RegExp> = {
  'image/jpeg': /^\xff\xd8\xff/,
  'image/png': /^\x89PNG\r\n/,
  'image/webp': /^RIFF.{4}WEBP/s,
  'image/heic': /^.{4}ftyp/s,
  // Some scanners write other things before it.
  'application/pdf': /%PDF-/,
};

export function isPicture(type: unknown): type is string {
  return typeof type === 'string' && type.startsWith('image/') && type in beginnings;
}

export function fitsType({ type, bytes }: StoredFile): boolean {
  return beginnings[type]?.test(bytes.subarray(0, 1024).toString('latin1')) ?? false;
}

/** An address that takes the raw bytes of one file without a token, for two hours. */
export function signUpload(origin: string, owner: string, type: string, most = 10_000_000) {
  const id = randomUUID();
  const secret = randomBytes(24).toString('base64url');
  uploads.set(id, { owner, secret, type, most, until: now() + 2 * 3_600_000 });
  return { signed_url: `${origin}/uploads/${id}/${secret}`, path: `${owner}/${id}`, max_bytes: most };
}

/** Sent twice, the bytes replace themselves: a phone that lost the answer may simply try again. */
export function receiveUpload(id: string, secret: string, { type, bytes }: StoredFile) {
  const upload = uploads.get(id);
  const fits =
    upload?.secret.length === secret.length &&
    timingSafeEqual(Buffer.from(upload.secret), Buffer.from(secret));
  if (!upload || !fits || upload.until < now()) throw new Refusal(403, 'UPLOAD_ADDRESS_EXPIRED');
  if (type !== upload.type || !fitsType({ type, bytes })) throw new Refusal(415, 'FILE_TYPE_NOT_ACCEPTED');
  if (bytes.length > upload.most) throw new Refusal(413, 'FILE_TOO_LARGE');
  if (upload.file) dropFile(upload.file);
  upload.file = keepFile({ type, bytes });
}

/** The file that was sent to one of the owner's addresses, from now on the caller's to keep. */
export function takeUpload(owner: string, path: unknown): string | undefined {
  const id = typeof path === 'string' && path.startsWith(`${owner}/`) ? path.slice(owner.length + 1) : '';
  const file = uploads.get(id)?.file;
  if (file) uploads.delete(id);
  return file;
}
