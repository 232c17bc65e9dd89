import type { Answer, ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { isStoredPhoto } from '../../core/photoAddress';
import { readTarget } from '../../core/sending/signedUpload';
import { within } from '../../core/within';
import type { Delivery, HeldFile } from './fileDesk';

export type DocumentKind = 'SELFIE' | 'DRIVER_DOCUMENT' | 'VEHICLE_DOCUMENT';
export type DocumentDetails = Readonly<Record<string, string | number | null>>;

const path = '/v1/driver/onboarding/uploads';

/** A file that becomes a document of the driver or of a vehicle; `details` are what its type brings along. */
export function documentDelivery(
  api: ApiClient,
  kind: DocumentKind,
  type: string,
  file: HeldFile,
  details: DocumentDetails = {},
): Delivery {
  const what = { kind, document_type: type };
  const named = { mime_type: file.mimeType, file_name: file.fileName };
  const { vehicle_id } = details;
  return {
    file,
    as: JSON.stringify([what, details]),
    sign: () =>
      api.request(`${path}/sign`, 'POST', { ...what, ...named, ...(vehicle_id ? { vehicle_id } : {}) }),
    record: (storage_path) =>
      api.request(`${path}/complete`, 'POST', { ...what, storage_path, ...named, ...details }),
  };
}

/** Fails if the file would go anywhere but to VURO's own storage. */
export async function ownAddress(signing: Promise<Answer>): Promise<Answer> {
  const answer = await signing;
  if (!isStoredPhoto(readTarget(answer.upload)?.signed_url)) throw new Error('INVALID_UPLOAD_URL');
  return answer;
}

/** From where a stored document can be looked at for a few minutes. */
export const documentAddress = async (api: ApiClient, scope: DocumentKind, id: string): Promise<string> =>
  previewAddress(await api.request(`${path}/preview`, 'POST', { scope, document_id: id }));

/** The address at which a stored file can be looked at. Fails if that isn't VURO's own storage. */
export function previewAddress({ preview }: Answer): string {
  const { url } = Object(preview);
  if (!isStoredPhoto(url)) throw new Error('INVALID_DOCUMENT_LINK');
  return url;
}

/** The type under which a file is stored. Only the head of the answer is read. */
export async function storedType(address: string): Promise<string> {
  const stop = new AbortController();
  try {
    const answer = fetch(address, { signal: stop.signal, headers: { 'Cache-Control': 'no-store' } });
    const { headers } = await within(15_000, answer, () => {
      throw new ApiError('CONNECTION_INTERRUPTED');
    });
    return headers.get('Content-Type') ?? '';
  } finally {
    stop.abort();
  }
}
