import * as v from 'valibot';
import { sendFile } from '../platform/localFiles';
import { putFile } from './putFile';

const target = v.looseObject({
  signed_url: v.pipe(v.string(), v.startsWith('https://')),
  path: v.pipe(v.string(), v.nonEmpty()),
  max_bytes: v.fallback(v.optional(v.number()), undefined),
});
/** Where the file store takes one file, without a token. */
export type UploadTarget = v.InferOutput<typeof target>;

/** The address that an answer gives for a file, or null. */
export function readTarget(given: unknown): UploadTarget | null {
  const read = v.safeParse(target, given);
  return read.success ? read.output : null;
}

/** A picture that lives in memory only, or a file in the app's cache. */
export type Sendable = { uri: string; mimeType: string; base64?: string };

const headers = { 'cache-control': 'max-age=3600', 'x-upsert': 'false' };
/** A slow line needs a while for half a megabyte. */
const pictureTime = 90_000;
/** And for a scanned document of ten. */
const fileTime = 600_000;

/** Puts the bytes there, and gives the status of the answer: 0 when none came. */
export async function putSigned({ signed_url }: UploadTarget, file: Sendable): Promise<number> {
  const { uri, mimeType, base64 } = file;
  if (base64) return putFile(signed_url, { base64, mimeType }, headers, pictureTime).catch(() => 0);
  const stop = new AbortController();
  const timer = setTimeout(() => stop.abort(), fileTime);
  return sendFile(signed_url, { uri }, { 'Content-Type': mimeType, ...headers }, stop.signal)
    .catch(() => 0)
    .finally(() => clearTimeout(timer));
}
