import type { Act } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { putSigned, readTarget, type UploadTarget } from '../../core/sending/signedUpload';
import type { Picture } from '../../platform/files/picture';

export type Selfie = Picture & { fileName: string };

/** The address that an answer gives for the photo. */
export function uploadTarget(given: unknown, missing: string): UploadTarget {
  const target = readTarget(given);
  if (!target) throw new ApiError(missing);
  return target;
}

export async function uploadSignedFile(target: UploadTarget, photo: Selfie): Promise<void> {
  const status = await putSigned(target, photo);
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
