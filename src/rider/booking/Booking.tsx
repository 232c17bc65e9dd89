import { type ReactElement, type ReactNode, useEffect, useEffectEvent } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { BookingMap } from '../../maps/BookingMap';
import { useBegun } from '../../ui/useBegun';
import type { CourierPending } from '../courier/pending';
import { RiderVerificationSheet } from '../security/RiderVerificationSheet';
import { BookingSheets } from './BookingSheets';
import { PlannerHome } from './PlannerHome';
import { PlanPage } from './PlanPage';
import type { EarlierTrip, RideSharePlan } from './plan';
import { isPriced } from './planRoute';
import type { RideRequestBody } from './rideRequest';
import { useBooking } from './useBooking';

export type BookingProps = {
  api: ApiClient;
  /** Takes a ride request over: resolves once it is in safe hands, and fails with what went wrong. */
  onBook: (body: RideRequestBody) => Promise<void>;
  onRideShare: (quoteId: string, plan: RideSharePlan) => Promise<void>;
  onCourierBook: (body: CourierPending['body']) => Promise<void>;
  /** No new booking may start now. */
  disabled?: boolean;
  /** The service no longer takes the price of the last request. */
  priceRefused?: boolean;
  /** An earlier ride to book again, as it was (`retry`) or after changes. */
  initialTrip?: EarlierTrip | null;
  initialIntent?: 'retry' | 'change' | null;
  /** A shared ride to plan again; an earlier ride goes before it. */
  rideSharePrefill?: RideSharePlan | null;
  /** Where the planner's first places come from, when the rider didn't choose them here. */
  prefillNotice?: string;
  homeHeader?: ReactNode;
  /** What keeps the rider from booking, shown on the home and in the plan. */
  blockingNotice?: ReactNode;
  approvalBanner?: ReactNode;
  /** What the rider has on its way, for the home. */
  parcels?: readonly ReactElement[];
  /** The planner is the visible screen. */
  active?: boolean;
  menuOpen?: boolean;
  /** The latest completed rides, at most three. */
  recentTrips?: readonly Job[];
  recentLoading?: boolean;
  recentError?: string;
  /** The rider comes for the schedule picker, which opens as soon as the planner shows. */
  scheduleWanted?: boolean;
  onScheduleOpened?: () => void;
  /** The rider reads messages over the home's map. */
  messagesOpen?: boolean;
  /** Tells whether something was entered that the rider would miss. */
  onBegun?: (begun: boolean) => void;
  onPlaces: (kind: 'home' | 'work' | 'favourite') => void;
  onImmersiveChange?: (immersive: boolean) => void;
  onSignOut: () => void;
  onReceipts: () => void;
};

/** Everything between the rider's home and a ride request. */
export function Booking(props: BookingProps) {
  const { api, active = true } = props;
  const planner = useBooking(props);
  const { plan, pickup, change } = planner;
  const planned = useBegun(plan.open);
  const sheets = useBegun(plan.sheet !== null);
  const checked = useBegun(plan.check !== null);
  // The Security Check holds photos that the rider would have to take again.
  const begun = plan.open || plan.destination !== null || checked;
  const tellBegun = useEffectEvent((now: boolean) => props.onBegun?.(now));
  useEffect(() => tellBegun(begun), [begun]);
  const map = (height: number, bottomInset: number, { home = false } = {}) => (
    <BookingMap
      pickup={plan.pickup}
      // The home shows where the rider is, and no way that they planned and left.
      destination={home ? null : plan.destination}
      stops={home ? [] : plan.stops}
      route={!home && isPriced(plan) ? (planner.estimates.data?.route ?? null) : null}
      height={height}
      bottomInset={bottomInset}
      fullBleed
      homeMode={home}
      // The home follows the pickup; the plan shows the whole way.
      center={home ? pickup.center : undefined}
    />
  );
  return (
    <>
      <PlannerHome planner={planner} map={(height, inset) => map(height, inset, { home: true })} {...props} />
      {planned ? <PlanPage planner={planner} map={map} {...props} /> : null}
      {sheets ? <BookingSheets planner={planner} active={active && !plan.check} /> : null}
      {checked ? (
        <RiderVerificationSheet
          api={api}
          visible={active && plan.check !== null}
          kind={plan.check?.kind ?? 'night'}
          initial={plan.check?.value}
          pickupAt={plan.check?.at}
          tripNotice={planner.tripNotice}
          onStatus={planner.service.checkRead}
          onClose={() => change({ check: null, open: false })}
        />
      ) : null}
    </>
  );
}
