/*
 * Runs the conversation hook for rider and driver against a small backend in memory, over a line
 * that can cut, refuse, lose or delay any call. Both sides share the stored messages but have a
 * conversation of their own, so what one writes reaches the other only through a read. Fake timers
 * drive the polling and the delays. The tests compare what the phone shows with what the backend
 * has really stored, received and been told as read.
 */
import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { ApiError } from '../../core/apiError';
import type { Sides } from './chatMessages';
import { openConversation, useConversation } from './useConversation';

beforeEach(() => {
  AppState.currentState = 'active';
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

/**
 * The backend keeps the role that wrote a message. Whoever asks gets it as self or other instead,
 * so one stored message reads differently on the two sides.
 */
type Stored = { id: string; client_id: string; sequence: string; body: string; from: string };
type Sent = { client_id: string; body: string };
/** What becomes of a call. After `lost` and `late` it has reached the backend, but the phone never hears so. */
type Fate = 'cut' | 'refused' | 'lost' | 'late' | undefined;

const uuid = (at: number) => `0a1b2c3d-0000-4000-8000-${String(at).padStart(12, '0')}`;

/** The ride's conversation as the backend keeps it, over a line that may do anything. */
function backend() {
  const stored: Stored[] = [];
  const posts: Sent[] = [];
  /** Up to which message each of them has told that they have it. */
  const seen = { rider: 0, driver: 0 };
  // Asked once for each call, before the backend sees it. Tests replace it to decide what happens
  // from then on.
  const line = { fate: (_method: string, _role: Sides['role']): Fate => undefined };
  const answer = (role: Sides['role'], path: string, method: string, body?: Sent) => {
    const tell = ({ from, ...message }: Stored) => ({
      ...message,
      sender: from === role ? 'self' : 'other',
      created_at: '2026-07-01T08:00:00Z',
    });
    const about = { ok: true, job_id: 'j1', assignment_driver_id: 'd1', viewer_role: role };
    if (body && method === 'POST') {
      posts.push(body);
      // A client id that is already stored gives back the stored message instead of a second one.
      // This is what makes sending again harmless.
      let message = stored.find(({ client_id }) => client_id === body.client_id);
      if (!message) {
        const at = stored.length + 1;
        message = { id: uuid(at), client_id: body.client_id, sequence: `${at}`, body: body.body, from: role };
        stored.push(message);
      }
      return { ...about, message: tell(message) };
    }
    // Places count from 1 without gaps, so the number after which to read is also how many
    // messages to skip: with three stored, after=2 gives the third alone. Without a query all are
    // given, as an older page.
    const after = Number(path.split('?after=')[1] ?? 0);
    // A read without a cursor counts as 0 and must not take back what was told before.
    seen[role] = Math.max(seen[role], after);
    const messages = stored.slice(after).map(tell);
    return { ...about, messages, more: false, direction: after ? 'newer' : 'older' };
  };
  const open = async (role: Sides['role']) => {
    const request = async (path: string, method = 'GET', body?: Sent) => {
      const fate = line.fate(method, role);
      // Refused and cut calls end here, before anything is stored. Lost and late ones go through
      // the backend first and fail afterwards. Only a post is uncertain, as a failed read changes
      // nothing that matters to the sender.
      if (fate === 'refused') throw new ApiError('RIDE_MESSAGE_RATE_LIMITED', 429);
      if (fate === 'cut') throw new ApiError('CONNECTION_INTERRUPTED', 0, { uncertain: method === 'POST' });
      const said = answer(role, path, method, body);
      // Longer than the polling interval of four seconds, so reads can overtake a late post.
      if (fate === 'late') await new Promise((resolve) => setTimeout(resolve, 9000));
      if (fate) throw new ApiError('CONNECTION_INTERRUPTED', 0, { uncertain: method === 'POST' });
      return said;
    };
    const sides = { jobId: 'j1', driverId: 'd1', role };
    const api = { request } as never;
    const chat = openConversation();
    const { result, unmount } = await renderHook(() => useConversation(api, sides, chat));
    const now = () => result.current;
    const write = async (text: string) => {
      await act(async () => now().onDraft(text));
      await act(async () => now().onSend());
    };
    return { now, write, close: unmount, texts: () => now().history.map(({ body }) => body) };
  };
  return { stored, posts, seen, line, open };
}
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test.each([2, 3, 1000])(
  'messages arrive once and in order on both sides, though one answer in %i is lost',
  async (nth) => {
    const { stored, line, open } = backend();
    const calls = { rider: 0, driver: 0 };
    // Reads and posts are counted together, for each side on its own. With 2, the second, fourth
    // and sixth call of a side are lost.
    line.fate = (_, role) => (++calls[role] % nth ? undefined : 'lost');
    const rider = await open('rider');
    const driver = await open('driver');
    const said: string[] = [];
    for (const [at, side] of [rider, driver, driver, rider, rider, driver].entries()) {
      const text = `Message ${at}`;
      said.push(text);
      await side.write(text);
      // The draft empties once an answer or a read has shown that the message arrived. If a read
      // did so during the second that passes, sending again finds no text and does nothing.
      for (let turn = 0; side.now().draft !== '' && turn < 20; turn++) {
        await pass(1000);
        await act(async () => side.now().onSend());
      }
      expect(side.now()).toMatchObject({ draft: '', pending: null });
    }
    // Three polling intervals, so that a side whose last read was lost gets another chance.
    await pass(12_000);
    expect(stored.map(({ body }) => body)).toEqual(said);
    expect(rider.texts()).toEqual(said);
    expect(driver.texts()).toEqual(said);
  },
);

test('what a chat has just shown counts as read once it closes', async () => {
  const { seen, open } = backend();
  const driver = await open('driver');
  await driver.write('At the blue gate');
  const rider = await open('rider');
  expect(rider.texts()).toEqual(['At the blue gate']);
  // The first read had no cursor to send, so the backend doesn't know yet that the message was
  // shown. Closing sends the cursor.
  expect(seen.rider).toBe(0);
  await rider.close();
  expect(seen.rider).toBe(1);
});

test('a text that didn’t arrive stays, and goes out again as the same message', async () => {
  const { posts, stored, line, open } = backend();
  const rider = await open('rider');
  const fates = ['cut', undefined] as const;
  let at = 0;
  line.fate = (method) => (method === 'POST' ? fates[at++] : undefined);
  await rider.write(' Blue gate ');
  // The draft keeps its blanks as typed, while the message to be sent is trimmed. The line still
  // counts as live, because the reads go through.
  expect(rider.now()).toMatchObject({ draft: ' Blue gate ', pending: { body: 'Blue gate' }, live: true });
  expect(rider.now().error).toMatch(/^Messages could not be confirmed/);
  const { pending } = rider.now();
  await act(async () => rider.now().onSend());
  // The cut post never got to the backend. The one that did equals the pending message, client id
  // included.
  expect(posts).toEqual([pending]);
  expect(stored).toHaveLength(1);
  expect(rider.now()).toMatchObject({ draft: '', pending: null, error: '' });
});

test('a refused text can be changed and sent anew', async () => {
  const { stored, line, open } = backend();
  const rider = await open('rider');
  line.fate = (method) => (method === 'POST' ? 'refused' : undefined);
  await rider.write('Blue gate');
  // With nothing pending, the next try makes a new message from the changed draft.
  expect(rider.now()).toMatchObject({ draft: 'Blue gate', pending: null });
  expect(rider.now().error).toMatch(/^Please wait a moment/);
  line.fate = () => undefined;
  await rider.write('Green gate');
  expect(stored.map(({ body }) => body)).toEqual(['Green gate']);
});

test('whoever has to wait with a second try still sends the same message', async () => {
  const { line, open } = backend();
  const rider = await open('rider');
  // The first try is stored but its answer is lost, so the refusal of the second doesn't prove
  // that nothing arrived. The message stays pending, and the late reads can't settle it yet.
  const fates = ['lost', 'refused'] as const;
  let at = 0;
  line.fate = (method) => (method === 'POST' ? fates[at++] : 'late');
  await rider.write('Blue gate');
  await act(async () => rider.now().onSend());
  expect(rider.now()).toMatchObject({ draft: 'Blue gate', pending: { body: 'Blue gate' } });
  line.fate = () => undefined;
  await pass(20_000);
  expect(rider.now()).toMatchObject({ draft: '', pending: null, error: '' });
});

test('once a read has shown a message, nobody is told that it failed', async () => {
  const { line, open } = backend();
  const rider = await open('rider');
  line.fate = (method) => (method === 'POST' ? 'late' : undefined);
  await rider.write('Blue gate');
  expect(rider.now()).toMatchObject({ busy: true, pending: { body: 'Blue gate' } });
  // A read shows the message while the post still waits. When the post fails after nine seconds,
  // nothing is pending any more and the failure leaves the conversation as it is.
  await pass(10_000);
  expect(rider.now()).toMatchObject({ draft: '', pending: null, error: '', busy: false });
  expect(rider.texts()).toEqual(['Blue gate']);
});

test('nothing is sent over a line that is down', async () => {
  const { posts, line, open } = backend();
  const rider = await open('rider');
  line.fate = (method) => (method === 'GET' ? 'cut' : undefined);
  // Long enough for one poll to fail, after which sending stops before a message is even made.
  // What was read before still counts as read.
  await pass(4000);
  await rider.write('Blue gate');
  expect(posts).toEqual([]);
  expect(rider.now()).toMatchObject({ draft: 'Blue gate', live: false, hasRead: true });
});
