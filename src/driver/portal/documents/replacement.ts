import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { driverSectionTitle } from '../../../core/records/accountSections';
import { parseDate } from '../../../ui/formats/days';
import { ownAddress } from '../../files/documents';
import type { Delivery, HeldFile } from '../../files/fileDesk';
import { isAccepted, isTooLarge } from '../../files/fileRules';
import { friendlyPortalError } from '../portalError';
import type { Replaceable } from './documentRecords';
import { documentDay } from './documentTag';

export const documentsTitle = driverSectionTitle('portal-documents');

/** What keeps a replacement from being sent; empty when nothing does. */
export function replacementProblem(type: Replaceable, file: HeldFile, expires: string): string {
  const photo = type === 'PROFILE_PHOTO';
  if (!isAccepted(file, photo)) return 'Choose a supported PDF or image file. Photos must be images.';
  if (isTooLarge(file)) return tooLarge;
  if (!photo && (Number.isNaN(parseDate(expires)) || expires < documentDay()))
    return 'Enter a valid future expiry date (YYYY-MM-DD).';
  return '';
}
const tooLarge = 'Choose a file smaller than 20 MB.';

/** Sends a new document. Until it is approved, the old one counts. */
export function replacementDelivery(
  api: ApiClient,
  type: Replaceable,
  file: HeldFile,
  expires: string,
): Delivery {
  const named = { file_name: file.fileName, mime_type: file.mimeType };
  // The file store knows only some of the kinds.
  const document_type = type === 'CRIMINAL_SCREENING' ? type : 'OTHER';
  return {
    file,
    as: `${type} ${expires}`,
    sign: () =>
      ownAddress(
        api.request('/v1/driver/onboarding/uploads/sign', 'POST', {
          kind: 'DRIVER_DOCUMENT',
          document_type,
          ...named,
        }),
      ),
    async record(storage_path) {
      const answer = await api.request('/v1/driver/portal/phase/documents/submit', 'POST', {
        document_type: type,
        storage_path,
        ...named,
        ...(type === 'PROFILE_PHOTO' ? {} : { expires_at: expires }),
      });
      if (!answer.confirmed) throw new Error('SUBMISSION_UNCONFIRMED');
      return answer;
    },
  };
}

/** What a failure says while a replacement is chosen or sent. */
export function replacementError(failure: unknown): string {
  if (failure instanceof ApiError) return friendlyPortalError(failure);
  const { message = '' } = Object(failure);
  if (message === 'UPLOAD_REQUEST_INVALID') return 'Could not open your files or camera. Try again.';
  if (message === 'FILE_TOO_LARGE') return tooLarge;
  if (String(message).startsWith('SIGNED_UPLOAD_FAILED'))
    return 'Upload failed. Your document was not confirmed. You can retry.';
  return friendlyPortalError(failure);
}
