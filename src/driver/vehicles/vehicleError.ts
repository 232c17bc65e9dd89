import { ApiError } from '../../core/apiError';
import { driverSectionTitle } from '../../core/records/accountSections';
import { friendlyPortalError } from '../portal/portalError';

export const vehiclesTitle = driverSectionTitle('vehicles');

const texts: Readonly<Record<string, string>> = {
  VEHICLE_DOCUMENTS_INCOMPLETE:
    'Upload every required document and all four vehicle photos before submitting.',
  VEHICLE_REVIEW_UNAVAILABLE:
    'Vehicle review is temporarily unavailable. Your existing uploads are preserved.',
  VEHICLE_ALREADY_REGISTERED: 'This registration is already linked to another vehicle account.',
  VEHICLE_NOT_FOUND:
    'This vehicle was removed from your account, perhaps on another phone. Go back to My Vehicles.',
  VEHICLE_YEAR_NOT_ELIGIBLE: 'This vehicle is too old to be driven with Vuro.',
  UPLOAD_REQUEST_INVALID: 'This file was not accepted. Check its expiry date, or choose another file.',
  DRIVER_MUST_BE_OFFLINE: 'Go offline before you change or remove the vehicle that you are driving.',
};

/** What the app itself finds wrong. */
const ownTexts: Readonly<Record<string, string>> = {
  UPLOAD_REQUEST_INVALID: 'Could not open your files or camera.',
  VEHICLE_HAS_NO_DRAFT:
    'Editing an existing vehicle must be submitted for reapproval. A new draft is available when adding a vehicle.',
};

/** What a failed action on a vehicle says. */
export function vehicleError(failure: unknown): string {
  if (failure instanceof ApiError) return texts[failure.code] ?? friendlyPortalError(failure);
  const { message, most } = Object(failure);
  if (message === 'FILE_TOO_LARGE')
    return `This file exceeds the upload limit (${Math.round((most ?? 20_971_520) / 1_048_576)} MB).`;
  return ownTexts[message] ?? friendlyPortalError(failure);
}
