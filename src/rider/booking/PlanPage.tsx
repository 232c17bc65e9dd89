import type { ReactNode } from 'react';
import { Txt } from '../../ui/base/Txt';
import { PlanScreen } from '../../ui/kits/PlanScreen';
import { PlanButton } from '../../ui/kits/planKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { Layer } from '../../ui/layers/Layer';
import { Awaited, onDemand } from '../../ui/onDemand';
import { ridePaymentLabel } from '../payments/ridePayment';
import type { BookingProps } from './Booking';
import { PlaceEntry } from './PlaceEntry';
import { toPrice, wholeRoute } from './planRoute';
import { ReviewFooter, ReviewStep } from './ReviewStep';
import { RouteStep } from './RouteStep';
import { tierEligible } from './rideChoice';
import { quoteMatches } from './rideQuote';
import { ChooseRideFooter } from './rides/ChooseRide';
import { RideStep, SelectedRide } from './rides/RideStep';
import type { Planner } from './useBooking';

const CourierBooking = onDemand(async () => (await import('../courier/CourierBooking')).CourierBooking);

type Props = BookingProps & { planner: Planner; map: (height: number) => ReactNode };

/** The plan, one step at a time, over the home. */
export function PlanPage({ planner, map, active = true, ...props }: Props) {
  const { plan, busy } = planner;
  return (
    <Layer
      kind="bleed"
      open={active && plan.open && !plan.check}
      label="Plan your ride"
      onClose={planner.back}
    >
      {plan.step === 'send' ? (
        <Awaited fallback={<Loading />}>
          <CourierBooking
            api={planner.api}
            disabled={busy || !planner.ready}
            closed={props.disabled}
            serverNow={planner.serverNow}
            notice={props.blockingNotice}
            onBook={props.onCourierBook}
            onBack={planner.back}
          />
        </Awaited>
      ) : (
        <PlanScreen
          {...head(planner)}
          destinationEntry={plan.step === 'locations' && plan.field !== null}
          onBack={planner.back}
          onLater={planner.openLater}
          disabled={busy}
          resetKey={`${plan.step}:${plan.field}`}
          chooseRide={
            plan.step === 'ride' ? { map, selected: <SelectedRide planner={planner} /> } : undefined
          }
          footer={footerOf(planner)}
        >
          {props.blockingNotice}
          <Step planner={planner} {...props} />
        </PlanScreen>
      )}
    </Layer>
  );
}

function head({ plan: { step, field } }: Planner) {
  if (step === 'review') {
    return { title: 'Review your route', step: '3 of 3 · Review', backLabel: 'Back to Choose a ride' };
  }
  const backLabel = field || step === 'ride' ? 'Back to Where to?' : 'Close booking';
  return { title: 'Where to?', step: '1 of 3 · Where to?', backLabel };
}

const retiredCategory = 'Mini/Lite is retired. Choose an available category.';
const outdated =
  'This ride estimate no longer matches your selected category or Ride Share choice. Refresh it before continuing.';

function Step({ planner, recentTrips = [], ...props }: Omit<BookingProps, 'active'> & { planner: Planner }) {
  const { plan, offer } = planner;
  if (plan.step === 'locations') {
    const { prefillNotice, initialTrip } = props;
    const retired = initialTrip?.job.vehicle_tier_code === 'LITE';
    const notice = prefillNotice && `${prefillNotice}${retired ? ` ${retiredCategory}` : ''}`;
    return (
      <>
        {initialTrip ? (
          <Txt muted>
            Rebooking uses a fresh fare and a new request. Check your details before continuing.
          </Txt>
        ) : null}
        {notice ? <Txt muted>{notice}</Txt> : null}
        {plan.field ? (
          <PlaceEntry planner={planner} recentTrips={recentTrips} />
        ) : (
          <RouteStep planner={planner} />
        )}
      </>
    );
  }
  return (
    <>
      {plan.quote && offer.tiersCurrent && !quoteMatches(plan, offer) ? (
        <ErrorNotice message={outdated} />
      ) : null}
      {plan.step === 'review' ? <ReviewStep planner={planner} /> : <RideStep planner={planner} />}
    </>
  );
}

function footerOf(planner: Planner): ReactNode {
  const { plan, busy, locked, offer, change } = planner;
  if (plan.step === 'review') return <ReviewFooter planner={planner} />;
  if (plan.step === 'locations') {
    // Whoever changed a place and keeps the others goes on from here.
    return wholeRoute(plan) ? (
      <PlanButton title="Choose a ride" disabled={busy} onPress={() => change(toPrice)} />
    ) : null;
  }
  return (
    <ChooseRideFooter
      paymentLabel={ridePaymentLabel(plan.payment)}
      scheduled={plan.scheduled}
      busy={busy}
      disabled={locked || !offer.tiersCurrent || !tierEligible(plan, offer.tiers)}
      onPayment={() => change({ sheet: 'payment' })}
      onPreferences={() => change({ sheet: 'preferences' })}
      onLater={planner.openLater}
      onConfirm={planner.confirmRide}
    />
  );
}
