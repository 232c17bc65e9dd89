import { randomUUID } from 'node:crypto';
import { maxLength, minLength, pipe, string, trim, uuid } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { writeToInbox } from '../notices.ts';
import { isPartOf } from '../rideShare/records.ts';
import { ownRide } from '../trip/rides.ts';
import { type User, users } from '../world.ts';

// One desk for all that people turn to the support team with: riders' cases, drivers' help requests, their safety
// and topic cases, and alerts from the panic button.

/** The statuses of each kind, the first for a new case and the second for one that somebody has taken. */
const statuses = {
  SUPPORT_CASE: ['OPEN', 'IN_PROGRESS', 'AWAITING_RIDER', 'CLOSED'],
  HELP_CASE: ['OPEN', 'OPEN', 'AWAITING_DRIVER_RESPONSE', 'CLOSED', 'RESOLVED', 'REJECTED'],
  SAFETY_CASE: ['OPEN', 'OPEN', 'AWAITING_DRIVER_RESPONSE', 'CLOSED', 'RESOLVED', 'REJECTED'],
  PANIC_ALERT: ['OPEN', 'ACKNOWLEDGED', 'RESOLVED'],
} as const;

export type Kind = keyof typeof statuses;

type Entry = {
  id: string;
  /** The desk itself writes down what becomes of a case. */
  from: 'OWNER' | 'TEAM' | 'DESK';
  body: string;
  created_at: string;
};

export type Case = {
  id: string;
  kind: Kind;
  user_id: string;
  topic: string;
  subtopic: string | null;
  job_id: string | null;
  /** Where a form was filled in, what stood there; else it is the first message. */
  description: string | null;
  status: string;
  messages: Entry[];
  /** Files of the store. */
  screenshots: string[];
  alert: { location: object | null; accidental_at: string | null } | null;
  created_at: string;
  updated_at: string;
};

type Request = { asked: string; payload: Record<string, unknown>; case: string };

/** In the order in which they came. */
const cases = table<Case>('support cases');
const requests = table<Request>('support requests');

export const text = (most: number) => pipe(string(), trim(), minLength(1), maxLength(most));

export const allCases = () => [...cases.values()];

/** One person's cases, newest first. */
export const casesOf = (user: User, ...kinds: Kind[]) =>
  allCases()
    .filter((each) => each.user_id === user.id && kinds.includes(each.kind))
    .reverse();

export function ownCase(user: User, id: string, kind: Kind): Case {
  const found = cases.get(id);
  if (found?.user_id !== user.id || found.kind !== kind) throw new Refusal(404, 'SUPPORT_CASE_NOT_FOUND');
  return found;
}

/** People write about their own trips only. A shared ride stands among these once it is over. */
export function checkTrip(user: User, id: string | null) {
  if (id && !isPartOf(user, id)) ownRide({ user, params: { id } });
}

export const referenceOf = ({ id }: Case) => id.slice(0, 8).toUpperCase();

export const isOver = ({ status }: Case) => ['CLOSED', 'RESOLVED', 'REJECTED'].includes(status);

export function openCase(
  user: User,
  kind: Kind,
  details: Pick<Case, 'topic'> & Partial<Case>,
  message?: string,
): Case {
  const made: Case = {
    id: randomUUID(),
    kind,
    user_id: user.id,
    subtopic: null,
    job_id: null,
    description: null,
    status: statuses[kind][0],
    messages: [],
    screenshots: [],
    alert: null,
    created_at: timestamp(),
    updated_at: timestamp(),
    ...details,
  };
  if (message) write(made, 'OWNER', message);
  cases.set(made.id, made);
  return made;
}

/** Its owner writes again; a case that counted as settled is open once more, but for a closed one. */
export function addReply(about: Case, body: string): Case {
  if (about.status === 'CLOSED') throw new Refusal(409, 'SUPPORT_CASE_CLOSED');
  write(about, 'OWNER', body);
  if (isOver(about) || about.status.startsWith('AWAITING_')) about.status = statuses[about.kind][1];
  return about;
}

/** The team writes; whoever answers a new case has taken it, unless a status says more. */
export function answerCase(about: Case, body: string, wanted?: string): Case {
  const known: readonly string[] = statuses[about.kind];
  const status = wanted ?? (about.status === known[0] ? known[1] : about.status);
  if (!status || !known.includes(status)) throw new Refusal(400, 'INVALID_STATUS');
  write(about, 'TEAM', body);
  if (status !== about.status) write(about, 'DESK', becomes[status] ?? status);
  about.status = status;
  const owner = users.get(about.user_id);
  if (owner?.role === 'DRIVER')
    writeToInbox(owner, {
      kind: 'SUPPORT',
      title: 'VURO Support has answered',
      body,
      ...(about.kind !== 'PANIC_ALERT' && { target_kind: about.kind, target_id: about.id }),
    });
  return about;
}

const becomes: Record<string, string> = {
  OPEN: 'The case is open again.',
  IN_PROGRESS: 'The support team is looking into it.',
  AWAITING_RIDER: 'The support team waits for your reply.',
  AWAITING_DRIVER_RESPONSE: 'The support team waits for your reply.',
  CLOSED: 'The case was closed.',
  RESOLVED: 'The case was resolved.',
  REJECTED: 'The request was turned down.',
  ACKNOWLEDGED: 'A safety agent has taken the alert.',
};

function write(about: Case, from: Entry['from'], body: string) {
  about.updated_at = timestamp();
  about.messages.push({ id: randomUUID(), from, body, created_at: about.updated_at });
}

/**
 * Runs what a phone asks for under an id of its own, once, and gives the same case to whoever asks again.
 * Something else under a known id is refused; what was refused leaves its id free.
 */
export function requested(
  user: User,
  path: string,
  { request_id, ...payload }: Record<string, unknown>,
  act: () => Case,
): Case {
  const key = `${user.id} ${read(pipe(string(), uuid()), request_id)}`;
  const asked = `${path} ${JSON.stringify(payload)}`;
  const known = requests.get(key);
  if (known && known.asked !== asked) throw new Refusal(409, 'SUPPORT_REQUEST_CONFLICT');
  const about = known ? cases.get(known.case) : act();
  if (!about) throw new Refusal(404, 'SUPPORT_CASE_NOT_FOUND');
  requests.set(key, { asked, payload, case: about.id });
  return about;
}

/** What became of a request whose answer a phone never saw. */
export function requestOf(user: User, id: string): { payload: Record<string, unknown>; about: Case } {
  const known = requests.get(`${user.id} ${id}`);
  const about = known && cases.get(known.case);
  if (!about) throw new Refusal(404, 'SUPPORT_REQUEST_NOT_FOUND');
  return { payload: known.payload, about };
}
