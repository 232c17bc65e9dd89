import { randomInt } from 'node:crypto';
import { integer, number, object, picklist, pipe } from 'valibot';
import { timestamp } from '../core/clock.ts';
import { previewOf } from '../core/previews.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { keepParcel } from '../courier/deliveries.ts';
import { isActive, type Job, users } from '../world.ts';
import { keepApart } from './dispatch.ts';
import { startBreakAfter } from './duty.ts';
import { cancelled } from './ending.ts';
import { may, note, takeOnce } from './machine.ts';

type Check = { details_confirmed_at: string | null; mismatch_case: { reference: string } | null };

/** What the rider saw at the door: whether driver and car are those that the app shows. */
const checks = table<Check>('pickup checks');

/** Another driver is another check. */
export const checkOf = (job: Job) =>
  checks.of(`${job.id} ${job.driver_user_id}`, () => ({ details_confirmed_at: null, mismatch_case: null }));

export function confirmDetails(job: Job) {
  if (!may(job, 'issuePin')) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  const check = checkOf(job);
  check.details_confirmed_at ??= timestamp();
  return { details_confirmed_at: check.details_confirmed_at };
}

/** The rider does not get in: the ride ends without a fee, and somebody looks into it. */
export function reportMismatch(job: Job) {
  const check = checkOf(job);
  if (!check.mismatch_case) {
    if (!may(job, 'issuePin')) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
    keepParcel(job);
    takeOnce(job, 'cancel', () => ({ ...cancelled(0), dispatch_pause_reason: 'RIDER_SAFETY_MISMATCH' }));
    keepApart(job);
    check.mismatch_case = { reference: `VS-${100_000 + randomInt(900_000)}` };
    startBreakAfter(job);
  }
  return { job_status: job.job_status, investigation_opened: true, ...check.mismatch_case };
}

const Preference = object({
  conversation_preference: picklist(['NO_PREFERENCE', 'QUIET', 'HAPPY_TO_CHAT']),
  expected_revision: pipe(number(), integer()),
});

/** Of two screens that change the same wish, the one that knew the latest wins. */
export function preferConversation(job: Job, json: Record<string, unknown>) {
  const { conversation_preference, expected_revision } = read(Preference, json);
  if (!isActive(job)) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  if (expected_revision !== job.conversation_preference_revision)
    throw new Refusal(409, 'CONVERSATION_PREFERENCE_STALE');
  return note(job, { conversation_preference, conversation_preference_revision: expected_revision + 1 });
}

/** The driver may see whom to look for, as long as the ride goes on. */
export function riderPhoto(job: Job, origin: string) {
  const photo = isActive(job) && users.get(job.rider_user_id)?.photo;
  return photo
    ? { status: 'SAVED', capture_id: photo.id, ...previewOf(origin, photo.file) }
    : { status: 'MISSING', capture_id: null, url: null, expires_at: null };
}
