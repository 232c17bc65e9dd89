import type { ReactNode } from 'react';
import { Txt } from '../../ui/base/Txt';
import { PlanLink } from '../../ui/kits/planKit';
import { ErrorNotice } from '../../ui/kits/riderKit';
import { Loading } from '../../ui/Loading';
import { Layer } from '../../ui/layers/Layer';
import { Awaited, onDemand } from '../../ui/onDemand';
import { RiderRidePayment } from '../payments/RiderRidePayment';
import type { BookingProps } from './Booking';
import { PlaceEntry } from './PlaceEntry';
import { ridePaymentProps } from './planPayment';
import { toSend } from './planRoute';
import { ReviewFamily } from './ReviewFamily';
import { ReviewStep } from './ReviewStep';
import { RouteStep } from './RouteStep';
import { toggleRideShare } from './rideFilters';
import { quoteMatches } from './rideQuote';
import { RideStep } from './rides/RideStep';
import type { Planner } from './useBooking';

const CourierBooking = onDemand(async () => (await import('../courier/CourierBooking')).CourierBooking);

type Props = BookingProps & { planner: Planner; map: (height: number, bottomInset: number) => ReactNode };

/** The plan, one step at a time, over the home. */
export const PlanPage = ({ active = true, ...props }: Props) => {
  const { plan, back } = props.planner;
  return (
    <Layer kind="bleed" open={active && plan.open && !plan.check} label="Plan your ride" onClose={back}>
      {plan.step === 'send' ? (
        <Send {...props} />
      ) : plan.step === 'locations' ? (
        <Places {...props} />
      ) : (
        <Ride {...props} />
      )}
    </Layer>
  );
};

const Send = ({ planner, disabled, blockingNotice, onCourierBook }: Props) => (
  <Awaited fallback={<Loading />}>
    <CourierBooking
      api={planner.api}
      disabled={planner.busy || !planner.ready}
      closed={disabled}
      notice={blockingNotice}
      onBook={onCourierBook}
      onBack={planner.back}
    />
  </Awaited>
);

/** What every step is drawn from. */
const stepOf = ({ plan, offer, serverNow, busy, locked, error, back, openLater, change }: Planner) => ({
  plan,
  offer,
  serverNow,
  busy,
  locked,
  error,
  onBack: back,
  onLater: () => void openLater(),
  onChange: change,
});

const retiredCategory = 'Mini/Lite is retired. Choose an available category.';

function Places({ planner, recentTrips = [], ...props }: Props) {
  const { plan, places, pickup, service } = planner;
  const { initialTrip, rideSharePrefill: share } = props;
  // A notice about sharing the ride is wrong once the rider has chosen to ride alone.
  const prefillNotice = share && share.rideShare !== plan.rideShare ? '' : props.prefillNotice;
  const retired = initialTrip?.job.vehicle_tier_code === 'LITE';
  const step = {
    ...stepOf(planner),
    notice: (
      <>
        {props.blockingNotice}
        {prefillNotice ? <Txt muted>{`${prefillNotice}${retired ? ` ${retiredCategory}` : ''}`}</Txt> : null}
        {/* The home can turn it on, too, and other kinds of rides are refused until it is off. */}
        {plan.rideShare ? (
          <PlanLink
            start
            title="Turn off Ride Share"
            disabled={planner.locked}
            onPress={() => planner.change(toggleRideShare)}
          />
        ) : null}
      </>
    ),
  };
  if (!plan.field) {
    const failed = service.catalogue.error;
    return (
      <RouteStep
        {...step}
        standing={pickup.hint || planner.scheduleError || planner.tripNotice || failed}
        onRefresh={failed ? () => void service.catalogue.refresh() : undefined}
      />
    );
  }
  return (
    <PlaceEntry
      {...step}
      api={planner.api}
      field={plan.field}
      places={places.data}
      trips={recentTrips}
      standing={places.error}
      onPickup={(point) => {
        planner.setError('');
        pickup.choose(point);
      }}
      onLocate={planner.useMyLocation}
    />
  );
}

const outdated =
  'This ride estimate no longer matches your selected category or Ride Share choice. Refresh it before continuing.';

function Ride({ planner, map, blockingNotice }: Props) {
  const { plan, offer, estimates, service, pickup, change, quote } = planner;
  const { catalogue } = service;
  const step = {
    ...stepOf(planner),
    notice: (
      <>
        {blockingNotice}
        {plan.quote && offer.tiersCurrent && !quoteMatches(plan, offer) ? (
          <ErrorNotice message={outdated} />
        ) : null}
      </>
    ),
  };
  if (plan.step === 'review') {
    return (
      <ReviewStep
        {...step}
        standing={planner.scheduleError || catalogue.error || planner.tripNotice}
        route={estimates.data?.route}
        finding={planner.finding}
        family={<ReviewFamily {...step} api={planner.api} onNote={planner.note} />}
        payment={<RiderRidePayment {...ridePaymentProps(planner)} />}
        onQuote={() => void quote(plan.tierCode, 'review')}
        onVehicle={() => {
          change({ step: 'ride' });
          planner.setError('Choose a vehicle that fits your group.');
        }}
        onOrder={planner.order}
      />
    );
  }
  return (
    <RideStep
      {...step}
      map={map}
      standing={planner.scheduleError || catalogue.error || estimates.error}
      estimates={estimates.data}
      estimating={estimates.loading}
      loading={catalogue.loading}
      locating={pickup.locating ? pickup.text : ''}
      onQuote={(code) => void quote(code)}
      onChoose={planner.choose}
      onFilter={(choice) => void planner.run(async () => change(choice))}
      onConfirm={planner.confirmRide}
      onRefresh={catalogue.error ? () => void catalogue.refresh() : undefined}
      onSend={service.sends ? () => change(toSend) : undefined}
    />
  );
}
