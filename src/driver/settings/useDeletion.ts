import { useState } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { type ApiError, isRefusal } from '../../core/apiError';
import { errorMessage } from '../../core/errorMessage';
import { useOutcome } from '../../core/outcomes';
import { useRest } from '../../core/resting';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { randomUUID } from '../../platform/crypto';
import { type DeletionRequest, reviewAnswer, submittedAnswer } from './deletion';

export type DeletionStep = 'review' | 'verify' | 'confirm' | 'submitted';

const title = 'Delete Account';
const asked = 'Your request to delete your account was submitted.';

/** Each request has its own id and is sent once. So after a refusal, the backend has nothing of it. */
const isRefused = (error: unknown): error is ApiError => isRefusal(error, { sentBefore: false });
const isWrongPassword = ({ code }: ApiError) =>
  code === 'CURRENT_PASSWORD_INCORRECT' || code === 'ACCOUNT_VERIFICATION_FAILED';
function failureText(error: unknown) {
  if (!isRefused(error))
    return 'Request confirmation could not be verified. Check the request status before trying again. Do not submit a second request.';
  return isWrongPassword(error) ? 'The current password is incorrect.' : errorMessage(error);
}

export function useDeletion(api: ApiClient) {
  // The last request may have arrived, and the service hasn't said yet.
  const [open, setOpen] = useState(false);
  const review = usePolling(
    async () => {
      const found = readAnswer(reviewAnswer, await api.request('/v1/driver/phase10/deletion/review'));
      setOpen(false);
      return found;
    },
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
  const { busy, error, run, setError } = useAction({ text: failureText, page: title });
  const say = useOutcome(title);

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
      try {
        const answer = await api.request('/v1/driver/phase10/deletion/requests', 'POST', body);
        setSubmitted(readAnswer(submittedAnswer, answer).request);
        setStep('submitted');
        say(asked);
        await review.refresh();
      } catch (failure) {
        const now = await review.refresh();
        if (isRefused(failure)) {
          if (isWrongPassword(failure)) setStep('verify');
        } else if (now?.deletion) {
          // Only the answer was lost.
          setSubmitted(now.deletion);
          setStep('submitted');
          return say(asked);
        } else setOpen(!now);
        throw failure;
      }
    });
  };
  const toReview = () => {
    setPassword('');
    setRequestId(null);
    setStep('review');
  };
  useRest(() => {
    if (step !== 'submitted') toReview();
  });

  return {
    review: review.data,
    failed: Boolean(review.error),
    /** Nobody has asked for a deletion, as far as the service has said. */
    none: !busy && !open && !submitted && !review.data?.deletion,
    step,
    reason,
    details,
    acknowledged,
    password,
    submitted,
    busy,
    error,
    mayGoOn: acknowledged && !busy && !open && review.data !== undefined && !review.data.deletion,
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
    refresh: () => void review.refresh(),
  };
}
export type DeletionState = ReturnType<typeof useDeletion>;
