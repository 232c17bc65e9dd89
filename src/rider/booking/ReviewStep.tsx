import type { ReactNode } from 'react';
import { View } from 'react-native';
import { quoteCanBook } from '../../core/trip';
import { useClockValue } from '../../core/useClock';
import type { RouteLine } from '../../maps/mapPoint';
import { type RideTier, rideTierLabel } from '../../trip/rideCatalogue';
import { serviceTimeLabel } from '../../trip/schedule';
import { Txt } from '../../ui/base/Txt';
import { shared, tones } from '../../ui/base/tokens';
import { PlanScreen } from '../../ui/kits/PlanScreen';
import { PlanButton, PlanCard, PlanLink, PlanProblem, PlanSection } from '../../ui/kits/planKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { EstimateSummary, FareSummary, PlanTotal, RequestDetails } from '../payments/ReviewSummaries';
import { cashRidePayment } from '../payments/ridePayment';
import { riderPickupEstimate } from '../payments/riderEstimate';
import { dropQuote, type Plan } from './plan';
import { toRoute } from './planRoute';
import { ReviewPassengerSelector } from './ReviewPassengerSelector';
import { RoutePreview, RouteSummary } from './RoutePreview';
import { reviewModifierOf, womenRides } from './rideChoice';
import { type Offer, pickupAt, quoteBookable, quoteExpired, quoteMatches, tierOf } from './rideQuote';
import { cardReady } from './rideRequest';
import type { StepProps } from './step';

type Props = StepProps & {
  /** The way between the places, where it is known. */
  route?: RouteLine | null;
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
  const choosePassengers = (passengers: number) => {
    if (!tier || passengers < 1 || passengers > tier.max_passengers) return;
    change({ passengersConfirmed: true });
    if (passengers === plan.passengers) return;
    change((then) => ({ ...dropQuote(then), payment: cashRidePayment(), passengers }));
    props.onQuote();
  };
  return (
    <PlanScreen
      title="Review your route"
      step="3 of 3 · Review"
      backLabel="Back to Choose a ride"
      onBack={props.onBack}
      disabled={busy}
      footer={
        <Footer
          {...{ plan, offer, tier, expired, available, bookable, busy, locked }}
          onQuote={props.onQuote}
          onOrder={props.onOrder}
        />
      }
    >
      {props.notice}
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
      <ReviewPassengerSelector
        value={plan.passengersConfirmed ? plan.passengers : null}
        max={tier?.max_passengers ?? 1}
        disabled={locked}
        onChange={choosePassengers}
        onChangeVehicle={props.onVehicle}
      />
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
        props.family
      )}
      {plan.rideShare || plan.family.payment === 'FAMILY_WALLET' ? null : props.payment}
      {quote && !expired && !available ? <ErrorNotice message={noDriver(plan)} /> : null}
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

type FooterProps = Pick<Props, 'plan' | 'offer' | 'busy' | 'locked' | 'onQuote' | 'onOrder'> & {
  tier?: RideTier;
  expired: boolean;
  available: boolean;
  bookable: boolean;
};

/** What it costs, what happens next, and the button that orders it. */
function Footer({ plan, offer, tier, busy, locked, ...props }: FooterProps) {
  const { expired, available, bookable } = props;
  const { quote, family, payment, rideShare } = plan;
  const paid = rideShare || (family.id ? family.fundingReady : payment.method === 'CASH' || cardReady(plan));
  const ready =
    plan.passengersConfirmed &&
    tier !== undefined &&
    plan.passengers <= tier.max_passengers &&
    bookable &&
    family.ready &&
    paid;
  return (
    <>
      <PlanTotal
        quote={quote}
        queue={plan.queue}
        expired={expired}
        paymentMethod={family.id ? family.payment : payment.method}
        rideShare={rideShare}
      />
      {(quote ? !available || !quoteMatches(plan, offer) : !busy) ? (
        <PlanButton secondary title="Refresh estimate" disabled={locked} onPress={props.onQuote} />
      ) : (
        <Txt as="small" muted>
          {whatHappens(plan)}
        </Txt>
      )}
      {/* What the button waits for may lie out of sight. */}
      {quote && !expired && !available ? (
        <Txt as="small" color={shared.danger}>
          {riderPickupEstimate(quote, plan.queue, plan.scheduled)}
        </Txt>
      ) : plan.passengersConfirmed ? null : (
        <Txt as="small" color={tones.plan.accent}>
          Choose how many people are riding.
        </Txt>
      )}
      <PlanButton
        // While a price is on its way, nothing is being ordered.
        title={busy && quote ? 'Confirming order…' : 'Confirm Order'}
        busy={busy}
        disabled={locked || !ready}
        onPress={props.onOrder}
      />
    </>
  );
}

function whatHappens({ rideShare, family, scheduled }: Plan): string {
  if (rideShare) return 'This starts Ride Share matching. No discounted solo job is created.';
  if (family.id && family.payment === 'FAMILY_WALLET') {
    return 'Family wallet booking is not available yet. Your trip is kept.';
  }
  return scheduled ? 'This confirms a real scheduled ride request.' : 'Requesting starts driver matching.';
}
