import { ApiError } from '../../core/apiError';
import { useAction } from '../../core/useAction';

const texts: Readonly<Record<string, string>> = {
  CONNECTION_INTERRUPTED:
    'Your connection was interrupted. Your saved information is still available. Please try again.',
  DRIVER_APPLICATION_INCOMPLETE: 'Complete the highlighted required sections before continuing.',
  LICENCE_DETAILS_INVALID: 'Check the licence and PrDP details before saving.',
  VEHICLE_DETAILS_INVALID: 'Check the vehicle details before saving.',
  VEHICLE_YEAR_NOT_ELIGIBLE: 'This vehicle year is not eligible for the selected category.',
  UPLOAD_REQUEST_INVALID: 'This file could not be prepared for upload. Choose the file again.',
  UPLOAD_NOT_CONFIRMED:
    'The upload could not be confirmed. Your form details are still here, so you can retry.',
  DOCUMENT_NOT_FOUND:
    'This document was replaced, perhaps on another phone. Go back and open this step again to see the new one.',
  FILE_TOO_LARGE: 'This file is too large to send. Choose a smaller one, or capture the document instead.',
  INVALID_DOCUMENT_GROUP_ID: 'We couldn’t group these document pages. Please try saving again.',
  DRIVER_ONBOARDING_UNAVAILABLE: 'We couldn’t save that onboarding item. Please try again.',
  INVALID_DRIVER_DOCUMENT_TYPE: 'This document type is not supported.',
  INVALID_VEHICLE_DOCUMENT_TYPE: 'This vehicle document type is not supported.',
  DRIVER_VEHICLE_NOT_FOUND: 'Save your vehicle details before uploading this document.',
  INSPECTION_ISSUE_DATE_REQUIRED: 'Enter the inspection issue date.',
  INSPECTION_NOT_RECENT_ENOUGH:
    'The inspection must have been issued within Vuro’s onboarding inspection period.',
  OPERATING_LICENCE_SUBMISSION_TYPE_REQUIRED: 'Choose whether you are submitting a licence or a receipt.',
  INVOICE_ISSUER_REQUIRED_FIELDS_MISSING: 'Complete the required invoice issuer details.',
  VALID_PROOF_OF_ADDRESS_REQUIRED: 'Upload proof of address before continuing.',
  INVALID_BILLING_EMAIL: 'Enter a valid invoice email address.',
  PAYOUT_ACCOUNT_DETAILS_INVALID:
    'Check your bank account details. The universal branch code must contain exactly six digits.',
  INVALID_PAYOUT_ACCOUNT_TYPE: 'Choose a supported bank account type.',
  PAYOUT_SECURE_STORAGE_NOT_CONFIGURED:
    'Secure payout storage is not available yet. Please try again after the service is configured.',
  SAFETY_BRIEFING_REQUIRED: 'Complete all five safety briefing cards before starting the assessment.',
  SAFETY_REVIEW_TIME_REQUIRED: 'Complete the required safety review before retrying the assessment.',
  ASSESSMENT_ANSWER_INVALID: 'Choose an answer before submitting.',
  ASSESSMENT_ATTEMPT_NOT_ACTIVE: 'This assessment attempt is no longer active. Start a fresh attempt.',
  REVIEW_CARD_REQUIRED: 'Review the required safety card before continuing.',
  EMAIL_VERIFICATION_REQUIRED: 'Verify your email before continuing your Driver application.',
};

/** What a failed step of the application says. Its own codes arrive as the message of a plain error. */
export function friendlyError(error: unknown): string {
  const code = error instanceof ApiError ? error.code : error instanceof Error ? error.message : '';
  if (code.startsWith('SIGNED_UPLOAD_FAILED'))
    return 'We couldn’t save that file. Check your connection and try again.';
  return Object.hasOwn(texts, code)
    ? (texts[code] as string)
    : 'We couldn’t complete that action. Your saved information is still available, so please try again.';
}

/** What a step does at a press of its button: one thing at a time, and a failure says what the application says. */
export const useStepAction = () => useAction({ text: friendlyError });
