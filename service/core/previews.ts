import { randomUUID } from 'node:crypto';
import { now, timestamp } from './clock.ts';
import { Refusal } from './refusal.ts';
import { readFile, type StoredFile } from './store.ts';

const minutes = 5;
const previews = new Map<string, { file: string; until: number }>();

/** An address from which a stored file can be shown for a few minutes, for whoever may see it now but not for ever. */
export function previewOf(origin: string, file: string) {
  for (const [token, { until }] of previews) if (until < now()) previews.delete(token);
  const token = randomUUID();
  const until = now() + minutes * 60_000;
  previews.set(token, { file, until });
  return { url: `${origin}/previews/${token}`, expires_at: timestamp(until) };
}

export function readPreview(token: string): StoredFile {
  const shown = previews.get(token);
  const file = shown && shown.until > now() ? readFile(shown.file) : undefined;
  if (!file) throw new Refusal(404, 'PREVIEW_EXPIRED');
  return file;
}
