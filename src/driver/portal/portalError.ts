const texts: Readonly<Record<string, string>> = {
  CONNECTION_INTERRUPTED:
    'The connection was interrupted. Your entries are still here. Reconnect and check your saved details before trying again.',
  DRIVER_PORTAL_UNAVAILABLE: 'Account information is temporarily unavailable. Try again.',
  DOCUMENT_NOT_FOUND:
    'This document was replaced, perhaps on another phone. Open this page again to see the new one.',
  VERIFIED_NAME_CHANGE_REQUIRES_SUPPORT:
    'Verified legal names require an identity review. Contact Vuro Support for help.',
  DISPLAY_NAME_MUST_MATCH_LEGAL_NAME: 'Choose a display name from your legal names.',
  LICENCE_DETAILS_INVALID: 'Check the licence number and expiry date (YYYY-MM-DD).',
  COMPANY_DETAILS_INVALID: 'Check the company name and email address.',
  INVOICE_ISSUER_DETAILS_INVALID: 'Check the issuer type, name and address.',
  PAYOUT_DETAILS_INVALID: 'Check the account information and six-digit branch code.',
  PAYOUT_SECURE_STORAGE_UNAVAILABLE: 'Secure bank-account storage is unavailable. No change was confirmed.',
  REAUTH_FAILED: 'Password confirmation failed.',
  REAUTH_REQUIRED: 'Enter your account password to reveal banking details.',
  REAUTH_RATE_LIMITED: 'Too many attempts. Try again later.',
  FULL_ACCOUNT_NUMBER_UNAVAILABLE:
    'The full number cannot be revealed for this saved account. You can enter the number again when editing.',
  PROFILE_IMAGE_NOT_CONFIRMED:
    'Your image could not be confirmed. Check your profile before uploading again.',
};

/** What a failed action of the driver's portal says. */
export function friendlyPortalError(error: unknown): string {
  const { code } = Object(error);
  return typeof code === 'string' && Object.hasOwn(texts, code)
    ? (texts[code] as string)
    : 'We could not complete that action. Please review your details and try again.';
}
