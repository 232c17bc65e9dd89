import { useRef, useState } from 'react';
import * as v from 'valibot';
import { number, readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { isRefusal } from '../../core/apiError';
import { useAction } from '../../core/useAction';
import { usePolling } from '../../core/usePolling';
import { reportPosition } from '../../trip/reportPosition';
import type { SharedJourney } from '../../trip/sharedJourney';
import { stepError } from '../../trip/stepError';
import { useMovedOn } from '../../trip/useMovedOn';
import { journeyAnswer } from './journeyAnswer';

const settlementSchema = v.looseObject({ locked_rider_total_cents: number, member_count: number });
const settlementAnswer = v.looseObject({ settlement: v.nullish(settlementSchema) });
/** What the riders pay, fixed for good. */
export type Settlement = v.InferOutput<typeof settlementSchema>;

const isOver = ({ journey_status }: SharedJourney) => journey_status === 'COMPLETED';

/** Takes the driver of several riders from stop to stop. */
export function useSharedJourney(api: ApiClient, initial: SharedJourney) {
  const action = useAction(undefined, stepError);
  const [completed, setCompleted] = useState<SharedJourney | null>(null);
  const [settlement, setSettlement] = useState<Settlement | null>(null);
  /** There is nothing left to lock, and the driver may go. */
  const [refused, setRefused] = useState(false);
  // When the last stop's answer was lost, the service names no journey any more: what was known of it stays.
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
  useMovedOn(JSON.stringify([ahead?.id, ahead?.stop_status]), action);
  const path = `/v1/driver/ride-share/journeys/${encodeURIComponent(journey.id)}`;

  const lock = async () => {
    try {
      const answer = await api.request(`${path}/settlement-snapshot`, 'POST', {});
      setSettlement(readAnswer(settlementAnswer, answer).settlement ?? null);
    } catch (error) {
      setRefused(isRefusal(error));
      throw error;
    }
  };
  const step = async () => {
    if (!ahead?.id) throw new Error('Refresh the shared route before continuing.');
    await reportPosition(api);
    const stop = `${path}/stops/${encodeURIComponent(ahead.id)}`;
    const way = ahead.stop_status === 'PENDING' ? 'arrive' : 'complete';
    const after = readAnswer(journeyAnswer, await api.request(`${stop}/${way}`, 'POST', {})).journey;
    if (!after || !isOver(after)) return void (await poll.refresh());
    setCompleted(after);
    await lock();
  };

  return {
    journey,
    over: isOver(journey) || poll.data?.gone === true,
    settlement,
    error: action.error || poll.error,
    busy: action.busy,
    /** The page follows the service until the driver has ended the journey. */
    follows: completed === null,
    refreshing: poll.loading,
    /** Nobody is held by a lock that fails once the service has let go of the journey. */
    mayLeave: settlement !== null || refused || poll.data?.gone === true,
    step: () => void action.run(step),
    lock: () => void action.run(lock),
    refresh: () => void poll.refresh(),
  };
}
