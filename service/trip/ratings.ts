/*
 * Lets the rider of a completed ride score its driver once, and shows either side where that
 * stands. A rating is kept under the job's id and the rater's id with a space between. Reading,
 * checking and storing must build this key alike, because an entry under it is also what ends the
 * right to rate.
 */
import { randomUUID } from 'node:crypto';
import {
  array,
  integer,
  maxLength,
  maxValue,
  minValue,
  nullish,
  number,
  object,
  optional,
  pipe,
  string,
} from 'valibot';
import { timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { type Job, jobs, mean, ratings, ratingsOf, type User, users } from '../world.ts';

const Given = object({
  score: pipe(number(), integer(), minValue(1), maxValue(5)),
  tags: optional(pipe(array(pipe(string(), maxLength(40))), maxLength(6)), []),
  private_feedback: nullish(pipe(string(), maxLength(500)), null),
});

/** What one side gave the other, and what others think of them. */
export function ratingsFor(job: Job, viewer: User) {
  const other = users.get((viewer.id === job.rider_user_id ? job.driver_user_id : job.rider_user_id) ?? '');
  return {
    job: { id: job.id, job_status: job.job_status },
    can_rate: mayRate(job, viewer),
    my_rating: ratings.get(`${job.id} ${viewer.id}`) ?? null,
    counterparty_reputation: other && {
      user_id: other.id,
      public_rating: mean(ratingsOf(other)),
      completed_jobs: completedBy(other),
    },
  };
}

/**
 * Counts rides on both sides, as rider and as driver, by walking through all jobs at each call.
 */
export function completedBy({ id }: User): number {
  return jobs
    .values()
    .filter(
      (job) => job.job_status === 'COMPLETED' && (job.rider_user_id === id || job.driver_user_id === id),
    )
    .toArray().length;
}

/**
 * For a driver this is false whatever the status, so `ratingsFor` never offers one to rate.
 */
const mayRate = (job: Job, rider: User) =>
  job.job_status === 'COMPLETED' && rider.id === job.rider_user_id && !ratings.has(`${job.id} ${rider.id}`);

/** Once and for good. */
export function rate(job: Job, rider: User, json: Record<string, unknown>) {
  const given = read(Given, json, 'INVALID_RATING');
  // A second attempt ends here, as the first has left its entry.
  if (!mayRate(job, rider) || !job.driver_user_id) throw new Refusal(409, 'RATING_NOT_AVAILABLE');
  ratings.set(`${job.id} ${rider.id}`, {
    id: randomUUID(),
    job_id: job.id,
    rater_user_id: rider.id,
    rated_user_id: job.driver_user_id,
    rating_type: 'RIDER_RATES_DRIVER',
    ...given,
    submitted_at: timestamp(),
  });
}
