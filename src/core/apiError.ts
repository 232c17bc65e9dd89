/** The failure of a backend call, or of the check of its answer. Its text for people comes from `errorMessage`. */
export class ApiError extends Error {
  readonly code: string;
  /** HTTP status; 0 when no answer came or the failure is this phone's own. */
  readonly status: number;
  /** A write that may have taken effect although the call failed. */
  readonly uncertain: boolean;
  /** How long the server asks to wait, at most an hour. */
  readonly retryAfterSeconds: number;

  constructor(code: string, status = 0, { uncertain = false, retryAfterSeconds = 0 } = {}) {
    super(code);
    this.name = 'ApiError';
    this.code = code;
    this.status = status;
    this.uncertain = uncertain;
    this.retryAfterSeconds = retryAfterSeconds;
  }
}

/** No answer came to a write, which may have taken effect. */
export const lostAnswer = () => new ApiError('CONNECTION_INTERRUPTED', 0, { uncertain: true });

/** An answer came to a write, but doesn't tell what became of it. */
export const unclearAnswer = (code = 'INVALID_SERVER_RESPONSE') =>
  new ApiError(code, 200, { uncertain: true });

/** Whether only the answer may have been lost: the write may have taken effect although the call failed. */
export const wasLost = (error: unknown): boolean => error instanceof ApiError && error.uncertain;

/** Whether a call was refused with this status, by the server or by the client on its behalf. */
export function hasStatus(error: unknown, status: number): error is ApiError {
  return error instanceof ApiError && error.status === status;
}

/**
 * The service certainly said no: nothing came of the request, which may be changed, dropped, or made anew. "Too many
 * requests" refuses only this attempt: where the same request was `sentBefore`, the earlier one may have arrived.
 */
export const isRefusal = (error: unknown, { sentBefore = true } = {}): error is ApiError =>
  error instanceof ApiError &&
  !error.uncertain &&
  // Some refusals come with the status 200 and `ok: false`.
  error.status >= 200 &&
  error.status < 500 &&
  !(sentBefore ? [401, 408, 429] : [401, 408]).includes(error.status);
