import type { HomeProps } from './RiderHomeTab';
import { RidesView } from './RidesView';
import { SavedCourierCard, SavedRideCard, SavedRideShareCard } from './SavedRequestCards';

/** What runs already, and the saved requests that have to be settled before a ride can be planned. */
export function RiderRides({ rider, debts, homeHeader }: HomeProps) {
  const { action, rides, availability, requests, shell } = rider;
  const { ride, courier, share, sending } = shell;
  const active = rides.data?.active.jobs;
  const run = (act: () => Promise<unknown>) => void action.run(act);
  return (
    <RidesView
      header={homeHeader}
      error={rides.error || availability.error}
      notices={
        <>
          {debts}
          {share ? (
            <SavedRideShareCard
              standing={rider.shareLine}
              onOpen={() => requests.change({ shareOpen: true })}
            />
          ) : null}
          {ride ? (
            <SavedRideCard
              sending={sending.ride}
              busy={action.busy}
              onFind={() => run(requests.recoverRide)}
              onRetry={() => run(() => requests.submitRide(ride.body))}
            />
          ) : null}
          {courier ? (
            <SavedCourierCard
              sending={sending.courier}
              busy={action.busy}
              reference={courier.body.request_id}
              onFind={() => run(requests.recoverCourier)}
              onRetry={() => run(() => requests.submitCourier(courier.body))}
            />
          ) : null}
        </>
      }
      rides={active}
      shared={share?.plan}
      // A shared ride stands in no list: an empty one would deny it.
      listed={!ride && !courier && !(share && active?.length === 0)}
      more={(rides.data?.active.next_offset ?? null) !== null}
      why={
        rider.ridesElsewhere
          ? 'You are on another ride, perhaps a shared one that was booked on another phone, or whose fare is still being locked. You can book once that is done.'
          : undefined
      }
      interrupted={rider.interrupted}
      mayBook={rider.mayBook && !action.busy && !rides.error}
      busy={action.busy}
      onOpen={(id) => rider.openTrip(id)}
      onBook={() => requests.change({ prefill: null, planning: true })}
      onRefresh={() =>
        run(() =>
          Promise.all([
            rides.refresh(),
            availability.refresh(),
            // A phone that couldn't read its store a moment ago may do so now; if not, that is said once more.
            shell.restored ? undefined : requests.restore(),
          ]),
        )
      }
    />
  );
}
