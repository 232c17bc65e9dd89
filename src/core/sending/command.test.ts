import { act, renderHook } from '@testing-library/react-native';
import { useEffect } from 'react';
import * as v from 'valibot';
import { requestFor } from '../act';
import { readAnswer } from '../answers';
import { fakeBackend } from '../fakeBackend';
import { type CommandRules, commandStore, createCommand, lookUp } from './command';
import { useCommand } from './useCommand';

type Code = { owner: string; requestId: string; code: string };
type Outcome = { request_id: string; status: string };

const key = 'vuro.codes.u1';
const command: Code = { owner: 'u1', requestId: 'r1', code: 'RIDE10' };
const newer: Code = { ...command, requestId: 'r2' };
const done = { request_id: 'r1', status: 'DONE' };
const envelope = { ok: true, contract: 'CODES_1', user_id: 'u1', request_id: 'r1' };
const found = { ...envelope, found: true, result: done };
const notFound = { ...envelope, found: false, result: null };
const lost = () => Promise.reject(new Error('lost'));

const send = 'POST /codes';
const look = 'GET /codes/r1';

/** A page that activates codes, its phone and its service. */
function setUp(
  answers: Parameters<typeof fakeBackend>[0] = {},
  more: Partial<CommandRules<Code, Outcome>> = {},
) {
  const { api, calls } = fakeBackend(answers);
  const disk = new Map<string, string>();
  const phone = { disk, refusesWrites: false, open: true };
  const store = commandStore(
    key,
    v.strictObject({ owner: v.literal('u1'), requestId: v.string(), code: v.string() }),
    { unreadable: 'unreadable', invalid: 'invalid' },
    {
      read: async (name) => disk.get(name) ?? null,
      async write(name, value) {
        if (phone.refusesWrites) throw new Error('full');
        if (value === null) disk.delete(name);
        else disk.set(name, value);
      },
    },
  );
  const log: string[] = [];
  const rules: CommandRules<Code, Outcome> = {
    api,
    owner: 'u1',
    store,
    isOpen: () => phone.open,
    async send({ requestId, code }) {
      const answer = await requestFor(api, 'u1', '/codes', 'POST', { request_id: requestId, code });
      return readAnswer(v.object({ request_id: v.literal(requestId), status: v.string() }), answer);
    },
    check: ({ requestId }) =>
      lookUp(
        api,
        {
          owner: 'u1',
          requestId,
          path: `/codes/${requestId}`,
          contract: 'CODES_1',
          failure: 'CODES_INVALID',
        },
        (result) => result as Outcome,
      ),
    restored: (pending) => void log.push(`restored ${pending?.requestId}`),
    cleared: ({ status }, via) => void log.push(`${status} by ${via}`),
    missing: () => void log.push('missing'),
    failed: (stage) => void log.push(`failed to ${stage}`),
    ...more,
  };
  const open = () => createCommand(() => rules);
  return { api, calls, phone, rules, log, open, page: open(), saved: () => disk.get(key) };
}

test('a command is saved before it is sent, sent once however often it is pressed, and cleared when it is certain', async () => {
  const { page, saved, calls, log } = setUp({
    [send]: () => {
      expect(saved()).toBe(JSON.stringify(command));
      return done;
    },
  });
  await page.run(command);
  expect(calls).toEqual([]); // nobody knows yet whether another is saved
  await page.restore();
  await Promise.all([page.run(command), page.run(newer)]);
  expect(calls).toEqual([send]);
  expect(log).toEqual(['restored undefined', 'DONE by send']);
  expect(saved()).toBeUndefined();
});

test.each([
  ['a refusal of which no look can tell more', 409],
  ['a fault of the service', 503],
  ['a lost connection', lost],
  ['an answer to something else', { ...done, request_id: 'r9' }],
])('%s keeps the command: it may have arrived', async (_, answer) => {
  const { page, saved, log } = setUp({ [send]: answer });
  await page.restore();
  await page.run(command);
  expect(saved()).toBeDefined();
  expect(page.get()).toMatchObject({ pending: command, busy: false });
  expect(log).toContain('failed to send');
});

test('an outcome that arrives under another sign-in changes and tells nothing', async () => {
  const { page, saved, log, api } = setUp(
    {
      [send]: () => {
        api.epoch += 1;
        return done;
      },
    },
    { clearAfterClose: () => true },
  );
  await page.restore();
  await page.run(command);
  expect(saved()).toBeDefined();
  expect(log).toEqual(['restored undefined']);
});

test('a command is sent again, unchanged, only after a look-up found no trace of it', async () => {
  const sent: unknown[] = [];
  const answers: Parameters<typeof fakeBackend>[0] = {
    [send]: (body: unknown) => (sent.push(body) === 1 ? lost() : done),
    [look]: 404,
  };
  const { page, saved, log } = setUp(answers);
  await page.restore();
  await page.run(command);
  await page.retry();
  await page.check(); // not even the look-up is there
  await page.retry();
  expect(sent).toHaveLength(1);
  answers[look] = notFound;
  await page.check();
  await page.retry();
  expect(sent).toHaveLength(2);
  expect(sent[1]).toEqual(sent[0]);
  expect(log.slice(1)).toEqual(['failed to send', 'failed to check', 'missing', 'DONE by send']);
  expect(saved()).toBeUndefined();
});

test.each([true, false])(
  'a page that closes while it sends clears the command only if told to: %s',
  async (clears) => {
    const close = (answer: object) => () => {
      phone.open = false;
      return answer;
    };
    const { page, phone, saved, log } = setUp(
      { [send]: close(done), [look]: close(found) },
      { clearAfterClose: (via) => clears && via === 'send' },
    );
    await page.restore();
    await page.run(command);
    expect(saved() === undefined).toBe(clears);
    phone.disk.set(key, JSON.stringify(command));
    phone.open = true;
    await page.restore(); // its look-up closes the page again
    expect(saved()).toBeDefined();
    expect(log).toEqual(['restored undefined', 'restored r1']);
  },
);

test('a late outcome leaves the newer command of a page that was opened since', async () => {
  let answer = (_: object) => {};
  const sending = new Promise<object>((resolve) => {
    answer = resolve;
  });
  const { page, phone, saved } = setUp({ [send]: () => sending }, { clearAfterClose: () => true });
  await page.restore();
  const run = page.run(command);
  await new Promise(setImmediate);
  phone.disk.set(key, JSON.stringify(newer));
  answer(done);
  await run;
  expect(saved()).toBe(JSON.stringify(newer));
});

test('two pages never save one command over the other', async () => {
  const { page, open, saved, calls } = setUp({ [send]: 503 });
  const other = open();
  await Promise.all([page.restore(), other.restore()]);
  await Promise.all([page.run(command), other.run(newer)]);
  expect(saved()).toBe(JSON.stringify(command));
  expect(calls).toEqual([send]);
});

test('a result that is held waits for the user, an open one for the next look-up; neither is sent again', async () => {
  const { page, saved, calls } = setUp(
    { [send]: { ...done, status: 'PENDING' }, [look]: found },
    { resend: false, verdict: ({ status }) => (status === 'PENDING' ? 'open' : 'hold') },
  );
  await page.restore();
  await page.run(command);
  await page.finish();
  await page.retry();
  expect(saved()).toBeDefined();
  await page.check();
  expect(page.get().result?.status).toBe('DONE');
  expect(saved()).toBeDefined();
  await page.check();
  await page.finish();
  expect(saved()).toBeUndefined();
  expect(calls).toEqual([send, look]);
});

test('a result may outlive its command, which no later page then asks about', async () => {
  const { page, open, saved, calls } = setUp({ [send]: done }, { verdict: () => 'show' });
  await page.restore();
  await page.run(command);
  expect(saved()).toBeUndefined();
  expect(page.get().result).toEqual(done);
  await page.check();
  await open().restore();
  expect(calls).toEqual([send]);
  await page.finish();
  expect(page.get()).toMatchObject({ pending: null, result: null });
});

test.each(['finish', 'check'] as const)(
  'an outcome that could not be cleared is put away by a later %s',
  async (step) => {
    const { page, phone, saved, log, calls } = setUp({
      [send]: () => {
        phone.refusesWrites = true;
        return done;
      },
    });
    await page.restore();
    await page.run(command);
    expect(page.get().result).toEqual(done);
    phone.refusesWrites = false;
    await page[step]();
    expect(saved()).toBeUndefined();
    expect(calls).toEqual([send]);
    expect(log.slice(1)).toEqual(['failed to clear', 'DONE by finish']);
  },
);

test.each([true, false])(
  'what can’t be saved isn’t sent, and blocks further commands if told to: %s',
  async (blocks) => {
    const { page, phone, calls } = setUp({ [send]: done }, { blockOnSaveFailure: blocks });
    await page.restore();
    phone.refusesWrites = true;
    await page.run(command);
    expect(calls).toEqual([]);
    phone.refusesWrites = false;
    await page.run(command);
    expect(calls).toEqual(blocks ? [] : [send]);
  },
);

test.each([
  ['a lost answer', lost, true, ['failed to send', 'restored r1', 'DONE by check']],
  ['a lost answer, where nothing waits', lost, false, ['failed to send']],
  ['a settled outcome', async () => done, true, ['DONE by send']],
])('a restore in the midst of sending, then %s', async (_, answer, deferRestore, then) => {
  const { page, log } = setUp(
    {
      [send]: async () => {
        await page.restore();
        return answer();
      },
      [look]: found,
    },
    { deferRestore },
  );
  await page.restore();
  await page.run(command);
  expect(log.slice(1)).toEqual(then);
});

test('a command whose ground changed while it was saved is looked up, not sent', async () => {
  const { page, calls, saved } = setUp({ [look]: notFound });
  await page.restore();
  await page.run(command, () => false);
  expect(calls).toEqual([look]);
  expect(saved()).toBeDefined();
});

test.each(['{', JSON.stringify({ ...command, owner: 'u2' }), JSON.stringify({ ...command, more: 1 })])(
  'a saved record that can’t be relied on stays and blocks: %s',
  async (record) => {
    const { page, phone, calls, saved, log } = setUp({ [send]: done });
    phone.disk.set(key, record);
    await page.restore();
    await page.run(command);
    expect(calls).toEqual([]);
    expect(saved()).toBe(record);
    expect(log).toEqual(['failed to restore']);
  },
);

test('a page finds its command as it opens, and does nothing more once it is closed', async () => {
  const { rules, phone, calls, saved, log } = setUp({ [look]: found, [send]: done });
  phone.disk.set(key, JSON.stringify(command));
  const { result, unmount } = await renderHook(() => {
    const view = useCommand(rules);
    const { restore } = view;
    useEffect(() => void restore(), [restore]);
    return view;
  });
  await act(async () => new Promise(setImmediate));
  expect(result.current).toMatchObject({ pending: null, restored: true, busy: false });
  expect(log).toEqual(['restored r1', 'DONE by check']);
  expect(saved()).toBeUndefined();
  await unmount();
  await result.current.run(command);
  expect(calls).toEqual([look]);
});
