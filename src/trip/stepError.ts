import { ApiError } from '../core/apiError';
import { errorMessage } from '../core/errorMessage';

/**
 * What a driver reads for a step that failed where nothing can be ended elsewhere: at a pickup, with a parcel, and with
 * several riders.
 */
export const stepError = (error: unknown): string =>
  error instanceof ApiError && error.code === 'DRIVER_TOO_FAR_FROM_STOP'
    ? 'You are too far away. Move closer to the address, then try again.'
    : errorMessage(error);
