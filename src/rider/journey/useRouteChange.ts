import { useState } from 'react';
import * as v from 'valibot';
import { measure } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { serviceNow } from '../../core/serviceTime';
import { type Job, type Point, type Stop, shownStops, validPoint } from '../../core/trip';
import type { ActionState } from '../../core/useAction';
import { useClockValue } from '../../core/useClock';
import { pendingJourneyChange, validChangeFare } from '../../trip/journey';
import {
  addsStop,
  andThen,
  answerRouteChange,
  mostStops,
  previewRouteChange,
  proposedPlace,
  type RouteChange,
  type RouteChanges,
  sendRouteChange,
} from '../../trip/routeChange';

export type RouteMode = 'stops' | 'destination';
/** A place that is being chosen: what was typed, and the point once there is one. */
export type PlaceDraft = { point: Point | null; text: string };

export type RouteChangeProps = {
  api: ApiClient;
  job: Job;
  stops: readonly Stop[];
  mode: RouteMode;
  draft: PlaceDraft;
  onDraft: (changes: Partial<PlaceDraft>) => void;
  feed: RouteChanges | undefined;
  /** Whether the feed may be relied on now. */
  fresh: boolean;
  action: ActionState;
  /** Reads the requests and the ride again, and gives the requests. */
  onRefresh: () => Promise<RouteChanges | undefined>;
};

const remainingSchema = v.looseObject({
  route_comparison: v.looseObject({
    new_remaining: v.looseObject({
      duration_seconds: measure,
      distance_meters: measure,
    }),
  }),
});

/** A rider's side of agreeing on another route. What was stored counts, never the answer of a request alone. */
export function useRouteChange({
  api,
  job,
  stops,
  mode,
  draft,
  feed,
  fresh,
  action,
  onRefresh,
}: RouteChangeProps) {
  /** Whether a preview was stored is not known: another one could become a second request. */
  const [uncertain, setUncertain] = useState(false);
  const [said, setSaid] = useState<{ text: string; of: string | null }>({ text: '', of: null });
  const [revised, setRevised] = useState<{ of: string; seconds: number; metres: number } | null>(null);

  const pendingId = useClockValue((now) => pendingJourneyChange(feed, job.id, now)?.id ?? null);
  const change = feed?.route_changes.find(({ id }) => id === pendingId);
  const own = change?.requested_by_user_id === api.session?.user.id;
  const used = shownStops(stops).length;
  const blocked = action.busy || !fresh || job.job_status !== 'IN_PROGRESS';
  const full = mode === 'stops' && used >= mostStops;
  const held = mode === 'destination' && stops.some(({ stop_status }) => stop_status === 'ARRIVED');
  const fareHolds =
    change !== undefined &&
    validChangeFare(change) &&
    change.quoted_total_before_cents === job.quoted_total_cents;
  const routeHolds = change !== undefined && provenRoute(change);

  const preview = () =>
    action.run(async () => {
      const { point } = draft;
      if (blocked || change || uncertain || full || held || !validPoint(point)) return;
      setSaid({ text: '', of: null });
      setRevised(null);
      setUncertain(true);
      const wanted =
        mode === 'stops'
          ? { add_stop: point }
          : { dropoff_lat: point.lat, dropoff_lng: point.lng, dropoff_address: point.address };
      const outcome = await previewRouteChange(api, job.id, wanted).then(
        (answer) => ({ answer, refused: false }),
        (error: unknown) => ({ answer: null, refused: !(error instanceof ApiError && error.uncertain) }),
      );
      const now = await onRefresh();
      const stored = pendingJourneyChange(now, job.id, serviceNow());
      if (!stored) {
        if (outcome.refused && now?.job_id === job.id) setUncertain(false);
        throw new Error('The preview result is not confirmed. Check route requests before trying again.');
      }
      setUncertain(false);
      const mine = stored.requested_by_user_id === api.session?.user.id;
      setSaid({ text: mine ? reviewOwn : reviewOther, of: stored.id });
      const remaining = v.safeParse(remainingSchema, outcome.answer);
      if (!remaining.success || !leadsTo(stored, mode, point)) return;
      const { duration_seconds, distance_meters } = remaining.output.route_comparison.new_remaining;
      setRevised({ of: stored.id, seconds: duration_seconds, metres: distance_meters });
    });

  const mutate = (step: 'send' | 'accept' | 'reject') =>
    action.run(async () => {
      if (blocked || !change || !(Date.parse(change.expires_at ?? '') > serviceNow())) return;
      if (step !== 'reject' && !(fareHolds && routeHolds))
        throw new Error('The route or fare changed. Refresh the request before agreeing.');
      await andThen(async () => {
        await (step === 'send'
          ? sendRouteChange(api, job.id, change.id)
          : answerRouteChange(api, job.id, change.id, step === 'accept'));
        setSaid({ text: outcomes[step], of: step === 'send' ? change.id : null });
      }, onRefresh);
    });

  const reconcile = () =>
    action.run(async () => {
      const now = await onRefresh();
      if (now?.job_id !== job.id)
        throw new Error('Route-change status is unavailable. Check again before creating another preview.');
      setUncertain(false);
    });

  return {
    job,
    mode,
    used,
    change,
    own,
    sent: Boolean(change?.requester_confirmed_at),
    fareHolds,
    routeHolds,
    revised: revised?.of === pendingId ? revised : null,
    fresh,
    blocked,
    busy: action.busy,
    full,
    held,
    uncertain,
    /** What was said of a request holds only while that waits. */
    message: said.of === null || said.of === pendingId ? said.text : '',
    forgetRevised: () => setRevised(null),
    preview: () => void preview(),
    mutate: (step: 'send' | 'accept' | 'reject') => void mutate(step),
    reconcile: () => void reconcile(),
  };
}
export type RouteChangeState = ReturnType<typeof useRouteChange>;

const reviewOwn = 'Review this saved preview before sending it to your driver.';
const reviewOther = 'Your driver has a pending request. Review it before creating another change.';
const outcomes = {
  send: 'Request sent. Your current route changes only after your driver accepts.',
  accept: 'Confirmation recorded. The refreshed trip shows the route that was accepted.',
  reject: 'Request withdrawn or rejected. Check the refreshed trip for the current route.',
};

/** Nobody agrees to a route that isn't told in full. */
function provenRoute(change: RouteChange): boolean {
  if (addsStop(change)) return change.proposed_stops.length > 0 && change.proposed_stops.every(isPlace);
  return isPlace(proposedPlace(change));
}

const isPlace = (place: object | null) => validPoint(place as Point | null);

function leadsTo(change: RouteChange, mode: RouteMode, { lat, lng, address }: Point): boolean {
  const place = addsStop(change) === (mode === 'stops') ? proposedPlace(change) : null;
  return place?.lat === lat && place.lng === lng && place.address === address;
}
