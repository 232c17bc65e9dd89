import * as v from 'valibot';
import { uuid } from '../../core/answers';
import { ApiError } from '../../core/apiError';

// What rider and driver write to each other, as the backend tells it. A message must neither get lost nor show
// twice, so an answer with a single faulty message is refused as a whole.

const latest = '9223372036854775807';

/** Messages are numbered beyond what JavaScript counts exactly, so their numbers are compared as text. */
const inOrder = (a: string, b: string) => a.length - b.length || (a < b ? -1 : Number(a > b));

export const messageSequence = (value: unknown): value is string =>
  typeof value === 'string' && /^[1-9]\d*$/.test(value) && inOrder(value, latest) <= 0;

const isBody = (body: string) =>
  body.trim() !== '' &&
  body.length <= 1000 &&
  [...body].every((sign) => (sign >= ' ' && sign !== '\x7F') || '\t\n\r'.includes(sign));

const messageSchema = v.looseObject({
  id: uuid,
  /** What the sender's phone calls it. */
  client_id: uuid,
  /** Its place in the conversation. */
  sequence: v.custom<string>(messageSequence),
  sender: v.picklist(['self', 'other']),
  body: v.pipe(v.string(), v.check(isBody)),
  created_at: v.pipe(
    v.string(),
    v.check((time) => !Number.isNaN(Date.parse(time))),
  ),
});
export type TripMessage = v.InferOutput<typeof messageSchema>;

const pageSchema = v.looseObject({
  messages: v.pipe(v.array(messageSchema), v.maxLength(50), v.check(isHistory)),
  /** There are further messages in this direction. */
  more: v.boolean(),
  direction: v.picklist(['older', 'newer']),
});
export type TripMessagePage = v.InferOutput<typeof pageSchema>;

function isHistory(messages: TripMessage[]): boolean {
  const rises = messages.every(({ sequence }, at) => {
    const before = messages[at - 1];
    return !before || inOrder(before.sequence, sequence) < 0;
  });
  return rises && new Set(messages.map(({ id }) => id)).size === messages.length;
}

/** Whose conversation it is: that of one ride with one driver, seen from one side. */
export type Sides = { jobId: string; driverId: string; role: 'rider' | 'driver' };

const unreadable = ({ uncertain = false } = {}) =>
  new ApiError('RIDE_MESSAGE_RESPONSE_INVALID', 503, { uncertain });

function read<S extends v.GenericSchema>(schema: S, answer: unknown, sides: Sides): v.InferOutput<S> {
  const about = v.looseObject({
    ok: v.literal(true),
    job_id: v.literal(sides.jobId),
    assignment_driver_id: v.literal(sides.driverId),
    viewer_role: v.literal(sides.role),
  });
  const result = v.safeParse(schema, answer);
  if (!v.is(about, answer) || !result.success) throw unreadable();
  return result.output;
}

export const messagePage = (answer: unknown, sides: Sides): TripMessagePage =>
  read(pageSchema, answer, sides);

export type OutgoingTripMessage = { client_id: string; assignment_driver_id: string; body: string };

const isSame = (message: TripMessage, sent: OutgoingTripMessage) =>
  message.sender === 'self' && message.client_id === sent.client_id && message.body === sent.body;

/** The message as it was stored. If the answer tells another one, ours may have arrived or not. */
export function sentMessage(answer: unknown, sides: Sides, sent: OutgoingTripMessage): TripMessage {
  const { message } = read(v.looseObject({ message: messageSchema }), answer, sides);
  if (!isSame(message, sent)) throw unreadable({ uncertain: true });
  return message;
}

export const holds = (page: TripMessagePage, sent: OutgoingTripMessage) =>
  page.messages.some((message) => isSame(message, sent));

const lasting = ['sequence', 'body', 'sender', 'client_id'] as const;

/** One history in its order, each message once. Fails where a message says something else than before. */
export function mergeMessages(
  current: readonly TripMessage[],
  incoming: readonly TripMessage[],
): TripMessage[] {
  const byId = new Map(current.map((message) => [message.id, message]));
  for (const message of incoming) {
    const held = byId.get(message.id);
    if (held && lasting.some((field) => held[field] !== message[field])) throw unreadable();
    byId.set(message.id, message);
  }
  return [...byId.values()].sort((one, other) => inOrder(one.sequence, other.sequence));
}

const over =
  'This conversation is no longer available for the current ride. Return to pickup and refresh the ride.';
const texts = new Map([
  ['RIDE_MESSAGE_UNAVAILABLE', over],
  ['RIDE_MESSAGE_ACCESS_DENIED', over],
  ['RIDE_MESSAGE_ASSIGNMENT_CHANGED', over],
  ['RIDE_MESSAGE_RATE_LIMITED', 'Please wait a moment before sending another message.'],
  ['RIDE_MESSAGE_INVALID', 'Write a message of up to 1,000 characters.'],
]);

export const tripMessageError = (error: unknown): string =>
  texts.get(error instanceof ApiError ? error.code : '') ??
  'Messages could not be confirmed. Check your connection and try again.';
