/** The failure of a backend call, or of the check of its answer. Its text for people comes from `errorMessage`. */
export class ApiError extends Error {
  readonly code: string;
  /** HTTP status; 0 when no answer came or the failure is this phone's own. */
  readonly status: number;
  /** A write that may have taken effect although the call failed. */
  readonly uncertain: boolean;
  /** How long the server asks to wait, at most an hour. */
  readonly retryAfterSeconds: number;

  constructor(code: string, status = 0, uncertain = false, retryAfterSeconds = 0) {
    super(code);
    this.name = 'ApiError';
    this.code = code;
    this.status = status;
    this.uncertain = uncertain;
    this.retryAfterSeconds = retryAfterSeconds;
  }
}

/** Whether a call was refused with this status, by the server or by the client on its behalf. */
export function hasStatus(error: unknown, status: number): error is ApiError {
  return error instanceof ApiError && error.status === status;
}

/** The call was answered with a no, and has changed nothing. */
export const wasRefused = (error: unknown): error is ApiError =>
  error instanceof ApiError && !error.uncertain && error.status >= 400 && error.status < 500;

/** The service may not have read this attempt: it says nothing about an earlier one. */
export const wasUnread = (error: unknown) =>
  error instanceof ApiError && [401, 408, 429].includes(error.status);

/** The service read this very request and said no. */
export const isRefusal = (error: unknown) => wasRefused(error) && !wasUnread(error);
