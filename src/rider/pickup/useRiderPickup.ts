import { type RefObject, useEffect, useEffectEvent } from 'react';
import { sendOrFind } from '../../core/sending/lostAnswer';
import { type ActionState, useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { useWish } from '../../core/useWish';
import { dial } from '../../platform/links';
import { atPickup } from '../../trip/AssignedDriverCard';
import { isUndecided, paystackTripView, retryNeeded } from '../../trip/paystackTrip';
import type { JobDetail, OpenTripProps } from '../../trip/tripRecords';
import { useStaleTrip } from '../../trip/useStaleTrip';
import { useFamilyWalletPayment, useFreshPayment } from '../family/reports/useWalletPayment';
import { familyNoDriverView } from '../family/reports/walletTexts';
import { useCardRide } from '../payments/useCardRide';
import { readRiderEligibility } from '../security/riderEligibility';
import { runEnding } from './FailedEnding';
import { useLeftDriver } from './metDriver';
import { pickupCopy, pickupHasDriver, riderPickupPhase } from './pickupRules';
import { confirmDetails, readPickupSafety, reportMismatch } from './pickupSafety';
import type { StageHandle } from './RiderPickupStage';
import { useLiveRide } from './useLiveRide';
import { useMapCentre } from './useMapCentre';
import { useRidePin } from './useRidePin';
import { useRideRatings } from './useRideRatings';

type Props = OpenTripProps & { detail: JobDetail; action: ActionState; stage: RefObject<StageHandle | null> };

/** Everything that the rider sees and does from the request until the ride starts. */
export function useRiderPickup({
  api,
  trip,
  detail,
  active = true,
  action,
  stage,
  onChanged,
  onRebook,
}: Props) {
  const { job } = detail;
  const phase = riderPickupPhase(job);
  const assigned = pickupHasDriver(job);
  const arrival = phase === 'arrived' || phase === 'pin';
  const stale = useStaleTrip(trip, active);
  const binding = JSON.stringify([job.id, job.job_status, job.driver_user_id]);

  const live = useLiveRide({ api, job, binding, enabled: assigned, stale });
  const left = live.left?.minutes ?? null;
  const ratings = useRideRatings(api, job);
  const checks = active && (arrival || phase === 'safety-cancelled');
  // The rider has checked this driver. That still holds when the ride moves on to the PIN.
  const safety = usePolling(
    async () => (checks ? readPickupSafety(api, job.id) : undefined),
    JSON.stringify([job.id, job.driver_user_id, arrival]),
  );
  const confirmed = Boolean(safety.data?.details_confirmed_at);

  /** Nobody came for a ride that a family's wallet was to pay. */
  const reserved = phase === 'no-driver' && job.payment_method === 'FAMILY_WALLET';
  const wallet = useFamilyWalletPayment(api, job.id, {
    enabled: active && reserved,
    of: JSON.stringify([
      ...[job.final_total_cents, job.scheduled_pickup_at],
      ...[job.dispatch_paused, job.dispatch_pause_reason],
    ]),
    expected: true,
  });
  const payment = useFreshPayment(wallet);
  const family = reserved ? familyNoDriverView(stale ? null : payment) : null;

  const refresh = async () => {
    const now = await trip.refresh();
    if (reserved) void wallet.refresh();
    // The rider waits for this ride only, not for the list of past trips.
    void onChanged();
    return now;
  };
  const card = useCardRide({ api, job, active, refreshRide: refresh });
  const paid = card.card.data;
  /** No driver is looked for until the rider agrees to another charge. */
  const unpaid = phase === 'searching' && retryNeeded(paid);

  const identity = usePolling(
    async () => (phase === 'unverified' ? readRiderEligibility(api, job.scheduled_pickup_at) : undefined),
    JSON.stringify([job.id, phase, job.scheduled_pickup_at]),
    60_000,
  );

  /** The driver has come, and the card hasn't paid yet. */
  const openCharge = assigned && paid && isUndecided(paid) ? paystackTripView(paid) : null;

  const pin = useRidePin({
    api,
    job,
    active,
    stale,
    confirmed,
    refresh,
    onShown: () => stage.current?.reveal(),
  });
  const { centre, show } = useMapCentre();
  const showPickup = () => show(job.pickup_lat, job.pickup_lng);
  const sought = phase === 'searching' || phase === 'retry';
  useWish(sought, showPickup);
  /** Apart from the other actions: a rider at a wrong car can report it while a PIN still hangs on a bad line. */
  const report = useAction();

  const run = (act: () => Promise<unknown>) => () => {
    report.setError('');
    void action.run(act);
  };
  return {
    job,
    stops: detail.stops,
    phase,
    assigned,
    arrival,
    stale,
    searching: sought && !stale && !unpaid,
    /** Nobody came, and the ride may be asked for again. */
    retryable: phase === 'no-driver' && (family?.canReviewAnother ?? true),
    head: family ?? pickupCopy(job, left === null ? null : left * 60, { reconnecting: stale, unpaid }),
    /** What became of the money that was set aside for the ride. */
    wallet: reserved ? wallet : null,
    unpaid,
    onlyAtNight: identity.data?.milestone_required === false,
    openCharge,
    card,
    live,
    /** The driver who was coming, and no longer is. */
    left: useLeftDriver(job),
    eta: arrival ? atPickup : left === null ? 'Pickup ETA unavailable' : `${left} min`,
    rating: ratings.fresh ? ratings.driver : undefined,
    safety,
    confirmed,
    pin,
    report,
    centre,
    refresh,
    on: {
      recenter: showPickup,
      refresh: run(refresh),
      call: () => dial(live.phone, action.setError),
      confirm: run(async () => {
        if (stale || !arrival) throw new Error('Refresh the pickup before confirming these details.');
        const isConfirmed = async () => (await safety.refresh())?.details_confirmed_at;
        await sendOrFind<unknown>(() => confirmDetails(api, job.id), isConfirmed);
        await safety.refresh();
      }),
      mismatch: () => {
        action.setError('');
        const end = runEnding(job, 'report', report.run);
        const reported = end(async () => {
          // This works with outdated details, too: the backend knows whether the ride can still be reported.
          if (!arrival) throw new Error('Refresh the pickup before reporting a mismatch.');
          // A PIN that is still on its way must not appear for the wrong driver.
          pin.forget();
          await reportMismatch(api, job.id);
          await safety.refresh();
          await refresh();
          return true;
        });
        // A report whose answer was lost may have arrived: then the ride is cancelled, and its screen says so.
        void reported.then((done) => (done ? undefined : refresh()));
      },
      generatePin: run(pin.generate),
      checkPin: run(pin.reconcile),
      rebook: onRebook && ((mode: 'retry' | 'change') => void action.run(() => onRebook(detail, mode))),
    },
  };
}
export type RiderPickup = ReturnType<typeof useRiderPickup>;

/** Asks the app to hide its tab bar while this screen is what the rider sees. */
export function useImmersive(active: boolean, onChange: (immersive: boolean) => void) {
  const tell = useEffectEvent(onChange);
  useEffect(() => {
    tell(active);
    return () => tell(false);
  }, [active]);
}
