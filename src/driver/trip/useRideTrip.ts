import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { isAtPickup, isCompleted, type Job } from '../../core/records/trip';
import { useAction } from '../../core/useAction';
import { useClockValue } from '../../core/useClock';
import { useTripTracking } from '../../maps/tripTracking';
import { callable, dial } from '../../platform/links';
import { useUnread } from '../../trip/chat/useUnread';
import { useMinutesLeft, waitingLabel } from '../../trip/timing';
import { type JobDetail, type OpenTripProps, receiptRoute, type TripReceipt } from '../../trip/tripRecords';
import { useMovedOn } from '../../trip/useMovedOn';
import { useStaleTrip } from '../../trip/useStaleTrip';
import { useThere } from '../../trip/useThere';
import { headsFor, standing } from './driverSteps';
import { useRiderName } from './metRiders';
import type { Release } from './outcome';

/** What every layout of a ride shares: the ride as last read, how far that may be relied on, and the ways to help. */
export function useRideTrip(props: OpenTripProps, detail: JobDetail) {
  const { api, trip, role, active = true, onChanged, onCompleted, onDriverEmergency } = props;
  const { job, stops } = detail;
  const action = useAction();
  const tracking = useTripTracking(job);
  const stale = useStaleTrip(trip, active);
  const [safetyOpen, setSafetyOpen] = useState(false);
  const [chatOpen, setChatOpen] = useState(false);
  /** The driver has given the ride up (`done`), or has asked to, and the ride itself has to tell whether it worked. */
  const [givesUp, setGivesUp] = useState<'asked' | 'done'>();
  const completing = useRef(false);

  // If the rider changes how they like to talk while the ride is open, the driver is told so.
  const revision = job.conversation_preference_revision ?? null;
  const [firstRevision, setFirstRevision] = useState(revision);
  if (firstRevision === null && revision !== null) setFirstRevision(revision);

  useMovedOn(standing(detail), action);
  useThere(tracking.location, headsFor(detail), action);

  // The host's lists follow by themselves; a driver doesn't wait for them.
  const tellHost = () => void onChanged().catch(() => undefined);
  const refresh = async () => {
    const now = await trip.refresh();
    tellHost();
    return now;
  };

  const complete = useEffectEvent(() => {
    const receipt = rideReceipt(job);
    if (!completing.current || !receipt) return;
    completing.current = false;
    action.setError('');
    onCompleted?.(receipt);
  });
  const { job_status, final_total_cents, final_driver_earnings_cents } = job;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the receipt is due once the last of these is there.
  useEffect(() => complete(), [job_status, final_total_cents, final_driver_earnings_cents]);

  const isGone = givesUp === 'done' || detail.released === true;
  const release: Release | undefined = isGone ? (givesUp ? 'released' : 'taken') : undefined;

  const { contact, driver } = tracking.data ?? {};
  // Name, number and plate stay the same for the whole ride, but over a bad line they come late after a new status.
  const [met, setMet] = useState({
    name: contact?.name,
    plate: driver?.vehicle?.registration_number,
    phone: contact?.phone_e164,
  });
  const name = contact?.name || met.name;
  const plate = driver?.vehicle?.registration_number || met.plate;
  const phone = contact?.phone_e164 || met.phone;
  if (name !== met.name || plate !== met.plate || phone !== met.phone) setMet({ name, plate, phone });
  return {
    api,
    role,
    active,
    job,
    stops,
    detail,
    trip,
    action,
    tracking,
    stale,
    blocked: action.busy || stale,
    refresh,
    /** The driver is completing the ride on this phone: once it is complete, its receipt shows. */
    expectCompletion: () => {
      completing.current = true;
    },
    conversationChanged:
      role === 'driver' && revision !== null && firstRevision !== null && revision > firstRevision,
    riderName: useRiderName(job.id, name),
    plate,
    // A line that carries no data often still carries a call, also while a step hangs on it.
    onCall: phone && callable(phone) ? () => dial(phone, action.setError) : undefined,
    onMessage: job.driver_user_id ? () => setChatOpen(true) : undefined,
    unread: useUnread(trip, { role, open: chatOpen }),
    chatOpen,
    onChatClose: () => setChatOpen(false),
    onSafety: role === 'driver' && onDriverEmergency ? onDriverEmergency : () => setSafetyOpen(true),
    safetyOpen,
    onSafetyClose: () => setSafetyOpen(false),
    release,
    onTerminated: async ({ released }: { released: boolean }) => {
      setGivesUp(released ? 'done' : 'asked');
      return released ? tellHost() : refresh();
    },
  };
}
export type RideTrip = ReturnType<typeof useRideTrip>;

/** What the driver sees of the time: how far the pickup is, or how long the wait there has been. */
export function useEtaLabel({ job, tracking }: Pick<RideTrip, 'job' | 'tracking'>): string {
  const waited = useClockValue((now) => (isAtPickup(job) ? waitingLabel(job.driver_arrived_at, now) : ''));
  const minutes = useMinutesLeft(tracking);
  return waited || (minutes === null ? 'ETA unavailable' : `${Math.max(1, minutes)} min away`);
}

/** The receipt of a completed ride, once the backend has settled both amounts. */
function rideReceipt(job: Job): TripReceipt | null {
  const { final_total_cents: fare, final_driver_earnings_cents: earnings } = job;
  if (!isCompleted(job) || fare == null || earnings == null) return null;
  return {
    service: 'RIDE',
    fare,
    earnings,
    method: job.payment_method ?? '',
    jobId: job.id,
    ...receiptRoute(job),
    waitingCents: job.waiting_fee_cents ?? undefined,
    stopWaitingCents: job.stop_wait_fee_cents ?? undefined,
  };
}
