import { ApiError } from '../../core/apiError';
import { friendlyPortalError } from '../portal/portalError';

const texts: Readonly<Record<string, string>> = {
  VEHICLE_DOCUMENTS_INCOMPLETE:
    'Upload every required document and all four vehicle photos before submitting.',
  VEHICLE_REVIEW_UNAVAILABLE:
    'Vehicle review is temporarily unavailable. Your existing uploads are preserved.',
  VEHICLE_ALREADY_REGISTERED: 'This registration is already linked to another vehicle account.',
  VEHICLE_YEAR_NOT_ELIGIBLE: 'This vehicle is too old to be driven with Vuro.',
  VEHICLE_HAS_NO_DRAFT:
    'Editing an existing vehicle must be submitted for reapproval. A new draft is available when adding a vehicle.',
  DRIVER_MUST_BE_OFFLINE: 'Go offline before you change or remove the vehicle that you are driving.',
};

/** What a failed action on a vehicle says. */
export function vehicleError(failure: unknown): string {
  const { message, most } = Object(failure);
  const known = texts[failure instanceof ApiError ? failure.code : message];
  if (known) return known;
  if (message === 'UPLOAD_REQUEST_INVALID') return 'Could not open your files or camera.';
  if (message === 'FILE_TOO_LARGE')
    return `This file exceeds the upload limit (${Math.round((most ?? 20_971_520) / 1_048_576)} MB).`;
  return friendlyPortalError(failure);
}
