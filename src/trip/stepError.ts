import { ApiError } from '../core/apiError';
import { errorMessage } from '../core/errorMessage';

/**
 * Why a driver's step failed. The usual text for somebody too far away suggests ending the ride early. That can't be
 * done at a pickup, with a parcel or on a shared ride.
 */
export const stepError = (error: unknown): string =>
  error instanceof ApiError && error.code === farCode ? tooFar : errorMessage(error);

const farCode = 'DRIVER_TOO_FAR_FROM_STOP';
const tooFar = 'You are too far away. Move closer to the address, then try again.';
const farTexts = [tooFar, errorMessage(new ApiError(farCode))];

/** Whether a driver reads that they are too far away for a step. */
export const saysTooFar = (text: string) => farTexts.includes(text);
