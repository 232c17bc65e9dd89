import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import type { Delivery, HeldFile } from '../../files/fileDesk';
import { friendlyPortalError } from '../portalError';

const path = '/v1/driver/portal/profile-image';

/** Sends a photo that is to take the place of the approved one. */
export const photoDelivery = (api: ApiClient, file: HeldFile): Delivery => ({
  file,
  as: 'display photo',
  sign: () => api.request(`${path}/sign`, 'POST', { file_name: file.fileName, mime_type: file.mimeType }),
  async record(storage_path) {
    const answer = await api.request(path, 'POST', { storage_path });
    // As good as a refusal: the next attempt sends the photo anew.
    if (answer.submitted_for_review !== true) throw new ApiError('PHOTO_NOT_SUBMITTED', 409);
    return answer;
  },
});

const texts: Readonly<Record<string, string>> = {
  PHOTO_MISSING: 'Choose a photo first.',
  FILE_TOO_LARGE: 'Choose an image smaller than 20 MB.',
  UPLOAD_REQUEST_INVALID: 'Could not open the camera or photo library. Try again.',
};

/** What a failed change of the account says. The files' own failures are plain errors. */
export const changeError = (error: unknown): string =>
  texts[error instanceof ApiError ? '' : Object(error).message] ?? friendlyPortalError(error);
