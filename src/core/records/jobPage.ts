import * as v from 'valibot';
import { itemsOf } from '../answers';
import { type Job, jobSchema } from './trip';

/** A page of a rider's or a driver's trips. */
export const jobPageSchema = v.looseObject({
  // One odd trip may be left out, but no list at all must not pass for an empty one.
  jobs: v.pipe(v.array(v.unknown()), itemsOf(jobSchema)),
  /** Where the next page begins; null on the last one */
  next_offset: v.nullish(v.pipe(v.number(), v.safeInteger()), null),
});
export type JobPage = v.InferOutput<typeof jobPageSchema>;

/** One entry a trip, the latest that was read, in the place of the first. */
export const eachOnce = (jobs: readonly Job[]): Job[] => [
  ...new Map(jobs.map((job) => [job.id, job])).values(),
];
