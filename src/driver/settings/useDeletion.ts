import { useState } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { type ApiError, isRefusal } from '../../core/apiError';
import { errorMessage } from '../../core/errorMessage';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { randomUUID } from '../../platform/crypto';
import { type DeletionRequest, reviewAnswer, submittedAnswer } from './deletion';

export type DeletionStep = 'review' | 'verify' | 'confirm' | 'submitted';

/** Each request goes out once under its id, so a plain no leaves nothing behind. */
const isRefused = (error: unknown): error is ApiError => isRefusal(error, false);
const isWrongPassword = ({ code }: ApiError) =>
  code === 'CURRENT_PASSWORD_INCORRECT' || code === 'ACCOUNT_VERIFICATION_FAILED';
function failureText(error: unknown) {
  if (!isRefused(error))
    return 'Request confirmation could not be verified. Check the request status before trying again. Do not submit a second request.';
  return isWrongPassword(error) ? 'The current password is incorrect.' : errorMessage(error);
}

export function useDeletion(api: ApiClient) {
  const review = usePolling(
    async () => readAnswer(reviewAnswer, await api.request('/v1/driver/phase10/deletion/review')),
    api.session?.user.id ?? '',
    60_000,
  );
  const [step, setStep] = useState<DeletionStep>('review');
  const [reason, setReason] = useState<string | null>(null);
  const [details, setDetails] = useState('');
  const [acknowledged, setAcknowledged] = useState(false);
  const [password, setPassword] = useState('');
  const [requestId, setRequestId] = useState<string | null>(null);
  const [submitted, setSubmitted] = useState<DeletionRequest | null>(null);
  // The last request may have arrived, and the backend hasn't said yet.
  const [open, setOpen] = useState(false);
  const { busy, error, run, setError } = useAction(undefined, failureText);

  const look = async () => {
    const now = await review.refresh();
    if (now) setOpen(false);
    return now?.deletion;
  };
  const send = () => {
    if (!acknowledged || !password || !requestId) return;
    void run(async () => {
      const body = {
        request_id: requestId,
        current_password: password,
        acknowledged: true,
        reason,
        details: details.trim() || null,
      };
      setPassword('');
      setOpen(true);
      try {
        const answer = await api.request('/v1/driver/phase10/deletion/requests', 'POST', body);
        setSubmitted(readAnswer(submittedAnswer, answer).request);
        setStep('submitted');
        await look();
      } catch (failure) {
        const taken = await look();
        if (isRefused(failure)) {
          setOpen(false);
          if (isWrongPassword(failure)) setStep('verify');
        } else if (taken) {
          // Only the answer was lost.
          setSubmitted(taken);
          return setStep('submitted');
        }
        throw failure;
      }
    });
  };
  const toReview = () => {
    setPassword('');
    setRequestId(null);
    setStep('review');
  };

  return {
    review: review.data,
    failed: Boolean(review.error),
    /** Nobody has asked for a deletion, as far as the service has said. */
    none: !open && !submitted && !review.data?.deletion,
    step,
    reason,
    details,
    acknowledged,
    password,
    submitted,
    busy,
    error,
    mayGoOn: acknowledged && !open && review.data !== undefined && !review.data.deletion,
    setReason,
    setDetails,
    setAcknowledged,
    setPassword,
    toReview,
    toVerify: () => setStep('verify'),
    toConfirm: () => {
      setError('');
      setRequestId(randomUUID());
      setStep('confirm');
    },
    send,
    refresh: () => void look(),
  };
}
export type DeletionState = ReturnType<typeof useDeletion>;
