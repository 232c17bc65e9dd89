import { randomUUID } from 'node:crypto';
import { allCases } from '../service/support/cases.ts';
import type { User } from '../service/world.ts';
import { createSupportOutbox } from '../src/rider/support/supportOutbox.ts';
import type { Running } from './phone.ts';

/** What a rider wrote to support, and what the app then said of it. */
export type Question = { rider: User; text: string; told: 'nothing' | 'arrived' | 'not sent' };

const casesAbout = (text: string) =>
  allCases().filter(({ messages }) => messages.some(({ body }) => body === text));

export function openSupport(app: Running, rider: User, questions: Question[]) {
  const outbox = createSupportOutbox({
    api: app.api,
    owner: rider.id,
    isShown: () => true,
    store: app.store,
  });
  const close = outbox.mount();
  const tell = (text: unknown, told: Question['told']) => {
    const asked = questions.find((each) => each.text === text);
    if (asked && app.isRunning()) asked.told = told;
  };
  return {
    close,
    /** Whoever finds neither a saved request nor a case takes it that there is none. */
    async restore() {
      await outbox.restore();
      const { pending, blocked, restored } = outbox.get();
      if (blocked || !restored) return;
      for (const { text, told } of questions.filter((each) => each.rider === rider))
        if (told === 'nothing' && text !== pending?.body.body)
          tell(text, casesAbout(text).length > 0 ? 'arrived' : 'not sent');
    },
    isWaiting: () => outbox.get().pending !== null || !outbox.get().restored,
    async write() {
      const text = randomUUID();
      questions.push({ rider, text, told: 'nothing' });
      try {
        await outbox.create('FEEDBACK', null, null, text);
        tell(text, 'arrived');
      } catch (error) {
        if (/^(Check your saved|Your saved support|Your phone could not)/.test(`${Object(error).message}`))
          tell(text, 'not sent');
        throw error;
      }
    },
    /** What the page of a saved request offers. */
    async goOn() {
      const { pending, notFound, restored, blocked } = outbox.get();
      if (!restored || blocked) await outbox.restore();
      if (!pending) return;
      await (notFound ? outbox.retry() : outbox.recover());
      tell(pending.body.body, 'arrived');
    },
  };
}

export function faultsOfQuestions(questions: readonly Question[]): string[] {
  return questions.flatMap(({ rider, text, told }) => {
    const [about, another] = casesAbout(text);
    const wrong = [];
    if (another) wrong.push('support was asked the same twice');
    if (about && about.user_id !== rider.id) wrong.push('support was asked in somebody else’s name');
    if (told === 'arrived' && !about) wrong.push('support never got what was confirmed');
    if (told === 'not sent' && about) wrong.push('support was asked although the rider was told otherwise');
    return wrong;
  });
}
