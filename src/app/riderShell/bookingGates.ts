import * as v from 'valibot';
import { listOf, number } from '../../core/answers';
import { hasSaved, type ShellState } from './shellState';

export const availabilitySchema = v.looseObject({
  ok: v.literal(true),
  /** A running ride keeps the rider from planning another; rides that wait for their time don't. */
  can_plan: v.boolean(),
  scheduled_waiting_count: v.fallback(v.nullish(v.number()), 0),
});
export type BookingAvailability = v.InferOutput<typeof availabilitySchema>;

export const balanceSchema = v.looseObject({
  ok: v.literal(true),
  /** Unpaid deliveries keep the rider from booking. */
  booking_blocked: v.boolean(),
  outstanding_cents: number,
  dues: listOf(
    v.looseObject({ job_id: v.string(), debt_kind: v.fallback(v.string(), ''), amount_cents: number }),
  ),
});
export type BookerBalance = v.InferOutput<typeof balanceSchema>;

export type GateFacts = {
  shell: ShellState;
  /** The planner is there already. */
  planned: boolean;
  /** Something was entered in it that its rider would miss. */
  begun: boolean;
  restricted: boolean;
  ridesKnown: boolean;
  /** The last answer of each, which a failed request leaves as it was */
  availability: BookingAvailability | undefined;
  balance: BookerBalance | undefined;
  balanceFresh: boolean;
};

/** Whether a booking may be planned and sent now, and whether the planner is there for it. */
export function bookingGates({ shell, planned, begun, restricted, ...facts }: GateFacts) {
  const settled = !restricted && shell.restored && !hasSaved(shell) && !shell.sending.courier;
  const mayPlan = settled && facts.ridesKnown && facts.availability?.can_plan === true;
  const plannerShown = mayPlan && !shell.trip;
  // Out of sight, the planner stays as the rider left it while they look at a trip from a list, and until it is certain
  // that their request arrived: after a refusal they go on there. A shared ride has a page of its own from the first
  // answer on, also if that was lost.
  const inDoubt = shell.courier === null && (shell.ride !== null || shell.sending.share);
  // In the midst of planning another ride may begin, booked on another phone or ahead for this hour. What was entered
  // waits until that is over.
  const interrupted = planned && begun && settled && !mayPlan;
  const waits = shell.trip ? shell.planning && (mayPlan || interrupted) : inDoubt || interrupted;
  return {
    mayPlan,
    mayBook: mayPlan && facts.balanceFresh && facts.balance?.booking_blocked === false,
    plannerShown,
    plannerAlive: plannerShown || (planned && waits),
    /** Another ride came between the rider and what they were planning. */
    interrupted,
  };
}
