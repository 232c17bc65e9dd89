import type { ReactNode } from 'react';
import type { Point } from '../../core/records/trip';
import { ErrorNotice } from '../../ui/kits/riderKit';
import type { ServiceId } from '../home/homeServices';
import { RiderHome } from '../home/RiderHome';
import type { BookingProps } from './Booking';
import { changeRoute } from './plan';
import { destinationOf, plannedTime, toPrice, toSend, toWhereTo } from './planRoute';
import { chooseRideService } from './rideFilters';
import type { Planner } from './useBooking';

type Props = BookingProps & { planner: Planner; map: (height: number, bottomInset: number) => ReactNode };

/** The rider's home, where every plan begins. */
export function PlannerHome({ planner, map, active = true, menuOpen = false, ...props }: Props) {
  const { plan, change, service, pickup, places, offer } = planner;
  const { catalogue, security } = service;
  const free = active && !plan.open && !plan.check;

  const goTo = (destination: Point) =>
    change((now) => ({ ...changeRoute(now, { destination }), ...toPrice }));
  const openService = (id: ServiceId) => {
    if (id === 'schedule') return planner.openLater();
    if (id === 'women') return change({ sheet: 'special' });
    if (id === 'send') return change(toSend);
    // The plan opens first: if the service can't be had, the rider reads why where they can choose another one.
    change(toWhereTo);
    void planner.run(async () => change((now) => chooseRideService(now, id, offer.tiers)));
  };
  const openCheck = () => {
    const { data } = security;
    if (!service.securityFresh || !data) return void security.refresh();
    const pending = data.id_review_status === 'PENDING' ? 'account' : 'night';
    change({ check: { kind: data.milestone_required ? 'milestone' : pending, value: data, at: null } });
  };
  return (
    <RiderHome
      owner={planner.owner}
      active={free && !plan.sheet}
      chromeHidden={menuOpen}
      header={props.homeHeader}
      map={map}
      locating={pickup.locating}
      pickupTime={plannedTime(plan)}
      places={places.data}
      recent={props.recentTrips ?? []}
      recentLoading={props.recentLoading ?? false}
      recentError={props.recentError ?? ''}
      tiers={catalogue.error ? [] : offer.tiers}
      schedule={offer.policy}
      courierTest={service.sends}
      loadingServices={service.loading}
      security={security.data}
      securityError={security.error}
      dataError={planner.tripNotice || places.error || catalogue.error}
      notice={
        <>
          <ErrorNotice message={free ? planner.error : ''} />
          {props.blockingNotice}
        </>
      }
      approvalBanner={
        free && !menuOpen && !security.error && security.data?.verified_identity ? props.approvalBanner : null
      }
      parcels={props.parcels}
      disabled={planner.busy || !planner.ready}
      onDestination={() => change(toWhereTo)}
      onLater={planner.openLater}
      onService={openService}
      onPlace={goTo}
      onAddPlace={props.onPlaces}
      onRecent={(trip) => {
        const destination = destinationOf(trip, 'Destination');
        if (destination) goTo(destination);
      }}
      onLocate={() => change({ sheet: 'location' })}
      onPickup={() => change({ sheet: 'pickup' })}
      onRefresh={() => {
        planner.setError('');
        for (const poll of [catalogue, service.schedule, security]) void poll.refresh();
        places.refresh();
      }}
      onSecurity={openCheck}
      onImmersiveChange={props.onImmersiveChange ?? (() => undefined)}
    />
  );
}
