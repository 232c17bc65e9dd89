import * as v from 'valibot';
import type { Act } from '../core/act';
import type { ApiClient } from '../core/apiClient';
import { ApiError } from '../core/apiError';
import { putFile } from '../core/putFile';
import type { Picture } from '../platform/picture';

export type Selfie = Picture & { fileName: string };

const target = v.looseObject({
  signed_url: v.pipe(v.string(), v.startsWith('https://')),
  path: v.pipe(v.string(), v.nonEmpty()),
});
export type UploadTarget = v.InferOutput<typeof target>;

/** The address that an answer gives for the photo. */
export function uploadTarget(given: unknown, missing: string): UploadTarget {
  const read = v.safeParse(target, given);
  if (!read.success) throw new ApiError(missing);
  return read.output;
}

/** A slow line needs a while for half a megabyte. */
const uploadTime = 90_000;

export async function uploadSignedFile({ signed_url }: UploadTarget, photo: Selfie): Promise<void> {
  const headers = { 'cache-control': 'max-age=3600', 'x-upsert': 'false' };
  const status = await putFile(signed_url, photo, headers, uploadTime).catch(() => 0);
  if (status === 413) throw new ApiError('SELFIE_TOO_LARGE', status);
  if (status < 200 || status > 299) throw new ApiError('SELFIE_UPLOAD_FAILED', status);
}

/** Makes sure that the driver who has just signed in has a selfie, and sends it again if it never arrived. */
export async function confirmSelfie(api: ApiClient, act: Act, selfie: Selfie | null): Promise<void> {
  try {
    await api.request('/v1/driver/onboarding/selfie/confirm', 'POST', {});
  } catch (failure) {
    if (!selfie) throw failure;
    act.check();
    const file = { kind: 'SELFIE', mime_type: selfie.mimeType, file_name: selfie.fileName };
    const { upload } = await api.request('/v1/driver/onboarding/uploads/sign', 'POST', file);
    const to = uploadTarget(upload, 'SIGNED_UPLOAD_URL_MISSING');
    await uploadSignedFile(to, selfie);
    act.check();
    await api.request('/v1/driver/onboarding/uploads/complete', 'POST', { ...file, storage_path: to.path });
  }
}
