import { ApiError } from '../core/apiError';
import { errorMessage } from '../core/errorMessage';

/**
 * Why a driver's step failed. The usual text for somebody too far away suggests ending the ride early. That can't be
 * done at a pickup, with a parcel or on a shared ride.
 */
export const stepError = (error: unknown): string =>
  error instanceof ApiError && error.code === 'DRIVER_TOO_FAR_FROM_STOP'
    ? 'You are too far away. Move closer to the address, then try again.'
    : errorMessage(error);
