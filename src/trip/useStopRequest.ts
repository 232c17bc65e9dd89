import { useState } from 'react';
import type { ApiClient } from '../core/apiClient';
import { type Job, type Point, type Stop, shownStops } from '../core/trip';
import type { ActionState } from '../core/useAction';
import { useClockValue } from '../core/useClock';
import { usePolling } from '../core/usePolling';
import { pendingJourneyChange } from './journey';
import { reportPosition } from './reportPosition';
import {
  andThen,
  answerRouteChange,
  mostStops,
  previewRouteChange,
  readRouteChanges,
  sendRouteChange,
} from './routeChange';
import { useStaleTrip } from './useStaleTrip';

type Props = {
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

/** The talk between rider and driver about one more stop: who asked, at which fare, and whose turn it is. */
export function useStopRequest(props: Props) {
  const { api, job, role, stops, action, onChanged, statusStale = false } = props;
  const poll = usePolling(
    async () => (job.driver_user_id ? readRouteChanges(api, job.id) : undefined),
    `${job.id} ${job.driver_user_id}`,
  );
  const { data, error } = poll;
  const [adding, setAdding] = useState(false);
  const [place, setPlace] = useState<Point | null>(null);
  /** The page belongs to one change: it never opens by itself for the next. */
  const [reviewed, setReviewed] = useState('');

  const pendingId = useClockValue((now) => pendingJourneyChange(data, job.id, now)?.id ?? null);
  const stale = useStaleTrip(poll, true);
  const change = data?.route_changes.find(({ id }) => id === pendingId);
  const mine = change?.requested_by_user_id === api.session?.user.id;
  const sent = Boolean(change?.requester_confirmed_at);
  const asked = change !== undefined && !mine && sent;

  const refresh = async () => {
    await poll.refresh();
    await onChanged();
  };
  const act = (send: () => Promise<unknown>) => action.run(() => andThen(send, refresh));
  /** For what depends on where the car is. */
  const actFromHere = (send: () => Promise<unknown>) =>
    action.run(async () => {
      if (role === 'driver' && job.job_status === 'IN_PROGRESS') await reportPosition(api);
      return andThen(send, refresh);
    });
  const close = () => {
    setAdding(false);
    setPlace(null);
  };
  // Its answer may have got lost: the stop is asked for all the same.
  if (change && mine && adding) close();

  return {
    job,
    role,
    used: shownStops(stops).length,
    full: shownStops(stops).length >= mostStops,
    change,
    mine,
    sent,
    /** The other person waits for an answer. */
    asked,
    busy: action.busy,
    blocked: action.busy || stale || statusStale,
    error,
    adding,
    place,
    reviewing: role === 'driver' && asked && reviewed === change.id,
    onAdd: () => setAdding(true),
    onPlace: setPlace,
    onKeep: close,
    onPreview: () =>
      void actFromHere(async () => {
        await previewRouteChange(api, job.id, { add_stop: place });
        close();
      }),
    onSend: () => change && void actFromHere(() => sendRouteChange(api, job.id, change.id)),
    onAnswer: (accept: boolean) => {
      if (!change) return;
      void (accept ? actFromHere : act)(async () => {
        await answerRouteChange(api, job.id, change.id, accept);
        setReviewed('');
      });
    },
    onReview: (open: boolean) => setReviewed((open && change?.id) || ''),
    onRefresh: () => void refresh(),
  };
}
export type StopRequest = ReturnType<typeof useStopRequest>;
