import * as v from 'valibot';
import { flag, listOf, readAnswer, text } from '../../../core/answers';
import type { Answer } from '../../../core/apiClient';

const whole = v.pipe(v.number(), v.integer());
const maybeWhole = v.fallback(v.nullish(whole), undefined);

const card = v.looseObject({
  card: whole,
  title: v.string(),
  body: v.string(),
  highlight: text,
  supporting: text,
  closing: text,
  reporting: listOf(v.string()),
});
export type BriefingCard = v.InferOutput<typeof card>;
export const cardCount = 5;

const briefing = v.looseObject({
  cards: v.pipe(listOf(card), v.nonEmpty()),
  progress: v.fallback(
    v.nullish(v.looseObject({ review_required_card: maybeWhole, review_time_remaining_seconds: maybeWhole })),
    undefined,
  ),
});
export const readBriefing = (answer: Answer) => readAnswer(briefing, answer);

const answers = ['A', 'B', 'C'] as const;
export type Letter = (typeof answers)[number];
const letter = v.fallback(v.nullish(v.picklist(answers)), undefined);

const question = v.looseObject({
  question: whole,
  text: v.string(),
  answers: v.looseObject({ A: v.string(), B: v.string(), C: v.string() }),
});
export type Question = v.InferOutput<typeof question>;
export const questionCount = 6;

const attempt = v.looseObject({ id: v.string() });

const started = v.looseObject({ attempt, question, selected_answer: letter });
export const readStart = (answer: Answer) => readAnswer(started, answer);

const wentBack = v.looseObject({
  attempt: v.fallback(v.nullish(attempt), undefined),
  question: v.fallback(v.nullish(question), undefined),
  selected_answer: letter,
  at_first_question: flag,
});
export const readBack = (answer: Answer) => readAnswer(wentBack, answer);

const judged = v.looseObject({
  correct: flag,
  review_required: flag,
  review_card: maybeWhole,
  review_time_remaining_seconds: maybeWhole,
  passed: flag,
  message: text,
  attempt: v.fallback(v.nullish(attempt), undefined),
  question: v.fallback(v.nullish(question), undefined),
});
export const readVerdict = (answer: Answer) => readAnswer(judged, answer);

/** Minutes and seconds, as a clock shows them. */
export const clockText = (seconds: number) =>
  [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':');
