import { View } from 'react-native';
import { quoteCanBook } from '../../core/trip';
import { useClockValue } from '../../core/useClock';
import { rideTierLabel } from '../../trip/rideCatalogue';
import { serviceTimeLabel } from '../../trip/schedule';
import { Txt } from '../../ui/base/Txt';
import { shared, tones } from '../../ui/base/tokens';
import { PlanButton, PlanCard, PlanLink, PlanProblem, PlanSection } from '../../ui/kits/planKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { EstimateSummary, FareSummary, PlanTotal, RequestDetails } from '../payments/ReviewSummaries';
import { RiderRidePayment } from '../payments/RiderRidePayment';
import { cashRidePayment } from '../payments/ridePayment';
import { riderPickupEstimate } from '../payments/riderEstimate';
import { dropQuote, type Plan } from './plan';
import { ridePaymentProps } from './planPayment';
import { toRoute } from './planRoute';
import { ReviewFamily } from './ReviewFamily';
import { ReviewPassengerSelector } from './ReviewPassengerSelector';
import { RoutePreview, RouteSummary } from './RoutePreview';
import { reviewModifierOf, womenRides } from './rideChoice';
import { pickupAt, quoteBookable, quoteExpired, quoteMatches } from './rideQuote';
import { cardReady } from './rideRequest';
import type { Planner } from './useBooking';

/** "Review your route": all that the rider is about to order. */
export function ReviewStep({ planner }: { planner: Planner }) {
  const { plan, tier, estimates, serverNow, busy, locked, change } = planner;
  const { quote, queue, scheduled } = plan;
  const expired = useClockValue(() => quoteExpired(plan, serverNow()));
  const available = useClockValue(() => quoteCanBook(quote, queue, scheduled, serverNow()));
  const choosePassengers = (passengers: number) => {
    if (!tier || passengers < 1 || passengers > tier.max_passengers) return;
    change({ passengersConfirmed: true });
    if (passengers === plan.passengers) return;
    change((then) => ({ ...dropQuote(then), payment: cashRidePayment(), passengers }));
    void planner.quote(plan.tierCode, 'review');
  };
  return (
    <>
      <RoutePreview {...plan} compact route={estimates.data?.route} />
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
        pickupTime={useClockValue(() => pickupTime(planner))}
        disabled={locked}
        onEdit={() => change({ step: 'ride' })}
        onSchedule={planner.openLater}
      />
      <ReviewPassengerSelector
        value={plan.passengersConfirmed ? plan.passengers : null}
        max={tier?.max_passengers ?? 1}
        disabled={locked}
        onChange={choosePassengers}
        onChangeVehicle={() => {
          change({ step: 'ride' });
          planner.setError('Choose a vehicle that fits your group.');
        }}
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
        <ReviewFamily planner={planner} />
      )}
      {plan.rideShare || plan.family.payment === 'FAMILY_WALLET' ? null : (
        <RiderRidePayment {...ridePaymentProps(planner)} />
      )}
      {quote && !expired && !available ? <ErrorNotice message={noDriver(plan)} /> : null}
      <PlanProblem
        error={planner.error}
        standing={planner.scheduleError || planner.service.catalogue.error || planner.tripNotice}
      />
    </>
  );
}

function pickupTime({ plan, offer, serverNow }: Planner): string {
  try {
    const at = pickupAt(plan, offer.policy, serverNow());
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

/** What it costs, what happens next, and the button that orders it. */
export function ReviewFooter({ planner }: { planner: Planner }) {
  const { plan, tier, offer, serverNow, busy, locked } = planner;
  const { quote, family, payment, rideShare } = plan;
  const expired = useClockValue(() => quoteExpired(plan, serverNow()));
  const bookable = useClockValue(() => quoteBookable(plan, offer, serverNow()));
  const available = useClockValue(() => quoteCanBook(quote, plan.queue, plan.scheduled, serverNow()));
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
        <PlanButton
          secondary
          title="Refresh estimate"
          disabled={locked}
          onPress={() => void planner.quote(plan.tierCode, 'review')}
        />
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
        onPress={planner.order}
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
