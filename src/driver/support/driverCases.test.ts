import type { Answer } from '../../core/apiClient';
import { fakeBackend } from '../../core/fakeBackend';
import { createDriverCases } from './driverCases';

const cases = '/v1/driver/support/cases';
const about = (id: string, topic = 'DRIVER_TRIP', job_id = 'j1') => ({ id, topic, job_id, status: 'OPEN' });
const conversation = (id: string, ...bodies: string[]) => ({
  case: about(id),
  messages: bodies.map((body) => ({ id: body, author_role: 'DRIVER', body })),
});
const later = <T>() => {
  let answer: (value: T) => void = () => undefined;
  const promise = new Promise<T>((resolve) => {
    answer = resolve;
  });
  return { promise, answer };
};

test('a list shows the cases of its subject only', async () => {
  const listed = [about('1'), about('2', 'DRIVER_EARNINGS'), about('3', 'DRIVER_TRIP', 'j2'), { id: 4 }];
  const { api } = fakeBackend({
    'GET /v1/driver/experience/trips/j1/support-cases': { cases: listed },
    [`GET ${cases}`]: { cases: [about('5', 'DRIVER_RATINGS'), ...listed] },
  });
  const trip = createDriverCases(api, { topic: 'DRIVER_TRIP', jobId: 'j1' });
  await trip.list();
  expect(trip.get().cases.map(({ id }) => id)).toEqual(['1']);
  const ratings = createDriverCases(api, { topic: 'DRIVER_RATINGS' });
  await ratings.list();
  expect(ratings.get().cases.map(({ id }) => id)).toEqual(['5']);
});

test('a first message whose answer was lost goes out again as the same one, a changed one as another', async () => {
  const sent: { request_id: string; body: string }[] = [];
  let lost = true;
  const { api, calls } = fakeBackend({
    [`POST ${cases}`]: (body) => {
      sent.push(body as (typeof sent)[0]);
      return lost ? {} : { case: about('c/1') };
    },
    [`GET ${cases}/c%2F1`]: conversation('c/1', 'Help'),
    [`POST ${cases}/c%2F1/messages`]: {},
  });
  const desk = createDriverCases(api, { topic: 'SAFETY_CONCERN' });
  desk.write('  Help ');
  await desk.send();
  expect(desk.get()).toMatchObject({ failed: 'send', draft: '  Help ', open: null });
  await desk.send();
  desk.write('Help me');
  lost = false;
  await desk.send();
  expect(sent.map(({ body }) => body)).toEqual(['Help', 'Help', 'Help me']);
  expect(sent[1]?.request_id).toBe(sent[0]?.request_id);
  expect(sent[2]?.request_id).not.toBe(sent[0]?.request_id);
  expect(desk.get()).toMatchObject({ failed: null, draft: '', open: { case: { id: 'c/1' } } });

  desk.write('More');
  await desk.send();
  expect(calls.slice(-2)).toEqual([`POST ${cases}/c%2F1/messages`, `GET ${cases}/c%2F1`]);
});

test('a call for help goes out by itself until it has arrived, also behind its closed page, and once it was refused no more', async () => {
  jest.useFakeTimers();
  const sent: { request_id: string; body: string }[] = [];
  let line: 'lost' | 'good' = 'lost';
  const { api, answers } = fakeBackend({
    [`GET ${cases}/1`]: conversation('1'),
    [`POST ${cases}/1/messages`]: (body) => {
      sent.push(body as (typeof sent)[0]);
      if (line === 'lost') throw new Error('no line');
      return {};
    },
  });
  const desk = createDriverCases(api, { topic: 'SAFETY_CONCERN' });
  desk.help.begin();
  await desk.show('1');
  desk.write('He follows me');
  await desk.send();
  desk.write('He follows me in a white car');
  desk.help.end();
  await jest.advanceTimersByTimeAsync(5000);
  expect(desk.get()).toMatchObject({ failed: 'send', goesOn: true });
  line = 'good';
  await jest.advanceTimersByTimeAsync(60_000);
  expect(sent.map(({ body }) => body)).toEqual(Array(3).fill('He follows me'));
  expect(new Set(sent.map(({ request_id }) => request_id)).size).toBe(1);
  expect(desk.get()).toMatchObject({ failed: null, draft: 'He follows me in a white car' });

  answers[`POST ${cases}/1/messages`] = 409;
  await desk.send();
  expect(desk.get()).toMatchObject({ failed: 'send', goesOn: false });
  expect(jest.getTimerCount()).toBe(0);
  jest.useRealTimers();
});

/** A safety team that keeps what reaches it, case by case. What is in `lost` doesn't. */
function safetyTeam() {
  const kept: string[][] = [];
  const line = { lost: [] as string[] };
  const take = (sent: unknown, about: string[]) => {
    const { body } = sent as { body: string };
    if (line.lost.includes(body)) throw new Error('no line');
    about.push(body);
    return about;
  };
  const { api, answers } = fakeBackend({
    [`GET ${cases}`]: { cases: [] },
    [`POST ${cases}`]: (sent) => {
      const said = take(sent, []);
      const id = `${kept.push(said)}`;
      answers[`GET ${cases}/${id}`] = () => conversation(id, ...said);
      answers[`POST ${cases}/${id}/messages`] = (reply) => ({ messages: take(reply, said) });
      return { case: about(id) };
    },
  });
  const desk = createDriverCases(api, { topic: 'SAFETY_CONCERN' });
  desk.help.begin();
  const say = (text: string) => {
    desk.write(text);
    return desk.send();
  };
  return { kept, line, answers, desk, say };
}
const [first, second] = ['He follows me', 'White car, ND 123'];

test.each([
  { name: 'the line is back', lost: [] },
  { name: 'both get lost', lost: [first, second] },
  { name: 'only the second gets lost', lost: [second] },
])('two messages to the safety team become one conversation, in order: $name', async ({ lost }) => {
  jest.useFakeTimers();
  const { kept, line, desk, say } = safetyTeam();
  line.lost = [first];
  await say(first);
  line.lost = lost;
  await say(second);
  await jest.advanceTimersByTimeAsync(20_000);
  // Whoever still sees it in the field sends it again.
  await desk.send();
  line.lost = [];
  await jest.advanceTimersByTimeAsync(20_000);
  expect(kept).toEqual([[first, second]]);
  expect(desk.get()).toMatchObject({ failed: null, draft: '', open: conversation('1', first, second) });
  jest.useRealTimers();
});

test('a call for help goes on whatever its driver opens after it, and waits for nothing in another conversation', async () => {
  jest.useFakeTimers();
  const { kept, line, desk, say } = safetyTeam();
  await say('Hello');
  desk.startNew();
  line.lost = [first];
  await say(first);
  await desk.show('1');
  expect(desk.get()).toMatchObject({ failed: 'send', goesOn: true, draft: first });
  await desk.send();
  await say(second);
  expect(kept).toEqual([['Hello', second]]);
  line.lost = [];
  await jest.advanceTimersByTimeAsync(20_000);
  expect(kept).toEqual([['Hello', second], [first]]);
  expect(desk.get()).toMatchObject({ failed: null, draft: '', open: { case: { id: '1' } } });

  line.lost = [first];
  await say(first);
  desk.stop();
  line.lost = [];
  await jest.advanceTimersByTimeAsync(60_000);
  expect(kept).toHaveLength(2);
  expect(kept[0]).toHaveLength(2);
  jest.useRealTimers();
});

test('the next message goes out at once, though an older try still hangs', async () => {
  jest.useFakeTimers();
  const { kept, line, answers, desk, say } = safetyTeam();
  const take = answers[`POST ${cases}`] as (sent: unknown) => object;
  line.lost = [first];
  await say(first);
  answers[`POST ${cases}`] = () => new Promise<object>(() => undefined);
  await jest.advanceTimersByTimeAsync(5000);
  answers[`POST ${cases}`] = take;
  line.lost = [];
  await desk.send();
  await say(second);
  expect(kept).toEqual([[first, second]]);
  jest.useRealTimers();
});

test('a message that is refused holds up none after it, and is there again once they have arrived', async () => {
  const { kept, answers, desk, say } = safetyTeam();
  await say('Hello');
  const take = answers[`POST ${cases}/1/messages`] as (sent: unknown) => object;
  const slow = later<object>();
  answers[`POST ${cases}/1/messages`] = async (sent: unknown) => {
    if ((sent as { body: string }).body !== first) return take(sent);
    await slow.promise;
    return { ok: false, error: 'NO' };
  };
  const sending = say(first);
  await say(second);
  slow.answer({});
  await sending;
  expect(kept).toEqual([['Hello', second]]);
  expect(desk.get()).toMatchObject({ failed: 'send', goesOn: false, draft: first });
});

test('only while another conversation opens can nothing be sent, and what is on its way is sent once', async () => {
  const slow = later<object>();
  const { kept, answers, desk, say } = safetyTeam();
  const listed = answers[`GET ${cases}`] as object;
  answers[`GET ${cases}`] = () => slow.promise;
  const reading = desk.list();
  const sending = [say(first), desk.send(), say(second)];
  await Promise.all(sending);
  expect(kept).toEqual([[first, second]]);
  slow.answer(listed);
  await reading;
  expect(desk.get()).toMatchObject({ draft: '', open: { case: { id: '1' } } });

  const never = () => new Promise<object>(() => undefined);
  answers[`GET ${cases}/1`] = never;
  await say('Hurry');
  expect(desk.get().open?.messages.map(({ body }) => body)).toEqual([first, second, 'Hurry']);
  answers[`GET ${cases}/2`] = never;
  void desk.show('2');
  await say('For the second');
  expect(kept).toEqual([[first, second, 'Hurry']]);
});

test('a reply that has arrived isn’t sent again, though its answer was lost and the service knows no ids', async () => {
  jest.useFakeTimers();
  const said = ['Hurry'];
  let tries = 0;
  const { api } = fakeBackend({
    [`GET ${cases}/1`]: () => ({
      ...conversation('1'),
      messages: said.map((body, at) => ({ id: `${at}`, author_role: 'DRIVER', body })),
    }),
    [`POST ${cases}/1/messages`]: (sent) => {
      // The first try gets lost on its way, the second on its way back.
      tries += 1;
      if (tries > 1) said.push((sent as { body: string }).body);
      throw new Error('no line');
    },
  });
  const desk = createDriverCases(api, { topic: 'SAFETY_CONCERN' });
  desk.help.begin();
  await desk.show('1');
  desk.write('Hurry');
  await desk.send();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(said).toEqual(['Hurry', 'Hurry']);
  expect(desk.get()).toMatchObject({ failed: null, draft: '' });
  jest.useRealTimers();
});

test('a call for help that was given up is still the same one for whoever sends it again', async () => {
  jest.useFakeTimers();
  const ids: string[] = [];
  const { api } = fakeBackend({
    [`POST ${cases}`]: (sent) => {
      ids.push((sent as { request_id: string }).request_id);
      throw new Error('no line');
    },
  });
  const desk = createDriverCases(api, { topic: 'SAFETY_CONCERN' });
  desk.help.begin();
  desk.write('He follows me');
  await desk.send();
  desk.help.end();
  await jest.advanceTimersByTimeAsync(900_000);
  const tries = ids.length;
  expect(desk.get().goesOn).toBe(false);
  desk.help.begin();
  desk.enter(desk.get().draft);
  await jest.advanceTimersByTimeAsync(60_000);
  expect(desk.get()).toMatchObject({ failed: 'send', goesOn: false, draft: 'He follows me' });
  expect(ids).toHaveLength(tries);
  await desk.send();
  expect(ids).toHaveLength(tries + 1);
  expect(new Set(ids).size).toBe(1);
  desk.stop();
  jest.useRealTimers();
});

test('what had not arrived goes on, though its driver opens the page as the phone still looks for it', async () => {
  jest.useFakeTimers();
  const sent: unknown[] = [];
  const { api } = fakeBackend({
    [`GET ${cases}`]: { cases: [] },
    [`GET ${cases}/1`]: conversation('1', first),
    [`POST ${cases}`]: (body) => {
      sent.push(body);
      return { case: about('1') };
    },
  });
  const messages = [{ to: '', text: first, request_id: 'r1', before: [] }];
  const store = { read: async () => ({ messages, begunAt: Date.now() }), save: jest.fn() };
  const desk = createDriverCases(api, { topic: 'SAFETY_CONCERN', store });
  const resumed = desk.resume();
  desk.enter();
  await resumed;
  await jest.advanceTimersByTimeAsync(1000);
  expect(sent).toEqual([expect.objectContaining({ request_id: 'r1', body: first })]);
  expect(store.save).toHaveBeenLastCalledWith([]);
  jest.useRealTimers();
});

test('over a slow line, only a message that goes out again by itself is given up early', async () => {
  jest.useFakeTimers();
  const request = (_path: string, _method?: string, _body?: unknown, { timeout = 20_000 } = {}) =>
    new Promise<Answer>((resolve, reject) => {
      setTimeout(() => resolve({ case: about('1') }), 15_000);
      setTimeout(reject, timeout);
    });
  for (const helps of [false, true]) {
    const desk = createDriverCases({ request }, { topic: 'DRIVER_RATINGS' });
    if (helps) desk.help.begin();
    desk.write('Why?');
    void desk.send();
    await jest.advanceTimersByTimeAsync(15_000);
    expect(desk.get()).toMatchObject({ failed: helps ? 'send' : null, sending: '' });
    desk.stop();
  }
  jest.useRealTimers();
});

test('a conversation that comes late takes no other’s place, and no reply goes there', async () => {
  const slow = later<object>();
  const { api, calls } = fakeBackend({
    [`GET ${cases}`]: { cases: [] },
    [`GET ${cases}/1`]: () => slow.promise,
    [`GET ${cases}/2`]: conversation('2'),
    [`POST ${cases}/2/messages`]: {},
  });
  const desk = createDriverCases(api, { topic: 'SAFETY_CONCERN' });
  const first = desk.show('1');
  await desk.show('2');
  slow.answer(conversation('1'));
  await first;
  desk.write('For the second');
  await desk.send();
  expect(calls).toContain(`POST ${cases}/2/messages`);
  expect(desk.get().open?.case.id).toBe('2');

  const stale = desk.show('1');
  desk.enter();
  await stale;
  expect(desk.get().open).toBeNull();
});

test('what is typed while a message goes out is kept', async () => {
  const slow = later<object>();
  const { api } = fakeBackend({
    [`GET ${cases}/1`]: conversation('1'),
    [`POST ${cases}/1/messages`]: () => slow.promise,
  });
  const desk = createDriverCases(api, { topic: 'SAFETY_CONCERN' });
  await desk.show('1');
  desk.write('One');
  const sending = desk.send();
  desk.write('Two');
  slow.answer({});
  await sending;
  expect(desk.get().draft).toBe('Two');
});
