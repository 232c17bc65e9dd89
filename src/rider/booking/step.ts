import type { ReactNode } from 'react';
import type { Plan, PlanChange } from './plan';
import type { Offer } from './rideQuote';

export type ChangePlan = (change: PlanChange | ((plan: Plan) => PlanChange)) => void;

/** What every step of the plan is drawn from. */
export type StepProps = {
  plan: Plan;
  offer: Offer;
  /** Quotes and pickups are judged by the service's clock. */
  serverNow: () => number;
  /** An act runs. */
  busy: boolean;
  /** Nothing of the plan can be changed now. */
  locked: boolean;
  /** What the last act failed of. */
  error: string;
  /** What is wrong in any case. */
  standing: string;
  /** What the rider reads before the step itself. */
  notice?: ReactNode;
  onBack: () => void;
  onLater: () => void;
  onChange: ChangePlan;
};
