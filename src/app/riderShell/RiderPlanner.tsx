import { ParcelNow } from '../../courier/ParcelNow';
import { Booking } from '../../rider/booking/Booking';
import { completedHomeTrips } from '../../rider/home/homeServices';
import { PlannerNotices, prefillNotice } from './PlannerNotices';
import type { HomeProps } from './RiderHomeTab';

/** The planner with all that the rider's tabs know for it. */
export function RiderPlanner({ rider, debts, messages, active, ...host }: HomeProps & { active: boolean }) {
  const { rides, availability, requests, shell } = rider;
  const { prefill, plannerRun } = shell;
  return (
    <Booking
      key={`${prefill?.trip?.job.id ?? 'new'} ${plannerRun}`}
      api={host.api}
      initialTrip={prefill?.trip}
      initialIntent={prefill?.intent}
      rideSharePrefill={prefill?.share}
      prefillNotice={prefillNotice(prefill)}
      scheduleWanted={shell.scheduleWanted}
      onScheduleOpened={() => requests.change({ scheduleWanted: false })}
      messagesOpen={messages.visible}
      approvalBanner={messages.banner}
      menuOpen={host.menu?.open || messages.visible}
      active={active && !messages.visible}
      recentTrips={completedHomeTrips(rider.past)}
      recentLoading={!rides.data?.recentLoaded && rides.loading}
      recentError={rides.data?.recentError}
      blockingNotice={
        <PlannerNotices
          error={rides.error || availability.error}
          waiting={availability.data?.scheduled_waiting_count ?? 0}
          debts={debts}
          checkingBalance={!rider.balanceFresh && !rider.balance.error}
        />
      }
      parcels={rides.data?.active.jobs
        .filter((job) => job.service_code === 'SEND')
        .map((job) => (
          <ParcelNow key={job.id} api={host.api} job={job} onOpen={() => rider.openTrip(job.id)} />
        ))}
      disabled={rider.plannerDisabled}
      priceRefused={Object.values(shell.refused).some((refusal) => pricesGone.includes(refusal?.code ?? ''))}
      onBegun={rider.onBegun}
      onBook={requests.submitRide}
      onRideShare={requests.submitRideShare}
      onCourierBook={requests.submitCourier}
      onReceipts={() => host.onTab('history')}
      homeHeader={host.homeHeader}
      onPlaces={host.onAccount}
      onSignOut={host.onSignOut}
      onImmersiveChange={host.onHomeImmersiveChange}
    />
  );
}

const pricesGone = ['QUOTE_EXPIRED', 'QUOTE_NOT_FOUND'];
