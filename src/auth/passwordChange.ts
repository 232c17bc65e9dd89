import { ApiError } from '../core/apiError';

/** Whether the password may have changed although the call failed: then only the new password itself can tell. */
export const mayHaveChanged = (error: unknown) =>
  error instanceof ApiError &&
  (error.uncertain ||
    ['PASSWORD_CHANGED_SESSION_UNAVAILABLE', 'PASSWORD_CHANGED_SESSION_NOT_SAVED'].includes(error.code));
