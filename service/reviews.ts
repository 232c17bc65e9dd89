import { Refusal } from './core/refusal.ts';
import type { Role, User } from './world.ts';

/** `plate` names one of several vehicles. */
type Decide = (user: User, approved: boolean, reason: string | null, plate?: string) => void;

type Watch = (user: User, subject: string, approved: boolean, reason: string | null) => void;

/** What people at the company decide about, by its name; every feature adds its own. */
const subjects = new Map<string, { role: Role; decide: Decide }>();

/** Adds what is decided about riders, or about drivers. */
export function reviewed(role: Role, subject: string, decide: Decide) {
  subjects.set(subject, { role, decide });
}

function find(subject: string) {
  const found = subjects.get(subject);
  if (!found) throw new Refusal(400, 'INVALID_REVIEW');
  return found;
}
export const reviewedRole = (subject: string) => find(subject).role;

const watches: Watch[] = [];
/** Tells of every decision, once it holds. */
export function afterReview(watch: Watch) {
  watches.push(watch);
}

export function review(
  user: User,
  subject: string,
  approved: boolean,
  reason: string | null,
  plate?: string,
) {
  find(subject).decide(user, approved, reason, plate);
  for (const watch of watches) watch(user, subject, approved, reason);
}

export const approve = (user: User, subject: string, plate?: string) =>
  review(user, subject, true, null, plate);
export const reject = (user: User, subject: string, reason: string | null = null) =>
  review(user, subject, false, reason);
