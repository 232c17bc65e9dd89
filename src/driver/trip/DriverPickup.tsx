import { useState } from 'react';
import {
  type ByStatus,
  choiceLabel,
  isAtPickup,
  canCancel as mayCancel,
  type PickupStatus,
} from '../../core/records/trip';
import { useForeground } from '../../core/useForeground';
import { RideMap } from '../../maps/RideMap';
import { openDirections } from '../../platform/links';
import { TerminationCard } from '../../trip/ending/TerminationCard';
import { RequestEnded } from '../../trip/RequestEnded';
import { bookedFor, musicLabel } from '../../trip/rideTexts';
import { StopRequestCard } from '../../trip/StopRequestCard';
import { StopReviewPage } from '../../trip/StopReviewPage';
import { type StopRequest, useStopRequest } from '../../trip/useStopRequest';
import { Notice } from '../../ui/base/Notice';
import { Problem, TripButton } from '../../ui/kits/driverTripKit';
import { Layer } from '../../ui/layers/Layer';
import { InSight } from '../../ui/page/InSight';
import { DriverPickupChecksView } from './DriverPickupChecksView';
import { DriverPickupDetailsView } from './DriverPickupDetailsView';
import { DriverPickupView } from './DriverPickupView';
import { DriverRiderPhoto } from './DriverRiderPhoto';
import { headsFor } from './driverSteps';
import type { DriverSteps } from './useDriverSteps';
import { type RideTrip, useEtaLabel } from './useRideTrip';

type Props = { ride: RideTrip; steps: DriverSteps; onBack: () => void; onHelp?: () => void };

/** A driver's way to the rider, the wait there, and the checks before the start. */
export function DriverPickup({ ride, steps, onBack, onHelp }: Props) {
  const { job, active, action, blocked, stale, tracking, trip, riderName } = ride;
  const [page, setPage] = useState<'details' | 'checks' | null>(null);
  const [checked, setChecked] = useState<Checks>({ vehicle: false, name: false, ready: false });
  const eta = useEtaLabel(ride);
  const request = useStopRequest({ ...ride, onChanged: ride.refresh, statusStale: stale });
  const waits = isAtPickup(job);

  const closePage = () => {
    setPage(null);
  };

  const outdated =
    trip.error ||
    (stale ? 'Trip status needs refreshing before taking another action.' : '') ||
    (tracking.error ? 'Route estimate is unavailable. You can still open Maps.' : '');
  const checks = { title: 'Pickup checks', go: () => setPage('checks') };
  const nextSteps: ByStatus<PickupStatus, { title: string; go: () => unknown }> = {
    DRIVER_ASSIGNED: { title: 'On my way', go: steps.setOut },
    DRIVER_EN_ROUTE: { title: 'I’ve arrived', go: steps.arrive },
    DRIVER_ARRIVED: checks,
    WAITING_FOR_VERIFICATION: checks,
  };
  const next = nextSteps[job.job_status] ?? checks;
  return (
    <>
      <DriverPickupView
        title={waits ? 'At your rider’s pickup' : 'On the way to pickup'}
        photo={<DriverRiderPhoto compact api={ride.api} jobId={job.id} riderName={riderName} />}
        map={(height) => <PickupMap ride={ride} height={height} />}
        pickup={job.pickup_address || 'Pickup address unavailable'}
        booked={bookedFor(job.scheduled_pickup_at)}
        primaryTitle={next.title}
        disabled={blocked}
        busy={action.busy}
        canCall={Boolean(ride.onCall)}
        conversationPreference={choiceLabel(job.conversation_preference)}
        musicPreference={musicLabel(job, 'Loud music requested')}
        luggageHelp={job.luggage_assistance === true}
        preferenceChanged={ride.conversationChanged}
        etaLabel={stale ? 'ETA unavailable' : eta}
        onBack={onBack}
        onSafety={ride.onSafety}
        onCall={() => ride.onCall?.()}
        onMessage={ride.onMessage}
        unread={ride.unread}
        onNavigate={() => {
          const { lat, lng } = headsFor(ride);
          if (lat != null && lng != null)
            openDirections({ lat, lng }).catch((error: Error) => action.setError(error.message));
        }}
        onDetails={() => setPage('details')}
        onPrimary={() => void next.go()}
        notice={
          <>
            {request.asked ? (
              <Notice text="Rider requested a change">
                <TripButton title="Review stop request" onPress={() => request.onReview(true)} />
              </Notice>
            ) : null}
            <RequestEnded request={request} />
            {/* A step that failed has read the ride again: only the driver can do something about it. */}
            <Notice mood="bad" text={action.error || outdated}>
              {outdated ? (
                <TripButton
                  title="Refresh pickup"
                  disabled={action.busy}
                  onPress={() => void action.run(ride.refresh)}
                />
              ) : null}
            </Notice>
          </>
        }
      />
      <Layer open={active && page !== null} label="Pickup" onClose={closePage}>
        {page === 'checks' && waits ? (
          <PickupChecks
            ride={ride}
            steps={steps}
            checked={checked}
            onChecked={setChecked}
            onBack={closePage}
            onHelp={onHelp}
          />
        ) : (
          <PickupDetails ride={ride} request={request} onBack={closePage} onClose={() => setPage(null)} />
        )}
      </Layer>
      <StopReviewPage request={request} tracking={tracking} error={action.error} onSafety={ride.onSafety} />
    </>
  );
}

/** The car and the way to the pickup, framed anew with each step; between them the driver may look elsewhere. */
function PickupMap({ ride: { job, tracking }, height }: { ride: RideTrip; height: number }) {
  const car = tracking.location;
  const { pickup_lat: lat, pickup_lng: lng } = job;
  return (
    <RideMap
      fullBleed
      homeStyle
      height={height}
      topInset={0}
      bottomInset={19}
      scene={`${job.job_status} ${car !== null}`}
      route={tracking.route?.geometry ?? null}
      markers={[
        ...(lat != null && lng != null
          ? [{ lat, lng, label: job.pickup_address || 'Pickup', kind: 'pickup' as const }]
          : []),
        ...(car ? [{ ...car, label: 'Your car', kind: 'driver' as const }] : []),
      ]}
    />
  );
}

type PageProps = { ride: RideTrip; onBack: () => void };

type DetailsProps = PageProps & { request: StopRequest; onClose: () => void };
function PickupDetails({ ride, request, onBack, onClose }: DetailsProps) {
  const { job, role, action } = ride;
  const [panel, setPanel] = useState<'stops' | 'cancel' | null>(null);
  const toggle = (which: typeof panel) => () => setPanel(panel === which ? null : which);
  const eta = useEtaLabel(ride);
  const canCancel = mayCancel(job);
  return (
    <DriverPickupDetailsView
      job={job}
      riderName={ride.riderName}
      plate={ride.plate}
      waitingLabel={isAtPickup(job) ? eta : undefined}
      canCall={Boolean(ride.onCall)}
      onBack={onBack}
      onSafety={ride.onSafety}
      onCall={() => ride.onCall?.()}
      onMessage={ride.onMessage}
      unread={ride.unread}
      onStops={job.driver_user_id ? toggle('stops') : undefined}
      onCancel={canCancel ? toggle('cancel') : undefined}
    >
      {panel === 'stops' ? (
        <InSight>
          <StopRequestCard request={request} />
        </InSight>
      ) : null}
      {panel === 'cancel' && canCancel ? (
        <InSight>
          <TerminationCard
            api={ride.api}
            job={job}
            role={role}
            action={action}
            statusStale={ride.stale}
            onDone={async (outcome) => {
              if (outcome.released) onClose();
              await ride.onTerminated(outcome);
            }}
          />
        </InSight>
      ) : null}
      <Problem text={action.error} />
    </DriverPickupDetailsView>
  );
}

const unread = 'The ride’s status can’t be read at the moment. The app keeps trying by itself.';

type Checks = { vehicle: boolean; name: boolean; ready: boolean };
type ChecksProps = PageProps & {
  steps: DriverSteps;
  checked: Checks;
  onChecked: (checked: Checks) => void;
  onHelp?: () => void;
};
function PickupChecks({ ride, steps, checked, onChecked, onBack, onHelp }: ChecksProps) {
  const { job, action, blocked, trip } = ride;
  const [pin, setPin] = useState('');
  // Whoever picks the phone up next doesn't see the rider's PIN.
  useForeground(
    () => undefined,
    () => setPin(''),
  );
  const tick = (check: keyof Checks) => () => onChecked({ ...checked, [check]: !checked[check] });
  return (
    <DriverPickupChecksView
      job={job}
      riderName={ride.riderName}
      plate={ride.plate}
      pin={pin}
      verified={Boolean(job.start_pin_verified_at)}
      vehicleChecked={checked.vehicle}
      nameChecked={checked.name}
      riderReady={checked.ready}
      disabled={blocked}
      busy={action.busy}
      error={action.error || (trip.error && unread)}
      onBack={onBack}
      onSafety={ride.onSafety}
      onMessage={ride.onMessage}
      unread={ride.unread}
      onHelp={onHelp}
      onPinChange={setPin}
      onVerify={() => void steps.verifyPin(pin).then((answered) => answered && setPin(''))}
      onStart={() => void steps.start()}
      onVehicle={tick('vehicle')}
      onName={tick('name')}
      onReady={tick('ready')}
    />
  );
}
