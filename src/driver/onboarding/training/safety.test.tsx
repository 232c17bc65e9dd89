import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { fakeBackend } from '../../../core/fakeBackend';
import { LayerHost } from '../../../ui/layers/LayerHost';
import { AssessmentScreen } from './AssessmentScreen';
import { BriefingScreen } from './BriefingScreen';

const path = '/v1/driver/onboarding/safety';
const start = `POST ${path}/assessment/start`;
const answer = `POST ${path}/assessment/answer`;
const question = (number: number) => ({
  attempt: { id: 'a1' },
  question: { question: number, text: `Question ${number}?`, answers: { A: 'one', B: 'two', C: 'three' } },
});

beforeEach(() => {
  AppState.currentState = 'active';
});
const press = (name: string) => fireEvent.press(screen.getByText(name));

async function assess(answers: Parameters<typeof fakeBackend>[0], onPassed = async () => undefined) {
  const backend = fakeBackend({ [start]: question(2), ...answers });
  const onReview = jest.fn();
  const onBack = jest.fn();
  await render(
    <LayerHost>
      <AssessmentScreen api={backend.api} onReview={onReview} onPassed={onPassed} onBack={onBack} />
    </LayerHost>,
  );
  await act(async () => {});
  return { ...backend, onReview, onBack };
}

test('a wrong answer leads to the card that explains it', async () => {
  const { onReview } = await assess({ [answer]: { correct: false, review_required: true, review_card: 4 } });
  await press('B) two');
  await press('Submit Answer');
  expect(onReview).toHaveBeenCalledWith(4, 45);
});

test('a wrong answer whose verdict was lost leads to the briefing, which has the card to be read', async () => {
  const { answers, onBack } = await assess({ [answer]: () => Promise.reject(new Error('lost')) });
  await press('A) one');
  await press('Submit Answer');
  expect(onBack).not.toHaveBeenCalled();
  answers[answer] = { ok: false, error: 'REVIEW_CARD_REQUIRED' };
  await press('Submit Answer');
  expect(onBack).toHaveBeenCalledTimes(1);
});

test('an attempt that has ended at the service is started anew, after an answer that was lost', async () => {
  const { answers } = await assess({
    [answer]: () => {
      throw new Error('lost');
    },
  });
  await press('A) one');
  await press('Submit Answer');
  await screen.findByText('We couldn’t check your answer. Please try again.');
  answers[answer] = { ok: false, error: 'ASSESSMENT_ATTEMPT_NOT_ACTIVE' };
  answers[start] = question(3);
  await press('Submit Answer');
  await screen.findByText(/^This assessment attempt is no longer active/);
  await press('Try again');
  await screen.findByText('Question 3?');
});

test('what follows a pass is tried again without another answer', async () => {
  let fails = true;
  const { calls } = await assess({ [answer]: { correct: true, passed: true } }, async () => {
    if (fails) throw new Error('CONNECTION_INTERRUPTED');
  });
  await press('A) one');
  await press('Submit Answer');
  await screen.findByText(/^Your connection was interrupted/);
  fails = false;
  await press('Submit Answer');
  expect(calls.filter((call) => call === answer)).toHaveLength(1);
});

test('whoever goes back after a pass answers again', async () => {
  const { answers, calls } = await assess({ [answer]: { correct: true, passed: true, attempt: 7 } }, () =>
    Promise.reject(new Error('CONNECTION_INTERRUPTED')),
  );
  await press('A) one');
  await press('Submit Answer');
  answers[`POST ${path}/assessment/back`] = question(1);
  await fireEvent.press(screen.getByLabelText('Back'));
  await press('B) two');
  await press('Submit Answer');
  expect(calls.filter((call) => call === answer)).toHaveLength(2);
});

test('back leaves a briefing that can’t be loaded at once', async () => {
  const onBack = jest.fn();
  await render(
    <LayerHost>
      <BriefingScreen
        api={fakeBackend({}).api}
        state={{ safety: { review_required_card: 0, review_remaining_seconds: 0, briefing_card_index: 3 } }}
        reviewCard={null}
        reviewSeconds={0}
        onBack={onBack}
        onStateRefresh={async () => undefined}
        onStartAssessment={() => undefined}
      />
    </LayerHost>,
  );
  await screen.findByText('Try again');
  await fireEvent.press(screen.getByLabelText('Back'));
  expect(onBack).toHaveBeenCalledTimes(1);
});

async function review(resume: number) {
  jest.useFakeTimers();
  const backend = fakeBackend({
    [`GET ${path}/briefing`]: { cards: [{ card: 4, title: 'Title', body: 'Body' }] },
    [`POST ${path}/review/resume`]: resume,
  });
  const onStart = jest.fn();
  await render(
    <LayerHost>
      <BriefingScreen
        api={backend.api}
        state={{}}
        reviewCard={4}
        reviewSeconds={20}
        onBack={() => undefined}
        onStateRefresh={async () => undefined}
        onStartAssessment={onStart}
      />
    </LayerHost>,
  );
  const pass = (seconds: number) => act(() => jest.advanceTimersByTimeAsync(seconds * 1000));
  await pass(1);
  return { ...backend, onStart, pass };
}
afterEach(() => void jest.useRealTimers());

test('the time of a review goes on at the service, also when the first try to say so fails', async () => {
  const { answers, onStart, pass } = await review(500);
  screen.getByText('Review time remaining · 00:19');
  answers[`POST ${path}/review/resume`] = { review_time_remaining_seconds: 40 };
  await pass(3);
  await pass(30);
  await fireEvent.press(screen.getByText(/^Review time remaining/));
  expect(onStart).not.toHaveBeenCalled();
  await pass(10);
  await press('Retry Assessment');
  expect(onStart).toHaveBeenCalledTimes(1);
});

test('a review that has ended at the service isn’t resumed again and again', async () => {
  const { calls, pass } = await review(409);
  await pass(10);
  expect(calls.filter((call) => call.endsWith('/resume'))).toHaveLength(1);
});
