import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { quoteCanBook } from '../../core/records/trip';
import { useClockValue } from '../../core/useClock';
import type { RouteLine } from '../../maps/mapPoint';
import { rideTierLabel, tierPassengersAllowed } from '../../trip/rideCatalogue';
import { serviceTimeLabel } from '../../trip/schedule';
import { Txt } from '../../ui/base/Txt';
import { PlanScreen } from '../../ui/kits/PlanScreen';
import { PlanButton, PlanCard, PlanLink, PlanProblem, PlanSection } from '../../ui/kits/planKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { Spot } from '../../ui/page/InSight';
import { EstimateSummary, FareSummary, PlanTotal, RequestDetails } from '../payments/ReviewSummaries';
import { choosePassengers, type Plan } from './plan';
import { paidBy } from './planPayment';
import { toRoute } from './planRoute';
import { ReviewPassengerSelector } from './ReviewPassengerSelector';
import { RoutePreview, RouteSummary } from './RoutePreview';
import { reviewModifierOf, womenRides } from './rideChoice';
import { type Offer, pickupAt, quoteBookable, quoteExpired, scheduleProblem, tierOf } from './rideQuote';
import { cardReady } from './rideRequest';
import type { StepProps } from './step';

type Props = StepProps & {
  /** The way between the places, where it is known. */
  route?: RouteLine | null;
  /** The pickup is being found, and may become another one. */
  finding?: boolean;
  /** Whose ride it is, and how it is paid. */
  family: ReactNode;
  payment: ReactNode;
  /** Asks for a price that holds. */
  onQuote: () => void;
  /** Leads to the vehicles, for a group that this one doesn't take. */
  onVehicle: () => void;
  onOrder: () => void;
};

/** "Review your route": all that the rider is about to order. */
export function ReviewStep({ plan, offer, serverNow, busy, locked, onChange: change, ...props }: Props) {
  const { quote, queue, scheduled } = plan;
  const tier = tierOf(offer, plan.tierCode);
  const expired = useClockValue(() => quoteExpired(plan, serverNow()));
  const available = useClockValue(() => quoteCanBook(quote, queue, scheduled, serverNow()));
  const bookable = useClockValue(() => quoteBookable(plan, offer, serverNow()));
  const late = useClockValue(() => scheduleProblem(plan, offer, serverNow()) !== '');
  const alone = quote !== null && !expired && !available;
  const next = nextStep(plan, offer, { late, bookable, alone });
  const [wanted, setWanted] = useState<Part | null>(null);
  const spot = (part: Part) => ({ wanted: wanted === part, onShown: () => setWanted(null) });
  // While a price is on its way, nothing is being ordered.
  const running = quote ? 'Confirming order…' : 'Checking estimate…';
  const acts: Record<Next['at'], () => void> = {
    time: props.onLater,
    vehicle: props.onVehicle,
    price: props.onQuote,
    passengers: () => setWanted('passengers'),
    family: () => setWanted('family'),
    payment: () => setWanted('payment'),
    order: props.onOrder,
  };
  return (
    <PlanScreen
      title="Review your route"
      step="3 of 3 · Review"
      backLabel="Back to Choose a ride"
      onBack={props.onBack}
      disabled={busy}
      footer={
        <>
          <PlanTotal
            quote={quote}
            queue={queue}
            expired={expired}
            paymentMethod={paidBy(plan)}
            rideShare={plan.rideShare}
          />
          <PlanButton
            title={props.finding ? 'Finding your location…' : busy ? running : next.title}
            busy={busy || props.finding}
            disabled={locked}
            final={next.at === 'order'}
            onPress={acts[next.at]}
          />
        </>
      }
    >
      {props.notice}
      {alone ? <ErrorNotice message={noDriver(plan)} /> : null}
      <RoutePreview {...plan} compact route={props.route} />
      <View>
        <RouteSummary {...plan} />
        <PlanLink start title="Edit route" disabled={busy} onPress={() => change(toRoute)} />
      </View>
      <RequestDetails
        rideName={rideTierLabel(plan.tierCode)}
        rideModifier={reviewModifierOf(plan)}
        rideShare={plan.rideShare}
        passengers={plan.passengers}
        choice={plan.conversation}
        queue={queue}
        scheduled={scheduled}
        pickupTime={useClockValue(() => pickupTime(plan, offer, serverNow()))}
        disabled={locked}
        onEdit={() => change({ step: 'ride' })}
        onSchedule={props.onLater}
      />
      <Spot {...spot('passengers')}>
        <ReviewPassengerSelector
          value={plan.passengersConfirmed ? plan.passengers : null}
          max={tier?.max_passengers ?? 1}
          disabled={locked}
          onChange={(passengers) => change((now) => choosePassengers(now, passengers))}
          onChangeVehicle={props.onVehicle}
        />
      </Spot>
      {quote ? (
        <>
          <FareSummary quote={quote} queue={queue} />
          <EstimateSummary quote={quote} queue={queue} scheduled={scheduled} expired={expired} />
        </>
      ) : null}
      {plan.rideShare ? (
        <PlanCard>
          <PlanSection title="Ride Share payment" subtitle="Payment collection is outside Part H.">
            <Txt muted>
              This controlled Ride Share flow locks the matched fare but does not charge a card, post the
              Driver wallet or trigger a bank payout.
            </Txt>
          </PlanSection>
        </PlanCard>
      ) : (
        <Spot {...spot('family')}>{props.family}</Spot>
      )}
      {plan.rideShare || plan.family.payment === 'FAMILY_WALLET' ? null : (
        <Spot {...spot('payment')}>{props.payment}</Spot>
      )}
      {bookable ? (
        <Txt as="small" muted>
          {whatHappens(plan)}
        </Txt>
      ) : null}
      <PlanProblem error={props.error} standing={props.standing} />
    </PlanScreen>
  );
}

function pickupTime(plan: Plan, { policy }: Offer, now: number): string {
  try {
    const at = pickupAt(plan, policy, now);
    if (at) return `${serviceTimeLabel(at)} SAST`;
  } catch {
    // What is wrong with the time stands at the foot of the page.
  }
  return `${plan.date} at ${plan.time} SAST`;
}

function noDriver({ women, assisted, petFriendly }: Plan): string {
  if (women) {
    return `No ${womenRides[women].label} eligible drivers are available right now. Go back to Choose a ride to remove the blocking filter or refresh the estimate.`;
  }
  if (assisted) {
    return 'No CARE-capable Assisted Driver is available right now. Go back to Choose a ride to clear Assisted or refresh the estimate.';
  }
  if (petFriendly) {
    return 'No Pet Friendly drivers are available right now. Go back to Choose a ride to remove Pet Friendly or refresh the estimate.';
  }
  return 'No eligible drivers are available for this choice right now. Go back to Choose a ride or refresh the estimate.';
}

type Part = 'passengers' | 'family' | 'payment';
type Next = { title: string; at: Part | 'vehicle' | 'time' | 'price' | 'order' };

/** What the button does: it orders the ride, or names what is missing for that and leads there. */
function nextStep(plan: Plan, offer: Offer, is: { late: boolean; bookable: boolean; alone: boolean }): Next {
  const { family, payment } = plan;
  const tier = tierOf(offer, plan.tierCode);
  if (is.late) return { title: 'Choose another time', at: 'time' };
  if (offer.tiersCurrent && !tierPassengersAllowed(tier, plan.passengers))
    return { title: 'Choose another vehicle', at: 'vehicle' };
  if (is.alone) return { title: 'No driver · Check again', at: 'price' };
  if (!is.bookable) return { title: 'Refresh estimate', at: 'price' };
  if (!plan.passengersConfirmed) return { title: 'Choose passengers', at: 'passengers' };
  if (!plan.rideShare) {
    if (!family.ready) return { title: 'Review Family sharing', at: 'family' };
    if (family.id && !family.fundingReady) return { title: 'Choose who pays', at: 'family' };
    if (!family.id && payment.method === 'CARD' && !cardReady(plan)) {
      const agrees = payment.cardId && plan.cardOffered;
      return { title: agrees ? 'Agree to the card charge' : 'Choose how you pay', at: 'payment' };
    }
  }
  return { title: 'Confirm Order', at: 'order' };
}

function whatHappens({ rideShare, family, scheduled }: Plan): string {
  if (rideShare) return 'This starts Ride Share matching. No discounted solo job is created.';
  if (family.id && family.payment === 'FAMILY_WALLET') {
    return 'Family wallet booking is not available yet. Your trip is kept.';
  }
  return scheduled ? 'This confirms a real scheduled ride request.' : 'Requesting starts driver matching.';
}
