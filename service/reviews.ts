import { Refusal } from './core/refusal.ts';
import type { User } from './world.ts';

/** `plate` names one of several vehicles. */
type Decide = (user: User, approved: boolean, reason: string | null, plate?: string) => void;

type Watch = (user: User, subject: string, approved: boolean, reason: string | null) => void;

/** What people at the company decide about, by its name; every feature adds its own. */
const subjects = new Map<string, Decide>();

export function reviewed(subject: string, decide: Decide) {
  subjects.set(subject, decide);
}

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
  const decide = subjects.get(subject);
  if (!decide) throw new Refusal(400, 'INVALID_REVIEW');
  decide(user, approved, reason, plate);
  for (const watch of watches) watch(user, subject, approved, reason);
}

export const approve = (user: User, subject: string, plate?: string) =>
  review(user, subject, true, null, plate);
export const reject = (user: User, subject: string, reason: string | null = null) =>
  review(user, subject, false, reason);
