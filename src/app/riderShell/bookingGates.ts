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
  // Out of sight it only stays as the rider left it: behind a trip from a list, or while its request is in doubt. One
  // to share a ride has a page of its own after its first answer.
  const inDoubt = shell.courier === null && (shell.ride !== null || shell.sending.share);
  // Nor does a ride take it away that was booked on another phone, or whose time has come.
  const interrupted = planned && begun && settled && !mayPlan;
  const waits = shell.trip ? shell.planning && (mayPlan || interrupted) : inDoubt || interrupted;
  return {
    mayPlan,
    mayBook: mayPlan && facts.balanceFresh && facts.balance?.booking_blocked === false,
    plannerShown,
    plannerAlive: plannerShown || (planned && waits),
    /** What was begun in the planner is there again once the ride is over. */
    interrupted,
  };
}
