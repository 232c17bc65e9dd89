/*
 * Feeds made-up backend answers to the checks for trip messages: a valid one comes back as it is,
 * a faulty one is refused as a whole. Small builders make valid messages and pages, which the
 * cases then change in one detail, and the thrown error is caught and returned so that it can be
 * compared like any value. The last tests merge histories out of order and turn errors into the
 * texts that people read.
 */
import { ApiError } from '../../core/apiError';
import {
  mergeMessages,
  messagePage,
  messageSequence,
  sentMessage,
  type TripMessage,
  tripMessageError,
} from './chatMessages';

const sides = { jobId: 'j1', driverId: 'd1', role: 'rider' } as const;
const about = { ok: true, job_id: 'j1', assignment_driver_id: 'd1', viewer_role: 'rider' };
/**
 * Padding keeps the last group at twelve digits, so any small number gives a well-formed id.
 * Client ids are made 500 further on and don't meet the message ids of a page of fifty.
 */
const id = (at: number) => `0a1b2c3d-0000-4000-8000-${String(at).padStart(12, '0')}`;
const message = (at: number, changes: Partial<TripMessage> = {}): TripMessage => ({
  id: id(at),
  client_id: id(at + 500),
  sequence: `${at}`,
  sender: 'other',
  body: `Message ${at}`,
  created_at: '2026-07-01T08:00:00Z',
  ...changes,
});
const page = (messages: unknown[], more: object = {}) => ({
  ...about,
  messages,
  more: false,
  direction: 'older',
  ...more,
});
const unreadable = { code: 'RIDE_MESSAGE_RESPONSE_INVALID', status: 503 };
/**
 * Gives undefined if nothing was thrown, so comparing with undefined proves that the answer was
 * accepted.
 */
const failure = (act: () => unknown) => {
  try {
    act();
  } catch (error) {
    return error;
  }
  return undefined;
};

// The upper limit is the largest signed 64-bit integer. Twenty digits are refused by their length:
// compared as plain text, 1000… would come before 9223… and pass.
test.each([
  ['1', true],
  ['9223372036854775807', true],
  ['9223372036854775808', false],
  ['10000000000000000000', false],
  ['0', false],
  ['01', false],
  ['-1', false],
  ['1.5', false],
  [' 1', false],
  [1, false],
])('%p is a place in a conversation: %p', (value, expected) => {
  expect(messageSequence(value)).toBe(expected);
});

// The length counts before blanks are trimmed, so one space and 1000 letters make 1001 and are
// refused. In the wrong order, 10 comes before 9: plain text order would let that pass, but the
// shorter number counts as the smaller.
test.each<[string, unknown, boolean]>([
  ['an empty page', page([]), true],
  ['fifty messages', page(Array.from({ length: 50 }, (_, at) => message(at + 1))), true],
  ['one message too many', page(Array.from({ length: 51 }, (_, at) => message(at + 1))), false],
  ['a long text', page([message(1, { body: 'x'.repeat(1000) })]), true],
  ['a text that is too long', page([message(1, { body: ` ${'x'.repeat(1000)}` })]), false],
  ['lines and tabs', page([message(1, { body: 'Gate 4\r\n\tblue' })]), true],
  ['a bell', page([message(1, { body: 'Gate\u0007' })]), false],
  ['blanks only', page([message(1, { body: ' \n' })]), false],
  ['an id in capitals', page([message(1, { id: id(1).toUpperCase() })]), true],
  ['the same place twice', page([message(1), message(2, { sequence: '1' })]), false],
  ['the wrong order', page([message(10), message(9)]), false],
  ['the same message twice', page([message(1), message(2, { id: id(1) })]), false],
  ['another ride', page([], { job_id: 'j2' }), false],
  ['another driver', page([], { assignment_driver_id: 'd2' }), false],
  ['the other side', page([], { viewer_role: 'driver' }), false],
])('a page with %s', (_, answer, readable) => {
  expect(failure(() => messagePage(answer, sides))).toEqual(
    readable ? undefined : expect.objectContaining({ ...unreadable, uncertain: false }),
  );
});

const sent = { client_id: id(7), assignment_driver_id: 'd1', body: 'I can see you' };
const stored = message(1, { sender: 'self', client_id: sent.client_id, body: sent.body });

test.each<[string, object]>([
  ['another text', { body: 'I can see  you' }],
  ['another name', { client_id: id(8) }],
  ['somebody else’s', { sender: 'other' }],
])('a message stored as %s may or may not have arrived', (_, changes) => {
  expect(sentMessage({ ...about, message: stored }, sides, sent)).toEqual(stored);
  // The answer is well formed and about the right ride, but tells of another message. So the error
  // is marked uncertain, unlike that of an unreadable page.
  const error = failure(() => sentMessage({ ...about, message: { ...stored, ...changes } }, sides, sent));
  expect(error).toMatchObject({ ...unreadable, uncertain: true });
});

test('pages make one history: in order, each message once, and none rewritten', () => {
  // As JavaScript numbers the first two would be equal, since 9007199254740993 rounds to
  // 9007199254740992. Only a comparison as text puts them in order.
  const places = ['9007199254740993', '9007199254740992', '7'];
  const [late, early, first] = places.map((sequence, at) => message(at + 1, { sequence }));
  if (!late || !early || !first) throw new Error();
  const held = mergeMessages([late], [early, first]);
  expect(held).toEqual([first, early, late]);
  expect(mergeMessages(held, [early, late])).toEqual(held);
  expect(failure(() => mergeMessages(held, [{ ...early, body: 'Something else' }]))).toMatchObject(
    unreadable,
  );
});

test('a failure that the backend names is told as such', () => {
  expect(tripMessageError(new ApiError('RIDE_MESSAGE_RATE_LIMITED', 429))).toMatch(/^Please wait/);
  // The same words in a plain Error don't count: the code is looked up for an ApiError alone.
  expect(tripMessageError(new Error('RIDE_MESSAGE_RATE_LIMITED'))).toMatch(
    /^Messages could not be confirmed/,
  );
});
