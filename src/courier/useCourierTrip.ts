import { useEffect, useEffectEvent, useRef } from 'react';
import { isActive, isAtPickup, type Job } from '../core/records/trip';
import { useAction } from '../core/useAction';
import { usePolling } from '../core/usePolling';
import { useTripTracking } from '../maps/tripTracking';
import { stepError } from '../trip/stepError';
import { type OpenTripProps, receiptRoute } from '../trip/tripRecords';
import { useMovedOn } from '../trip/useMovedOn';
import { useStaleTrip } from '../trip/useStaleTrip';
import { useThere } from '../trip/useThere';
import { courierFlowEnabled } from './access';
import { type CashStatus, readCashStatus } from './cashStatus';
import { courierReturnReceipt, isHandedOver } from './courierStatus';
import { type CourierJobDetails, readCourierJobDetails } from './details';
import { useCourierAccess } from './useCourierAccess';
import { useEntries } from './useEntries';

/** How far a delivery is, as a text to compare. */
export const standing = (job: Job, parcel: CourierJobDetails | undefined, paid: CashStatus | undefined) =>
  JSON.stringify([
    job.job_status,
    Boolean(job.start_pin_verified_at),
    isHandedOver(parcel, paid),
    paid?.cash_receipt_confirmed,
    paid?.return_required,
    paid?.return_verified,
    paid?.delivered_unpaid,
    paid?.returned_unpaid,
    paid?.unpaid_cents,
    paid?.breakdown_reported,
  ]);

/** What booker and driver both need on a delivery's page: its records, the next PIN, and what was typed. */
export function useCourierTrip(props: OpenTripProps, job: Job) {
  const { api, trip, active = true, onChanged, onCompleted } = props;
  const path = `/v1/courier/jobs/${encodeURIComponent(job.id)}`;
  const action = useAction({ text: stepError });
  const access = useCourierAccess(api);
  const cash = usePolling(
    async () => readCashStatus(await api.request(`${path}/cash-status`), job.id),
    job.id,
  );
  // Read anew when the status changes. Meanwhile, nothing shows of what held before.
  const details = usePolling(
    async () => readCourierJobDetails(await api.request(`${path}/details`), job.id),
    `${job.id} ${job.job_status}`,
    10_000,
  );
  const { data: paid } = cash;
  const { data: parcel } = details;
  const stands = standing(job, parcel, paid);
  useMovedOn(stands, action);

  const staleJob = useStaleTrip(trip, active);
  const staleCash = useStaleTrip(cash, active);
  const staleDetails = useStaleTrip(details, active, 25_000);
  const fresh = !staleJob && !staleCash && !staleDetails;
  const current = fresh && access.fresh && courierFlowEnabled(access.data);

  const returning = paid?.return_required === true;
  const underway = job.job_status === 'IN_PROGRESS';
  /** Where the driver goes next. */
  const target =
    underway && !returning && !paid?.breakdown_reported
      ? { lat: job.dropoff_lat, lng: job.dropoff_lng, address: job.dropoff_address || 'Recipient location' }
      : { lat: job.pickup_lat, lng: job.pickup_lng, address: job.pickup_address || 'Sender location' };
  const tracking = useTripTracking(job);
  const there = useThere(tracking.location, target, action);
  /** The PIN that is checked next, and whether it has been. */
  const pin = returning
    ? { kind: 'return' as const, verified: paid?.return_verified === true }
    : underway
      ? { kind: 'delivery' as const, verified: isHandedOver(parcel, paid) }
      : { kind: 'pickup' as const, verified: Boolean(job.start_pin_verified_at) };
  const entries = useEntries(
    JSON.stringify([
      job.job_status,
      returning,
      paid?.return_verified,
      paid?.cash_receipt_confirmed,
      paid?.amount_cents,
      paid?.remaining_cash_due_cents,
      paid?.unpaid_cents,
      isHandedOver(parcel, paid),
      parcel?.fare.total_cents,
    ]),
    JSON.stringify(pin),
  );

  const completing = useRef(false);
  const complete = useEffectEvent(() => {
    const receipt = completing.current && courierReturnReceipt(job, paid);
    if (!receipt) return;
    completing.current = false;
    onCompleted?.({ ...receipt, ...receiptRoute(job) });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the receipt is due once both records tell how it ended.
  useEffect(() => complete(), [job, paid]);

  // After the delivery there is nothing to collect here: late cash is recorded under Trips.
  const toCollect = isActive(job) ? undefined : 0;
  const collect = useEffectEvent((cents: typeof toCollect) => props.onCollect?.(cents));
  useEffect(() => collect(toCollect), [toCollect]);

  return {
    api,
    job,
    trip,
    action,
    access,
    cash,
    details,
    entries,
    /** The parcel goes back to the sender. */
    returning,
    /** Job, payment and parcel are as they were a moment ago. */
    fresh,
    /** Fresh, and the courier service is switched on. Read at a press, it holds until that step is done. */
    current,
    /** Something may be pressed now. */
    ready: current && !action.busy,
    stands,
    tracking,
    target,
    /** The driver has come to the door for which they headed; who checks a PIN is there, wherever the phone thinks they are. */
    atDoor: there || isAtPickup(job) || pin.verified,
    pin,
    refresh: () =>
      Promise.all([
        trip.refresh(),
        details.refresh(),
        cash.refresh(),
        // The host's lists follow by themselves.
        onChanged().catch(() => undefined),
      ]),
    /** The driver is completing the delivery on this phone: once it is complete, its receipt shows. */
    expectCompletion: () => {
      completing.current = true;
    },
  };
}
export type CourierTrip = ReturnType<typeof useCourierTrip>;
