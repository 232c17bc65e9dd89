import { randomUUID } from 'node:crypto';
import { check, object, optional, pipe, regex, string, transform, uuid } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { countUse, secondsLeft } from '../core/limits.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { push } from '../pushes.ts';
import { isActive, type Job, type User, users } from '../world.ts';
import { may } from './machine.ts';

type Message = {
  id: string;
  client_id: string;
  /** Counted from 1 within the conversation. */
  sequence: number;
  from: string;
  body: string;
  created_at: string;
};

/** By the ride and its driver: who takes over a ride doesn't read what the one before was told. */
const conversations = table<Message[]>('messages');
const nameOf = (job: Job) => `${job.id} ${job.driver_user_id}`;
/** The last message that each of the two has read, by conversation and person. */
const seen = table<number>('seen messages');
const readerOf = (job: Job, user: User) => `${nameOf(job)} ${user.id}`;
const lastSeen = (job: Job, user: User) => seen.get(readerOf(job, user)) ?? 0;
const mostAtOnce = 50;

const isText = (body: string) =>
  body.trim() !== '' &&
  body.length <= 1000 &&
  [...body].every((sign) => (sign >= ' ' && sign !== '\x7F') || '\t\n\r'.includes(sign));
const Outgoing = object({
  client_id: pipe(string(), uuid()),
  assignment_driver_id: string(),
  body: pipe(string(), check(isText)),
});
const Place = optional(pipe(string(), regex(/^[1-9]\d*$/), transform(Number)));
const Range = object({ after: Place, before: Place });

/**
 * What came after a message, or the latest before one; without either, the latest. Riders write where they live and how
 * to get in, which is nobody's business after the ride.
 */
export function messagesOf(job: Job, user: User, query: URLSearchParams) {
  if (!isActive(job)) throw new Refusal(409, 'RIDE_MESSAGE_UNAVAILABLE');
  const { after, before = Number.POSITIVE_INFINITY } = read(Range, Object.fromEntries(query));
  const all = conversations.get(nameOf(job)) ?? [];
  const found = all.filter(({ sequence }) => (after ? sequence > after : sequence < before));
  const page = after ? found.slice(0, mostAtOnce) : found.slice(-mostAtOnce);
  const about = sides(job, user);
  // An answer may get lost. What a phone asks to go on from has arrived there.
  if (after) seen.set(readerOf(job, user), Math.max(lastSeen(job, user), after));
  return {
    ...about,
    messages: page.map((each) => shown(each, user)),
    more: found.length > mostAtOnce,
    direction: after ? 'newer' : 'older',
  };
}

/** How many messages this person hasn't read: the ride's own record tells it, so that nobody has to ask for them. */
export const unreadBy = (job: Job, user: User) =>
  (conversations.get(nameOf(job)) ?? []).filter(
    ({ from, sequence }) => from !== user.id && sequence > lastSeen(job, user),
  ).length;

/** Stores a message once, however often it is sent. Riders have no chat in the car, so it ends with the start. */
export function sendMessage(job: Job, user: User, sent: unknown) {
  const { client_id, assignment_driver_id, body } = read(Outgoing, sent, 'RIDE_MESSAGE_INVALID');
  const about = sides(job, user);
  if (assignment_driver_id !== about.assignment_driver_id)
    throw new Refusal(409, 'RIDE_MESSAGE_ASSIGNMENT_CHANGED');

  const all = conversations.of(nameOf(job), () => []);
  const stored = all.find((each) => each.from === user.id && each.client_id === client_id);
  if (stored && stored.body !== body) throw new Refusal(409, 'RIDE_MESSAGE_INVALID');
  if (stored) return { ...about, message: shown(stored, user) };

  if (!may(job, 'release')) throw new Refusal(409, 'RIDE_MESSAGE_UNAVAILABLE');
  const sender = `messages ${user.id}`;
  const wait = secondsLeft(sender, 20, 60);
  if (wait > 0) throw new Refusal(429, 'RIDE_MESSAGE_RATE_LIMITED', { retry_after_seconds: wait });
  countUse(sender);
  const message: Message = {
    id: randomUUID(),
    client_id,
    sequence: all.length + 1,
    from: user.id,
    body,
    created_at: timestamp(),
  };
  all.push(message);
  const other = users.get(user.id === job.driver_user_id ? job.rider_user_id : about.assignment_driver_id);
  if (other) push(other, `${user.displayName} wrote to you`, body, { job_id: job.id });
  return { ...about, message: shown(message, user) };
}

function sides(job: Job, user: User) {
  if (!job.driver_user_id) throw new Refusal(409, 'RIDE_MESSAGE_UNAVAILABLE');
  return {
    job_id: job.id,
    assignment_driver_id: job.driver_user_id,
    viewer_role: user.id === job.driver_user_id ? 'driver' : 'rider',
  };
}

const shown = ({ from, sequence, ...message }: Message, user: User) => ({
  ...message,
  sequence: `${sequence}`,
  sender: from === user.id ? 'self' : 'other',
});
