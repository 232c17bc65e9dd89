import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { ownAddress } from '../../files/documents';
import type { Delivery, HeldFile } from '../../files/fileDesk';
import { isImage, isTooLarge } from '../../files/fileRules';
import { friendlyPortalError } from '../portalError';

const path = '/v1/driver/portal/profile-image';

/** Sends a photo that is to take the place of the approved one. */
export const photoDelivery = (api: ApiClient, file: HeldFile): Delivery => ({
  file,
  as: 'display photo',
  sign: () =>
    ownAddress(api.request(`${path}/sign`, 'POST', { file_name: file.fileName, mime_type: file.mimeType })),
  async record(storage_path) {
    const answer = await api.request(path, 'POST', { storage_path });
    if (answer.submitted_for_review !== true) throw new Error('PHOTO_NOT_SUBMITTED');
    return answer;
  },
});

const tooLarge = 'Choose an image smaller than 20 MB.';
/** Why a photo can't be sent; empty when it can. */
export function photoProblem(photo: HeldFile): string {
  if (!isImage(photo)) return 'Choose a JPEG, PNG or HEIC image.';
  return isTooLarge(photo) ? tooLarge : '';
}

const texts: Readonly<Record<string, string>> = {
  PHOTO_MISSING: 'Choose a photo first.',
  FILE_TOO_LARGE: tooLarge,
  UPLOAD_REQUEST_INVALID: 'Could not open the camera or photo library. Try again.',
};

/** What a failed change of the account says. The files' own failures are plain errors. */
export const changeError = (error: unknown): string =>
  texts[error instanceof ApiError ? '' : Object(error).message] ?? friendlyPortalError(error);
