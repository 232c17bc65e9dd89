import { createShared } from '../../core/bus';
import type { Plan, PlanChange } from './plan';
import { keepConsent } from './planPayment';

/** Holds the plan, so that whoever waited for something finds it as it is now and not as it was drawn. */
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
