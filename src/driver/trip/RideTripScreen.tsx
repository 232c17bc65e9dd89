import { useEffect, useEffectEvent } from 'react';
import { hasDriver, isActive, isFinished, type Job } from '../../core/records/trip';
import { TripSafety } from '../../trip/TripSafety';
import type { JobDetail, OpenTripProps } from '../../trip/tripRecords';
import { useBack } from '../../ui/layers/useBack';
import { DriverChat } from './DriverChat';
import { DriverInProgress } from './DriverInProgress';
import { DriverPickup } from './DriverPickup';
import { DriverTerminalOutcomeView } from './DriverTerminalOutcomeView';
import { cashToCollect, type Release, rideOutcome } from './outcome';
import { RideDetails } from './RideDetails';
import { type DriverSteps, useDriverSteps } from './useDriverSteps';
import { type RideTrip, useRideTrip } from './useRideTrip';

/** One ride as its driver works it, from the acceptance to its end. */
export function RideTripScreen(props: OpenTripProps) {
  const detail = props.trip.data;
  return detail ? <Ride {...props} detail={detail} /> : null;
}

function Ride({ detail, ...props }: OpenTripProps & { detail: JobDetail }) {
  const ride = useRideTrip(props, detail);
  const steps = useDriverSteps(ride);
  const { role, active, onImmersiveChange } = { active: true, ...props };

  const immerse = useEffectEvent(onImmersiveChange);
  const fullScreen = role === 'driver' && active;
  useEffect(() => {
    if (!fullScreen) return undefined;
    immerse(true);
    return () => immerse(false);
  }, [fullScreen]);

  const phase = role === 'driver' ? driverPhase(ride.job, ride.release) : 'other';
  const over = ride.release || !isActive(ride.job);
  const cash = over ? cashToCollect(ride.job, rideOutcome(ride.job, ride.release), detail.ending) : undefined;
  const collect = useEffectEvent((cents: typeof cash) => props.onCollect?.(cents));
  useEffect(() => collect(cash), [cash]);

  useBack(() => {
    // Back doesn't leave a running ride. The shell may have something else to go back from.
    if (!active || (role === 'driver' && ride.job.job_status === 'IN_PROGRESS')) return false;
    props.onBack();
  });

  return (
    <>
      <Layout {...props} phase={phase} ride={ride} steps={steps} />
      {ride.safetyOpen ? <TripSafety job={ride.job} onClose={ride.onSafetyClose} /> : null}
    </>
  );
}

type LayoutProps = OpenTripProps & { phase: Phase; ride: RideTrip; steps: DriverSteps };
function Layout(props: LayoutProps) {
  const { phase, ride, steps, id, header, onBack, onHelp, onDriverEarnings } = props;
  switch (phase) {
    case 'over':
      return (
        <DriverTerminalOutcomeView
          api={ride.api}
          job={ride.job}
          stops={ride.stops}
          tracking={ride.tracking}
          riderName={ride.riderName}
          ending={ride.detail.ending}
          release={ride.release}
          onBack={onBack}
          onHelp={onHelp}
          onEarnings={onDriverEarnings && (() => onDriverEarnings(id))}
        />
      );
    case 'pickup':
      return (
        <>
          <DriverPickup ride={ride} steps={steps} onBack={onBack} onHelp={onHelp} />
          <DriverChat ride={ride} />
        </>
      );
    case 'running':
      return (
        <>
          <DriverInProgress ride={ride} steps={steps} onBack={onBack} onHelp={onHelp} />
          <DriverChat ride={ride} />
        </>
      );
    case 'other':
      return <RideDetails ride={ride} header={header} onBack={onBack} />;
  }
}

type Phase = 'pickup' | 'running' | 'over' | 'other';
function driverPhase(job: Job, release?: Release): Phase {
  if (release || isFinished(job)) return 'over';
  if (job.job_status === 'IN_PROGRESS') return 'running';
  return hasDriver(job) ? 'pickup' : 'other';
}
