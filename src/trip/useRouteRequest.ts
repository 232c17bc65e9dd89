import { useEffect, useEffectEvent, useState } from 'react';
import * as v from 'valibot';
import { measure } from '../core/answers';
import type { ApiClient } from '../core/apiClient';
import { wasLost } from '../core/apiError';
import { isActive, type Job, type Stop, shownStops } from '../core/records/trip';
import { serviceNow } from '../core/serviceTime';
import type { ActionState } from '../core/useAction';
import { useClockValue } from '../core/useClock';
import { usePolling } from '../core/usePolling';
import { pendingJourneyChange } from './journey';
import { reportPosition } from './reportPosition';
import {
  answerRouteChange,
  endingOf,
  leadsTo,
  mostStops,
  previewRouteChange,
  type RouteChange,
  readRouteChanges,
  sendRouteChange,
  type Wanted,
  wantedBody,
  wasAgreed,
} from './routeChange';
import { useStaleTrip } from './useStaleTrip';

export type RouteRequestProps = {
  api: ApiClient;
  job: Job;
  role: 'rider' | 'driver';
  stops: readonly Stop[];
  /** The host's: it runs one thing at a time and shows what failed. */
  action: ActionState;
  /** Reads the ride again. */
  onChanged: () => Promise<unknown>;
  statusStale?: boolean;
};

const remainingSchema = v.looseObject({
  route_comparison: v.looseObject({
    new_remaining: v.looseObject({ duration_seconds: measure, distance_meters: measure }),
  }),
});

/**
 * How rider and driver agree on another stop or destination: who asks for what, at which fare, and whose turn it is.
 * After each step the stored requests are read again, and only they count: an answer may get lost.
 */
export function useRouteRequest(props: RouteRequestProps) {
  const { api, job, role, stops, action, onChanged, statusStale = false } = props;
  const poll = usePolling(
    async () => (job.driver_user_id && isActive(job) ? readRouteChanges(api, job.id) : undefined),
    `${job.id} ${job.driver_user_id}`,
  );
  const { data } = poll;
  const old = useStaleTrip(poll);
  const fresh = !old && !statusStale && data?.job_id === job.id;
  const pendingId = useClockValue((now) => pendingJourneyChange(data, job.id, now)?.id ?? null);
  const change = data?.route_changes.find(({ id }) => id === pendingId);

  /** The last request that waited. Both read how it ended until the next one comes. A new driver reads nothing. */
  const [seen, setSeen] = useState<{ by: Job['driver_user_id']; change: RouteChange } | null>(null);
  if (change && change !== seen?.change) setSeen({ by: job.driver_user_id, change });
  const last = seen?.by === job.driver_user_id ? seen?.change : undefined;
  /** This person's own yes or no. */
  const [answer, setAnswer] = useState<{ of: string; accept: boolean } | null>(null);
  /** A request may have been stored, but its answer got lost. No other can be sent from here until that is clear. */
  const [doubt, setDoubt] = useState(false);
  if (doubt && change) setDoubt(false);
  /** Both asked at once, and the other person was faster: this is their request. */
  const [met, setMet] = useState('');
  const [revised, setRevised] = useState<{ of: string; seconds: number; metres: number } | null>(null);

  const isMine = (one: RouteChange | null | undefined) => one?.requested_by_user_id === api.session?.user.id;
  const mine = change !== undefined && isMine(change);
  const sent = Boolean(change?.requester_confirmed_at);
  const answered = answer && answer.of === last?.id ? answer.accept : undefined;
  const record = data?.route_changes.find(({ id }) => id === last?.id) ?? last;
  const price = job.quoted_total_cents;
  const ended = useClockValue((now) =>
    record && pendingId === null ? endingOf(record, answered, { role, mine: isMine(last), price }, now) : '',
  );

  /** Where the request stood when a step failed. Once it has moved on, the error goes. */
  const [failedAt, setFailedAt] = useState<string | null>(null);
  const stage = `${pendingId} ${sent}`;
  const movedOn = failedAt !== null && failedAt !== stage;
  const forget = useEffectEvent(() => action.setError(''));
  useEffect(() => {
    if (movedOn) forget();
  }, [movedOn]);
  const act = (step: () => Promise<unknown>) =>
    void action.run(async () => {
      setFailedAt(null);
      try {
        await step();
      } catch (error) {
        setFailedAt(stage);
        throw error;
      }
    });

  const refresh = async () => {
    const now = await poll.refresh();
    await onChanged();
    return now;
  };
  /** Once the ride runs, the new fare depends on where the car is. */
  const fromHere = async () => {
    if (role === 'driver' && job.job_status === 'IN_PROGRESS') await reportPosition(api);
  };
  /** A step whose answer got lost counts as taken if the stored request shows it. */
  const take = async (step: () => Promise<unknown>, isTaken: (now: RouteChange | undefined) => boolean) => {
    const failure = await step().then(
      () => null,
      (error: unknown) => error,
    );
    const now = await refresh();
    const record = now?.route_changes.find(({ id }) => id === change?.id);
    if (failure && !(wasLost(failure) && now && isTaken(record))) throw failure;
  };

  const ask = (wanted: Wanted) =>
    act(async () => {
      if (change || doubt) return;
      await fromHere();
      setRevised(null);
      setDoubt(true);
      const outcome = await previewRouteChange(api, job.id, wantedBody(wanted)).then(
        (told) => ({ told, failure: null }),
        (failure: unknown) => ({ told: null, failure }),
      );
      const stored = pendingJourneyChange(await refresh(), job.id, serviceNow());
      if (!stored) {
        const refused = outcome.failure && !wasLost(outcome.failure);
        setDoubt(!refused);
        throw refused
          ? outcome.failure
          : new Error('The preview result is not confirmed. Check route requests before trying again.');
      }
      if (!isMine(stored)) setMet(stored.id);
      const remaining = v.safeParse(remainingSchema, outcome.told);
      if (!remaining.success || !leadsTo(stored, wanted)) return;
      const { duration_seconds, distance_meters } = remaining.output.route_comparison.new_remaining;
      setRevised({ of: stored.id, seconds: duration_seconds, metres: distance_meters });
    });

  return {
    job,
    role,
    used: shownStops(stops).length,
    full: shownStops(stops).length >= mostStops,
    change,
    mine,
    sent,
    /** The other person waits for an answer. */
    asked: change !== undefined && !mine && sent,
    /** How the last request ended, in words; `answered` is what this person said to it. */
    ended: action.busy ? '' : ended,
    answered: change ? undefined : answered,
    /** It ended with a yes of both. */
    agreed: record !== undefined && wasAgreed(record, answered, price),
    /** The person has read how it ended. */
    onEndRead: () => setSeen(null),
    beforeOwn: change !== undefined && met === change.id,
    doubt,
    revised: revised?.of === pendingId ? revised : null,
    fresh,
    busy: action.busy,
    blocked: action.busy || !fresh,
    error: poll.error,
    ask,
    onSend: () =>
      act(async () => {
        if (!change) return;
        await fromHere();
        await take(
          () => sendRouteChange(api, job.id, change.id),
          (now) => Boolean(now?.requester_confirmed_at),
        );
      }),
    onAnswer: (accept: boolean) =>
      act(async () => {
        if (!change) return;
        if (accept) await fromHere();
        await take(
          () => answerRouteChange(api, job.id, change.id, accept),
          (now) =>
            accept === (now?.route_change_status === 'ACCEPTED') && now?.route_change_status !== 'PENDING',
        );
        setAnswer({ of: change.id, accept });
      }),
    onRefresh: () =>
      act(async () => {
        const now = await refresh();
        if (now?.job_id !== job.id)
          throw new Error('Route-change status is unavailable. Check again before creating another preview.');
        setDoubt(false);
      }),
  };
}
export type RouteRequest = ReturnType<typeof useRouteRequest>;
