import * as v from 'valibot';
import { sendFile } from '../../platform/files/localFiles';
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
/** Nobody hears how far a picture from memory has got, so it is given time for a line of two kilobytes a second. */
const pictureTime = ({ length }: string) => 30_000 + length / 2;
/** A file may take as long as it likes, but stand still only for so long: its last bytes may wait in the phone. */
const stillTime = 120_000;

type Watch = { signal?: AbortSignal; onMoved?: (bytes: number) => void };

/** Puts the bytes there, and gives the status of the answer: 0 when none came. */
export async function putSigned(
  { signed_url }: UploadTarget,
  { uri, mimeType, base64 }: Sendable,
  { signal, onMoved }: Watch = {},
): Promise<number> {
  if (base64) return putFile(signed_url, { base64, mimeType }, headers, pictureTime(base64)).catch(() => 0);
  const stop = new AbortController();
  const end = () => stop.abort();
  let timer = setTimeout(end, stillTime);
  signal?.addEventListener('abort', end);
  if (signal?.aborted) end();
  const moved = (bytes: number) => {
    clearTimeout(timer);
    timer = setTimeout(end, stillTime);
    onMoved?.(bytes);
  };
  return sendFile(
    signed_url,
    { uri },
    { 'Content-Type': mimeType, ...headers },
    { signal: stop.signal, onMoved: moved },
  )
    .catch(() => 0)
    .finally(() => {
      clearTimeout(timer);
      signal?.removeEventListener('abort', end);
    });
}
