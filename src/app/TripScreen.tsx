import { type ComponentType, useEffect, useRef, useState } from 'react';
import { hasStatus } from '../core/apiError';
import { isAtPickup, isCompleted, type Point } from '../core/records/trip';
import { usePolling } from '../core/usePolling';
import { useRideInSight } from '../trip/rideInSight';
import { safetyRide } from '../trip/safetyRide';
import { type JobDetail, readJobDetail, readJobEnding, type TripScreenProps } from '../trip/tripRecords';
import { type RiderTripProps, useTripHelp } from '../trip/useTripHelp';
import { Awaited, onDemand } from '../ui/onDemand';
import { useBegun } from '../ui/useBegun';
import { CarOf } from './CarOf';
import { hearFromPage, isJustOver } from './runningRide';
import { TripLoading } from './TripLoading';
import { tripRoute } from './tripRoute';
import { useShownTrip } from './useShownTrip';

// Each app loads the screens of its own role only.
const courier = onDemand(async () => (await import('../courier/CourierTripScreen')).CourierTripScreen);
const pickup = onDemand(async () => (await import('../rider/pickup/RiderPickupScreen')).RiderPickupScreen);
const RiderTripHelp = onDemand(async () => (await import('../rider/support/RiderTripHelp')).RiderTripHelp);
const screens: Record<ReturnType<typeof tripRoute>, ComponentType<RiderTripProps>> = {
  courier,
  pickup,
  journey: onDemand(async () => (await import('../rider/journey/RiderJourneyScreen')).RiderJourneyScreen),
  ride: onDemand(async () => (await import('../driver/trip/RideTripScreen')).RideTripScreen),
};

/** One trip, kept current for as long as it is open, on the screen that fits where it stands. */
export function TripScreen(props: TripScreenProps) {
  const last = useRef<JobDetail | null>(null);
  const load = async () => {
    last.current = await loadTrip(props, last.current);
    return last.current;
  };
  const trip = useShownTrip(usePolling(load, props.id), props.role);
  const help = useTripHelp(props.active);
  const helpBegun = useBegun(help.open);
  const newStop = useState<Point | null>(null);
  const { id } = props;
  const job = trip.data?.job;
  const status = job?.job_status;
  const collects = props.role === 'driver' && job?.payment_method === 'CASH' && isCompleted(job);
  /**
   * The ride whose driver and rider have met, on this page or a moment before it opened: they also read here what is to
   * be paid.
   */
  const [ran, setRan] = useState('');
  if (job && (status === 'IN_PROGRESS' || isAtPickup(job) || isJustOver(job)) && ran !== id) setRan(id);
  const settles = collects || ran === id;
  useEffect(
    () => (status ? hearFromPage({ id, job_status: status }, { settles }) : undefined),
    [id, status, settles],
  );
  useRideInSight(id);
  if (!trip.data || !job) return <TripLoading {...props} error={trip.error} onRefresh={trip.refresh} />;
  const route = tripRoute(trip.data, props.role);
  const Screen = screens[route];
  // A parcel's page serves both roles, so that a rider's help comes from here.
  const sends = route === 'courier' && props.role === 'rider';
  const onHelp = props.role === 'rider' ? () => help.setOpen(true) : props.onHelp;
  return (
    <Awaited fallback={<TripLoading {...props} error="" onRefresh={trip.refresh} />}>
      <Screen
        key={job.id}
        {...props}
        onHelp={onHelp}
        trip={trip}
        help={help}
        newStop={newStop}
        car={sends ? <CarOf api={props.api} job={job} /> : null}
      />
      {sends && helpBegun ? (
        <Awaited fallback={null}>
          <RiderTripHelp
            visible={help.open}
            api={props.api}
            job={job}
            jobs={props.supportJobs}
            onClose={() => help.setOpen(false)}
            onSafety={() => {
              help.setOpen(false);
              safetyRide.set(job.id);
            }}
          />
        </Awaited>
      ) : null}
    </Awaited>
  );
}

async function loadTrip(
  { api, id, role, onFound }: TripScreenProps,
  last: JobDetail | null,
): Promise<JobDetail> {
  const path = `/v1/jobs/${encodeURIComponent(id)}`;
  const own = role === 'driver' ? path.replace('/v1/', '/v1/driver/') : path;
  const answer = await api.request(own).catch(async (error: unknown) => {
    // The driver has given the trip up, perhaps without hearing that it worked, or another one has it now: the service
    // tells of a trip only to its own driver.
    if (role === 'driver' && hasStatus(error, 404)) {
      if (last) return null;
      await onFound?.(null);
    }
    throw error;
  });
  if (!answer && last) return { ...last, released: true };
  const read = readJobDetail(answer ?? {});
  const { job } = read;
  if (role === 'rider' && (job.id !== id || job.rider_user_id !== api.session?.user.id)) {
    throw new Error('This trip could not be confirmed for your account.');
  }
  const early = job.job_status === 'ENDED_EARLY';
  const detail = early ? { ...read, ending: readJobEnding(await api.request(`${path}/ending`)) } : read;
  if (!last) await onFound?.(detail);
  return detail;
}
