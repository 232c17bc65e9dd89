import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import type { Job, JobStatus } from '../world.ts';

const beforeStart: JobStatus[] = [
  'DRIVER_ASSIGNED',
  'DRIVER_EN_ROUTE',
  'DRIVER_ARRIVED',
  'WAITING_FOR_VERIFICATION',
];

/** From where each step leads where. Nothing else changes the status of a ride. */
const steps = {
  assign: { from: ['SEARCHING'], to: 'DRIVER_ASSIGNED' },
  giveUp: { from: ['SEARCHING'], to: 'NO_DRIVER_FOUND' },
  setOut: { from: ['DRIVER_ASSIGNED'], to: 'DRIVER_EN_ROUTE' },
  arrive: { from: ['DRIVER_EN_ROUTE'], to: 'DRIVER_ARRIVED' },
  issuePin: { from: ['DRIVER_ARRIVED', 'WAITING_FOR_VERIFICATION'], to: 'WAITING_FOR_VERIFICATION' },
  start: { from: ['WAITING_FOR_VERIFICATION'], to: 'IN_PROGRESS' },
  complete: { from: ['IN_PROGRESS'], to: 'COMPLETED' },
  endEarly: { from: ['IN_PROGRESS'], to: 'ENDED_EARLY' },
  release: { from: beforeStart, to: 'SEARCHING' },
  cancel: { from: ['SEARCHING', ...beforeStart], to: 'CANCELLED' },
  /** Only the support team ends what nobody else can. */
  settle: { from: [...beforeStart, 'IN_PROGRESS'], to: 'CANCELLED' },
} satisfies Record<string, { from: JobStatus[]; to: JobStatus }>;

export type Step = keyof typeof steps;
type Changes = Partial<Omit<Job, 'id' | 'job_status' | 'updated_at'>>;

type Watch = (job: Job, step: Step) => void;
const watches: Watch[] = [];

/** Tells of every step that a ride has taken. */
export function afterStep(watch: Watch) {
  watches.push(watch);
}

export function may(job: Job, step: Step): boolean {
  const from: JobStatus[] = steps[step].from;
  return from.includes(job.job_status);
}

/** Takes the step, or refuses with a code that makes the phone look again. */
export function take(job: Job, step: Step, changes?: () => Changes): Job {
  if (!may(job, step)) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  Object.assign(job, changes?.(), { job_status: steps[step].to, updated_at: timestamp() });
  for (const watch of watches) watch(job, step);
  return job;
}

/** The answer of a step may get lost, and the phone asks again: that changes nothing. */
export function takeOnce(job: Job, step: Step, changes?: () => Changes): Job {
  return job.job_status === steps[step].to ? job : take(job, step, changes);
}

/** Changes what stands beside the status. */
export function note(job: Job, changes: Changes): Job {
  return Object.assign(job, changes, { updated_at: timestamp() });
}

/** Where no step leads: for trying what shows a ride that stands like this. */
export function place(job: Job, to: JobStatus, changes: Changes): Job {
  return Object.assign(job, changes, { job_status: to, updated_at: timestamp() });
}
