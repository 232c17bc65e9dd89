import { beginAct } from '../../../core/act';
import type { Answer, ApiClient } from '../../../core/apiClient';
import { putSigned, readTarget, type Sendable } from '../../../core/signedUpload';
import { deleteFile, interruptedPhoto, pickDocument, pickPhoto } from '../../../platform/localFiles';
import type { LocalFile } from '../../../platform/picture';
import { keepSentPages } from '../sentPages';
import { type Place, whilePicking } from './pendingPick';

/** What the driver photographed or chose, ready to be sent. */
export type OnboardingFile = Sendable & { fileName: string; size?: number };

let open: Place | null = null;
const held = new Set<string>();
const sending = new Set<string>();

/**
 * Begins a step, and gives the function that ends it: what was photographed or chosen in it, and lies in the phone's
 * cache, goes with it, or as soon as it is sent.
 */
export function beginStep(place: Place): () => void {
  open = place;
  return () => {
    if (open === place) open = null;
    for (const uri of held) if (!sending.has(uri)) deleteFile(uri);
    held.clear();
  };
}

export const keepUntilStepEnds = (uri: string) => void held.add(uri);

/** A file that arrives after its step has closed is deleted at once. */
export async function hold<F extends LocalFile>(arriving: Promise<F | null>): Promise<F | null> {
  const place = open;
  const file = await arriving;
  if (file && place === open) held.add(file.uri);
  else if (file) deleteFile(file.uri);
  return place === open ? file : null;
}

async function keep(arriving: Promise<LocalFile | null>, unnamed: string): Promise<OnboardingFile | null> {
  const file = await hold(
    arriving.catch(() => {
      throw new Error('UPLOAD_REQUEST_INVALID');
    }),
  );
  if (!file) return null;
  const { fileName, mimeType } = file;
  return { ...file, fileName: fileName || unnamed, mimeType: mimeType || mimeFromName(fileName) };
}

/** A PDF or an image from the phone's files; null when none was chosen. */
export const chooseFile = () => keep(whilePicking(open, pickDocument), `upload-${Date.now()}`);

/** A photo from the phone's library. */
export const chooseImageFile = () => keep(whilePicking(open, pickPhoto), unnamedPhoto());

/** The photo that was being picked from there when Android ended the app, if it was saved. */
export const takeInterruptedPhoto = () => keep(interruptedPhoto(true), unnamedPhoto());

const unnamedPhoto = () => `vehicle-photo-${Date.now()}.jpg`;

/** For a file whose picker didn't say what it is. */
export function mimeFromName(fileName: string): string {
  const [, ending = ''] = /\.(pdf|png|heic|heif)$/.exec(fileName.toLowerCase()) ?? [];
  if (!ending) return 'image/jpeg';
  return ending === 'pdf' ? 'application/pdf' : `image/${ending}`;
}

export async function putSignedFile(upload: unknown, file: OnboardingFile): Promise<void> {
  const target = readTarget(upload);
  if (!target) throw new Error('SIGNED_UPLOAD_URL_MISSING');
  // Said before a slow line has carried it all.
  if (file.size && target.max_bytes && file.size > target.max_bytes) throw new Error('FILE_TOO_LARGE');
  const status = await putSigned(target, file);
  if (status === 413) throw new Error('FILE_TOO_LARGE');
  if (status < 200 || status > 299) throw new Error(`SIGNED_UPLOAD_FAILED:${status}`);
}

export type UploadKind = 'SELFIE' | 'DRIVER_DOCUMENT' | 'VEHICLE_DOCUMENT';
export type UploadDetails = Readonly<Record<string, string | number | null>>;

/** Sends a file and has it recorded as a document of the application; `details` are what that kind brings along. */
export async function uploadOnboardingFile(
  api: ApiClient,
  kind: UploadKind,
  documentType: string,
  file: OnboardingFile,
  details: UploadDetails = {},
) {
  const act = beginAct(api);
  const place = open;
  const what = { kind, document_type: documentType };
  const named = { mime_type: file.mimeType, file_name: file.fileName };
  const { vehicle_id, document_group_id: group } = details;
  sending.add(file.uri);
  try {
    if (group) await keepSentPages(String(group));
    const { upload } = await api.request('/v1/driver/onboarding/uploads/sign', 'POST', {
      ...what,
      ...named,
      ...(vehicle_id ? { vehicle_id } : {}),
    });
    await putSignedFile(upload, file);
    // That may have taken minutes, and a file belongs to whoever sent it.
    act.check();
    // Whoever left may be sending other pages by now, which this one would replace.
    if (group && place !== open) throw new Error('UPLOAD_NOT_CONFIRMED');
    return await api.request('/v1/driver/onboarding/uploads/complete', 'POST', {
      ...what,
      storage_path: readTarget(upload)?.path,
      ...named,
      ...details,
    });
  } finally {
    sending.delete(file.uri);
    if (place !== open) deleteFile(file.uri);
  }
}

/** Where the answer to a preview call lets a stored file be looked at; empty when it doesn't. */
export function previewAddress({ preview }: Answer): string {
  const { url } = Object(preview);
  return typeof url === 'string' && url.startsWith('https://') ? url : '';
}
