/*
 * Leads an applying driver through the safety briefing, the timed review and the assessment. Each
 * route fetches the safety part of the caller's application and hands it to one function of the
 * onboarding module, whose result is the answer. No progress is kept here, so the rules on order
 * and time belong to that module. The desk's panel lists the right answers from the shared
 * questions.
 */
import type { Desk } from '../../console.ts';
import { html } from '../../core/html.ts';
import { applicationOf } from '../../onboarding/application.ts';
import { answer, briefing, readCard, startAssessment, stepBack, turnClock } from '../../onboarding/safety.ts';
import { questions } from '../../onboarding/training.ts';
import { forDrivers, type SignedInCall } from '../../sessions.ts';

const path = '/v1/driver/onboarding/safety';
const safetyOf = ({ user }: SignedInCall) => applicationOf(user).safety;

export const routes = [
  forDrivers('GET', `${path}/briefing`, (call) => briefing(safetyOf(call))),
  forDrivers('POST', `${path}/briefing/card`, (call) => readCard(safetyOf(call), call.json.card)),
  forDrivers('POST', `${path}/review/pause`, (call) => turnClock(safetyOf(call), 'pause')),
  forDrivers('POST', `${path}/review/resume`, (call) => turnClock(safetyOf(call), 'resume')),
  forDrivers('POST', `${path}/assessment/start`, (call) => startAssessment(safetyOf(call))),
  forDrivers('POST', `${path}/assessment/answer`, (call) => answer(safetyOf(call), call.json)),
  forDrivers('POST', `${path}/assessment/back`, (call) => stepBack(safetyOf(call), call.json)),
];

export const desk: Desk = {
  panel: {
    title: 'Right answers of the drivers’ assessment',
    // `right` is the key into `answers`, so the mark and the text printed beside it can't
    // disagree.
    draw: () => [
      html`<ol>
        ${questions.map(({ text, answers, right }) => html`<li>${text}<br /><b>${right}) ${answers[right]}</b></li>`)}
      </ol>`,
    ],
  },
};
