import { createShared } from '../../core/bus';
import { familyRide, ownRide, type Plan, type PlanChange } from './plan';
import { keepConsent } from './planPayment';
import { isPriced } from './planRoute';

/** Holds the plan. After waiting for a price, say, `get` gives it with all that the rider has changed meanwhile. */
export function createPlanStore(first: Plan) {
  const { get, set, subscribe } = createShared(first);
  return {
    get,
    subscribe,
    update(change: PlanChange | ((plan: Plan) => PlanChange)) {
      const plan = get();
      const changed = { ...plan, ...(typeof change === 'function' ? change(plan) : change) };
      const next = { ...changed, ...keepConsent(plan, changed) };
      // What a family will see is agreed to on the review page, each time anew.
      const agreed = next.family.consent && next.step !== 'review';
      set(agreed ? { ...next, family: { ...next.family, consent: false } } : next);
    },
  };
}
export type PlanStore = ReturnType<typeof createPlanStore>;

let left: { owner: string; plan: Plan } | null = null;

/**
 * For a rider whose session ends while they plan a ride: they sign in again and go on. A plan that waits for a Security
 * Check isn't kept here but on the phone, by `useTripDraft`.
 */
export function keepPlan(owner: string, plan: Plan) {
  const { id, payment } = plan.family;
  left =
    plan.open && !plan.check
      ? {
          owner,
          plan: { ...plan, autoQuote: isPriced(plan), family: id ? familyRide(id, payment) : ownRide },
        }
      : null;
}

/** Gives the plan to its own rider, once; whoever else signs in has it forgotten. */
export function takePlan(owner: string): Plan | null {
  const found = left?.owner === owner ? left.plan : null;
  left = null;
  return found;
}
