import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, isRefusal } from '../../core/apiError';
import { errorMessage } from '../../core/errorMessage';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { useTellSharedTrip } from '../../trip/sharedTrip';
import type { RideSharePlan } from '../booking/plan';
import { meetDriver } from '../pickup/metDriver';
import type { RideShareStored } from './rideSharePending';
import {
  hasArrived,
  isOver,
  type RideShareRequest,
  rideShareSchema,
  type ShareStanding,
  standingOf,
  tripOf,
} from './rideShareRequest';

export type RideShareProps = {
  api: ApiClient;
  record: RideShareStored;
  /** The request is being sent for the first time. Until that has ended, there is nothing to recover. */
  sending: boolean;
  active: boolean;
  /** No list names a shared ride: the home hears of it from here only. */
  onStanding: (standing: ShareStanding) => void;
  onBack: () => void;
  /** The request was found again. */
  onRecovered: (requestId: string) => Promise<void>;
  onRetry: (plan: RideSharePlan) => Promise<void>;
  onConvertSolo: (plan: RideSharePlan) => Promise<void>;
  onDone: () => Promise<void>;
};

const requests = '/v1/ride-share/requests';
/** The service knows no such request, or no longer. */
const forgotten = ['RIDE_SHARE_REQUEST_EXPIRED', 'RIDE_SHARE_REQUEST_NOT_FOUND'];
/** That no driver is free just now is no failure: the search goes on, and the page says until when. */
const searchError = (error: unknown) =>
  error instanceof ApiError && error.code === 'NO_ELIGIBLE_RIDE_SHARE_DRIVER' ? '' : errorMessage(error);

/** Follows a shared ride, and takes by itself the steps that the service waits for. */
export function useRideShare({ api, record, sending, active, ...props }: RideShareProps) {
  const { requestId, quoteId, plan } = record;
  const action = useAction({ text: searchError });
  // What happens by itself must not lock the rider's buttons.
  const own = useAction({ text: searchError });
  /** The service has no such request, and takes none for this price any more. */
  const [refused, setRefused] = useState(false);
  const one = `${requests}/${encodeURIComponent(requestId ?? '')}`;
  const poll = usePolling(
    async () => {
      if (!requestId) return null;
      try {
        const ride = readAnswer(rideShareSchema, await api.request(one));
        // A rider who has got out may be on the next ride by now, with another driver.
        if (ride.driver && !hasArrived(ride.journey, api.session?.user.id))
          meetDriver({ id: requestId }, ride.driver);
        return ride;
      } catch (error) {
        if (error instanceof ApiError && forgotten.includes(error.code)) {
          return expiredRequest(requestId, plan);
        }
        throw error;
      }
    },
    requestId ?? 'pending',
    4000,
  );
  const { data } = poll;
  const ended = isOver(data?.request.status);
  const over = refused || ended;
  // Once it is over nobody looks for a driver any more, or drives.
  const { journey, group } = (!over && data) || {};
  const trip = data && tripOf(data, record);
  useTellSharedTrip(trip);
  const standing = standingOf(data, trip, refused);
  const tell = useEffectEvent(() => standing && props.onStanding(standing));
  // biome-ignore lint/correctness/useExhaustiveDependencies: every answer brings a new record, mostly with the same news
  useEffect(() => void tell(), [standing?.stage, standing?.line]);

  /** After a lost answer: asked for the same quote again, the service gives the request that it already has. */
  const recover = async (failed: string) => {
    try {
      const answer = await api.request(requests, 'POST', { quote_id: quoteId });
      const { id } = Object(answer.request);
      if (typeof id !== 'string' || !id) throw new Error(failed);
      await props.onRecovered(id);
    } catch (error) {
      if (isRefusal(error)) setRefused(true);
      throw error;
    }
  };
  const lost = !requestId && !sending && !refused;
  /** For what the rider presses. An older error, of what the app tried by itself, goes away. */
  const take = (step: () => Promise<void>) => {
    own.setError('');
    void action.run(step);
  };
  const recoverAlone = useEffectEvent(() =>
    own.run(() => recover('VURO could not recover this Ride Share request.')),
  );
  useEffect(() => {
    if (active && lost) void recoverAlone();
  }, [active, lost]);

  const search = journey ? null : group;
  const reserved = Boolean(search?.reserved_driver_user_id);
  const findDriver = async () => {
    if (!search) return;
    const step = reserved ? 'journey' : 'dispatch-offer';
    await api
      .request(`/v1/ride-share/groups/${encodeURIComponent(search.id)}/${step}`, 'POST', {})
      .finally(() => void poll.refresh());
  };
  const asked = useRef(new Set<string>());
  const findDriverAlone = useEffectEvent((id: string) => {
    if (asked.current.has(id)) return;
    asked.current.add(id);
    void own.run(async () => {
      try {
        await findDriver();
      } catch (error) {
        asked.current.delete(id);
        throw error;
      }
    });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a driver who is reserved meanwhile is a new chance.
  useEffect(() => {
    if (active && search) findDriverAlone(search.id);
  }, [active, search?.id, reserved]);

  // The ride goes on, or is over: what failed before doesn't matter any more.
  const riding = Boolean(journey);
  const forgive = useEffectEvent(() => {
    own.setError('');
    action.setError('');
  });
  useEffect(() => {
    if (requestId || riding || ended) forgive();
  }, [requestId, riding, ended]);

  return {
    data,
    trip,
    error: action.error || own.error || poll.error,
    busy: action.busy,
    sending,
    recovering: own.busy,
    refreshing: poll.loading,
    over,
    reserved,
    refresh: () => void poll.refresh(),
    recover() {
      if (lost) take(() => recover('Ride Share request could not be recovered.'));
    },
    findDriver: () => take(findDriver),
    retry: () => take(() => props.onRetry(plan)),
    done: () => take(props.onDone),
    /** Orders a ride alone. Fellow riders may just have been found, so the shared request is cancelled first. */
    convert: () =>
      take(async () => {
        if (!over) await api.request(`${one}/cancel`, 'POST', {}).finally(poll.refresh);
        await props.onConvertSolo(plan);
      }),
  };
}

/** The service forgets requests that found nobody; the phone still knows what was asked for. */
const expiredRequest = (id: string, plan: RideSharePlan): RideShareRequest => ({
  request: {
    id,
    status: 'EXPIRED',
    pickup_address: plan.pickup.address,
    dropoff_address: plan.destination.address,
    vehicle_tier_code: plan.tierCode,
    passenger_count: plan.passengers,
  },
  group: null,
  journey: null,
  settlement: null,
});
