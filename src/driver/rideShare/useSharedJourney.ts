import { useRef, useState } from 'react';
import * as v from 'valibot';
import { number, readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { isRefusal } from '../../core/apiError';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import type { DutyLocation } from '../../device/driverDuty';
import { openDirections } from '../../platform/links';
import { reportPosition } from '../../trip/reportPosition';
import { hasEnded, type SharedJourney } from '../../trip/sharedJourney';
import { stepError } from '../../trip/stepError';
import { useMovedOn } from '../../trip/useMovedOn';
import { useThere } from '../../trip/useThere';
import { journeyAnswer } from './journeyAnswer';

const settlementSchema = v.looseObject({ locked_rider_total_cents: number, member_count: number });
const settlementAnswer = v.looseObject({ settlement: v.nullish(settlementSchema) });
/** What the riders pay, fixed for good. */
export type Settlement = v.InferOutput<typeof settlementSchema>;

/** Takes the driver of several riders from stop to stop. */
export function useSharedJourney(api: ApiClient, initial: SharedJourney, car?: DutyLocation | null) {
  const action = useAction({ text: stepError });
  const [completed, setCompleted] = useState<SharedJourney | null>(null);
  /** Null where there is nothing to lock. */
  const [settlement, setSettlement] = useState<Settlement | null>();
  const settled = settlement !== undefined;
  // If the answer to the last drop-off gets lost, the backend names no journey any more. The page keeps what it knew.
  const last = useRef(initial);
  const poll = usePolling(
    async () => {
      const answer = await api.request('/v1/driver/ride-share/journeys/active');
      const { journey } = readAnswer(journeyAnswer, answer);
      if (journey?.id === initial.id) last.current = journey;
      return { journey: last.current, gone: journey?.id !== initial.id };
    },
    initial.id,
    3000,
  );
  const journey = completed ?? poll.data?.journey ?? initial;
  const { next_stop: ahead } = journey;
  const path = `/v1/driver/ride-share/journeys/${encodeURIComponent(journey.id)}`;

  const gone = poll.data?.gone === true;
  const over = hasEnded(journey) || gone;
  useMovedOn(JSON.stringify([ahead?.id, ahead?.stop_status, over]), action);
  useThere(car, { lat: ahead?.lat, lng: ahead?.lng }, action);
  // The riders can't book again before their fares are locked, so the app does that without a press.
  const fares = usePolling(async () => {
    if (!over || settled) return null;
    try {
      const answer = await api.request(`${path}/settlement-snapshot`, 'POST', {});
      setSettlement(readAnswer(settlementAnswer, answer).settlement ?? undefined);
    } catch (error) {
      if (!isRefusal(error)) throw error;
      setSettlement(null);
    }
    return null;
  }, `${journey.id} ${over}`);

  const step = async () => {
    if (!ahead?.id) throw new Error('Refresh the shared route before continuing.');
    await reportPosition(api);
    const stop = `${path}/stops/${encodeURIComponent(ahead.id)}`;
    const way = ahead.stop_status === 'PENDING' ? 'arrive' : 'complete';
    const after = readAnswer(journeyAnswer, await api.request(`${stop}/${way}`, 'POST', {})).journey;
    if (!after || !hasEnded(after)) return void (await poll.refresh());
    setCompleted(after);
  };

  /** Absent where the service doesn't tell where the next stop is. */
  const place = ahead?.lat != null && ahead.lng != null ? { lat: ahead.lat, lng: ahead.lng } : undefined;
  return {
    journey,
    over,
    /** The journey has ended, but the phone never heard of the last drop-off: the route that it knows is old. */
    old: over && !hasEnded(journey),
    /** Nothing proves that everybody was dropped off: support may have ended the journey on the way. */
    broken: over && !hasEnded(journey) && !settlement,
    settlement,
    error: action.error || fares.error || poll.error,
    busy: action.busy,
    /** The page follows the service until the driver has ended the journey. */
    follows: completed === null,
    refreshing: poll.loading,
    /** Once the backend has ended the journey, the driver can leave even if the fares can't be locked. */
    mayLeave: settled || gone,
    step: () => void action.run(step),
    navigate: place && (() => void action.run(() => openDirections(place))),
    lock: () => void fares.refresh(),
    refresh: () => void poll.refresh(),
  };
}
