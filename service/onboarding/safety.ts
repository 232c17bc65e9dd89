import { randomUUID } from 'node:crypto';
import { integer, maxValue, minValue, number, picklist, pipe } from 'valibot';
import { now } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { cards, type Letter, letters, questions } from './training.ts';

const reviewSeconds = 45;

export type Safety = {
  /** The last card that was read. */
  read: number;
  /** `at` counts the questions before the one that is asked. */
  attempt: { id: string; at: number; answers: Letter[] } | null;
  passed: boolean;
  /** A card to be read again; its time counts only while the driver has the app open. */
  review: { card: number; left: number; since: number | null } | null;
};

export const newSafety = (): Safety => ({ read: 0, attempt: null, passed: false, review: null });

export function secondsLeft({ review }: Safety): number {
  if (!review) return 0;
  const passed = review.since === null ? 0 : (now() - review.since) / 1000;
  return Math.max(0, Math.ceil(review.left - passed));
}

export const briefing = (safety: Safety) => ({
  cards,
  progress: {
    briefing_card_index: safety.read,
    review_required_card: safety.review?.card ?? null,
    review_time_remaining_seconds: secondsLeft(safety),
  },
});

export function readCard(safety: Safety, given: unknown) {
  const card = read(pipe(number(), integer(), minValue(1), maxValue(cards.length)), given);
  if (card > safety.read + 1) throw new Refusal(409, 'SAFETY_BRIEFING_REQUIRED');
  safety.read = Math.max(safety.read, card);
  return { briefing_completed: safety.read === cards.length };
}

/** Stops or starts the time of a review. */
export function turnClock(safety: Safety, what: 'pause' | 'resume') {
  const { review } = safety;
  if (review) Object.assign(review, { left: secondsLeft(safety), since: what === 'resume' ? now() : null });
  return { review_time_remaining_seconds: secondsLeft(safety) };
}

/** Goes on with the attempt that is under way or was passed, and opens a new one after a review. */
export function startAssessment(safety: Safety) {
  if (safety.read < cards.length) throw new Refusal(409, 'SAFETY_BRIEFING_REQUIRED');
  if (secondsLeft(safety) > 0) throw new Refusal(409, 'SAFETY_REVIEW_TIME_REQUIRED');
  safety.review = null;
  safety.attempt ??= { id: randomUUID(), at: 0, answers: [] };
  return asked(safety.attempt);
}

export function answer(safety: Safety, json: Record<string, unknown>) {
  if (safety.review) throw new Refusal(409, 'REVIEW_CARD_REQUIRED');
  const attempt = attemptOf(safety, json);
  const question = questions[attempt.at];
  if (!question || json.question !== attempt.at + 1) throw new Refusal(409, 'ASSESSMENT_ATTEMPT_NOT_ACTIVE');
  const given = read(picklist(letters), json.answer, 'ASSESSMENT_ANSWER_INVALID');
  // A driver who has passed may go through the questions again, and loses nothing by a wrong answer.
  if (given !== question.right && !safety.passed) {
    safety.attempt = null;
    safety.review = { card: question.card, left: reviewSeconds, since: now() };
    return {
      correct: false,
      review_required: true,
      review_card: question.card,
      review_time_remaining_seconds: reviewSeconds,
    };
  }
  attempt.answers[attempt.at] = given;
  if (attempt.at + 1 < questions.length) {
    attempt.at += 1;
    return { correct: true, ...asked(attempt) };
  }
  safety.passed = true;
  return { correct: true, passed: true, message: 'Safety assessment passed — 6 of 6 correct' };
}

/** The question before, with what was answered; the answers after it are gone. */
export function stepBack(safety: Safety, json: Record<string, unknown>) {
  const attempt = attemptOf(safety, json);
  if (attempt.at === 0) return { at_first_question: true };
  attempt.at -= 1;
  attempt.answers.length = attempt.at + 1;
  return asked(attempt);
}

function attemptOf({ attempt }: Safety, json: Record<string, unknown>) {
  if (!attempt || attempt.id !== json.attempt_id) throw new Refusal(409, 'ASSESSMENT_ATTEMPT_NOT_ACTIVE');
  return attempt;
}

function asked({ id, at, answers }: NonNullable<Safety['attempt']>) {
  const { text, answers: choices } = questions[at] ?? {};
  return {
    attempt: { id },
    question: { question: at + 1, text, answers: choices },
    selected_answer: answers[at] ?? null,
    at_first_question: at === 0,
  };
}
