import { ApiError } from './apiError';
import { errorTexts } from './errorMessageTexts';

const cardPayment = 'We couldn’t safely confirm this card payment. Refresh its status before trying again.';

/** In place of a phone's own errors, which have a code and name functions and exceptions. */
const phoneFailed = 'Your phone could not do this. Try again, and if that doesn’t help, restart the app.';

/** The text that people read for a failure. A local check raises a plain error whose message is that text. */
export function errorMessage(error: unknown): string {
  if (!(error instanceof ApiError)) {
    if (error instanceof Error && 'code' in error && typeof error.code === 'string') return phoneFailed;
    return error instanceof Error ? error.message : 'Something went wrong. Please refresh.';
  }
  const { code } = error;
  if (/^PAYSTACK_(TRIP_)?LIVE_/.test(code)) return cardPayment;
  if (Object.hasOwn(errorTexts, code)) return errorTexts[code] as string;
  return `Unable to finish: ${code.toLowerCase().replaceAll('_', ' ')}. Refresh before retrying.`;
}
