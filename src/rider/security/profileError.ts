import { ApiError } from '../../core/apiError';
import { errorMessage } from '../../core/errorMessage';

const texts: Readonly<Record<string, string>> = {
  PROFILE_SETUP_UNAVAILABLE: 'Profile setup could not be loaded. Check your connection and try again.',
  PROFILE_STORAGE_UNAVAILABLE: 'Your photo could not be saved securely. Please try again.',
  PROFILE_PHOTO_TOO_LARGE: 'This photo is too large. Retake it and try again.',
  PROFILE_PHOTO_INVALID: 'This photo could not be read. Please retake it.',
  PROFILE_PHOTO_REJECTED: 'Your photo needs to be retaken. Follow the guidance shown below.',
  PROFILE_PHOTO_CHANGED: 'A newer photo is saved. Refresh to see your current profile.',
  PROFILE_DEVICE_RECOVERY_REQUIRED:
    'Your account is linked to another phone. Recover access before replacing it.',
  PROFILE_DEVICE_CHALLENGE_EXPIRED: 'Device setup expired. Try again to open a new security prompt.',
  PROFILE_DEVICE_PROOF_INVALID: 'Device binding could not be confirmed. Try again or recover your device.',
  PROFILE_RECOVERY_ALREADY_PENDING: 'Verify your account email to recover access on this phone.',
  PROFILE_RECOVERY_ALREADY_REVIEWED: 'This recovery request has already changed. Refresh your saved setup.',
  PROFILE_RECOVERY_STALE:
    'The linked phone has changed. Refresh your saved setup before requesting recovery.',
  PROFILE_RECOVERY_NOT_FOUND: 'This recovery request could not be found. Refresh your saved setup.',
  PROFILE_DEVICE_NOT_REGISTERED:
    'No previous phone is linked. Continue with your profile setup on this phone.',
  PROFILE_PHOTO_REQUIRED: 'Save your profile photo before enabling device security.',
  PROFILE_EMAIL_REQUIRED: 'Confirm your email before securing your profile.',
  CONNECTION_INTERRUPTED: 'Connection interrupted. Your saved photo is kept. Retry to check what was saved.',
};

/** The text that riders read for a failure of their secure profile. */
export function profileError(error: unknown): string {
  const known = error instanceof ApiError && Object.hasOwn(texts, error.code) ? texts[error.code] : '';
  const own = error instanceof Error ? errorMessage(error) : '';
  return known || own || 'Setup could not be completed. Please try again.';
}
