import { useEffect, useEffectEvent, useState } from 'react';
import type { ApiClient } from '../../../core/apiClient';
import { ApiError } from '../../../core/apiError';
import { useAction } from '../../../core/useAction';
import { friendlyError } from '../friendlyError';
import { type Letter, type Question, readBack, readStart, readVerdict } from './safety';

export type AssessmentProps = {
  api: ApiClient;
  onReview: (card: number, seconds: number) => void;
  onPassed: () => Promise<void>;
  onBack: () => void;
};

type Asked = { attempt: string; question: Question; chosen: Letter | '' };

/** The driver answered wrongly, but never read so, or only on another phone. They have to read a card first. */
const hasToRead = ['REVIEW_CARD_REQUIRED', 'SAFETY_REVIEW_TIME_REQUIRED'];
const reviewTime = 45;

export function useAssessment({ api, onReview, onPassed, onBack }: AssessmentProps) {
  const [asked, setAsked] = useState<Asked | null>(null);
  const [message, setMessage] = useState('');
  const { busy, error, run, setError } = useAction({
    text: (failure) =>
      failure instanceof AnswerLost
        ? 'We couldn’t check your answer. Please try again.'
        : friendlyError(failure),
  });
  const post = (path: string, body: object = {}) =>
    api.request(`/v1/driver/onboarding/safety/assessment/${path}`, 'POST', body).catch((failure) => {
      // The briefing opens at that card.
      if (hasToRead.includes(failure.code)) onBack();
      throw failure;
    });

  const start = () =>
    run(async () => {
      const { attempt, question, selected_answer } = readStart(await post('start'));
      setAsked({ attempt: attempt.id, question, chosen: selected_answer ?? '' });
    });
  const begin = useEffectEvent(() => void start());
  useEffect(() => begin(), []);

  /** If the backend has ended the attempt, it takes no more answers: the driver begins a new one. */
  async function orStartAnew<T>(answer: Promise<T>): Promise<T> {
    try {
      return await answer;
    } catch (failure) {
      if (Object(failure).code === 'ASSESSMENT_ATTEMPT_NOT_ACTIVE') setAsked(null);
      throw failure;
    }
  }

  const submit = () =>
    run(async () => {
      // Passed already, and only what comes after it failed.
      if (message) return onPassed();
      if (!asked?.chosen) return;
      const { attempt, question, chosen } = asked;
      const sent = post('answer', { attempt_id: attempt, question: question.question, answer: chosen });
      const verdict = readVerdict(
        await orStartAnew(sent).catch((failure) => {
          throw Object(failure).code === 'CONNECTION_INTERRUPTED' ? new AnswerLost() : failure;
        }),
      );
      if (verdict.correct === false && verdict.review_required)
        return onReview(verdict.review_card ?? 1, verdict.review_time_remaining_seconds ?? reviewTime);
      if (verdict.passed) {
        setMessage(verdict.message || 'Safety assessment passed — 6 of 6 correct');
        return onPassed();
      }
      if (!verdict.question) throw new ApiError('INVALID_SERVER_RESPONSE');
      setAsked({ attempt: verdict.attempt?.id ?? attempt, question: verdict.question, chosen: '' });
    });

  function goBack() {
    if (busy) return;
    if (!asked || asked.question.question <= 1) return onBack();
    void run(async () => {
      const { question, attempt, ...was } = readBack(
        await orStartAnew(post('back', { attempt_id: asked.attempt })),
      );
      if (!question && !was.at_first_question) throw new ApiError('INVALID_SERVER_RESPONSE');
      if (!question) return onBack();
      setMessage('');
      setAsked({ attempt: attempt?.id ?? asked.attempt, question, chosen: was.selected_answer ?? '' });
    });
  }

  function choose(chosen: Letter) {
    if (!asked || busy || message) return;
    setError('');
    setAsked({ ...asked, chosen });
  }

  return { asked, message, busy, error, start, submit, goBack, choose };
}

class AnswerLost extends Error {}
