import type { ApiClient } from '../../core/apiClient';
import { useClockValue } from '../../core/useClock';
import { totalOf } from '../payments/ReviewSummaries';
import { type FamilyChoice, type Plan, type PlanChange, toFamily } from './plan';
import { RiderFamilyBookingChoice } from './RiderFamilyBookingChoice';
import { RiderFamilyFundingChoice } from './RiderFamilyFundingChoice';
import { type Offer, pickupAt } from './rideQuote';
import type { ChangePlan, StepProps } from './step';

type Props = Pick<StepProps, 'plan' | 'offer' | 'serverNow' | 'busy'> & {
  api: ApiClient;
  onChange: ChangePlan;
  /** For what the page finds out by itself: the error that the rider is reading stays. */
  onNote: ChangePlan;
};

/** Whether the ride is a family's, and who pays for it then. */
export function ReviewFamily(props: Props) {
  const { api, plan, offer, serverNow, busy, onChange: change, onNote: note } = props;
  const { family, quote, queue } = plan;
  const pickup = useClockValue<string | null>(() => scheduledPickup(plan, offer, serverNow()));
  return (
    <>
      <RiderFamilyBookingChoice
        api={api}
        choice={family}
        disabled={busy}
        onFamily={(id) => change((now) => toFamily(now, id))}
        onConsent={(consent) => {
          if (consent !== family.consent) (consent ? change : note)(toPart({ consent }));
        }}
        onReady={(ready) => {
          if (ready !== family.ready) note(toPart({ ready }));
        }}
      />
      {family.id && quote && pickup !== '' ? (
        <RiderFamilyFundingChoice
          api={api}
          scope={{
            familyId: family.id,
            quoteId: quote.id,
            queue,
            scheduledPickup: pickup,
            amountCents: totalOf(quote, queue) ?? quote.standard_total_cents,
          }}
          choice={family.payment}
          disabled={busy}
          onChoice={(payment) =>
            change((now) => ({
              revision: now.revision + 1,
              family: { ...now.family, payment, fundingReady: payment === 'CASH' },
            }))
          }
        />
      ) : null}
    </>
  );
}

const toPart =
  (part: Partial<FamilyChoice>) =>
  ({ family }: Plan): PlanChange => ({ family: { ...family, ...part } });

/** Null for a ride now; empty while the time that was chosen can't be had. */
function scheduledPickup(plan: Plan, { policy }: Offer, now: number): string | null {
  try {
    return pickupAt(plan, policy, now);
  } catch {
    return '';
  }
}
