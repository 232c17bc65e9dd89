import * as v from 'valibot';
import { degrees, number, readAnswer, text } from '../core/answers';
import type { ApiClient } from '../core/apiClient';
import { appApi } from '../core/build';
import { hasDriver, type Job } from '../core/records/trip';
import { serviceNow } from '../core/serviceTime';
import { usePolling, usePollValue } from '../core/usePolling';
import { drawableRoute, isExpired, type RouteLine } from './mapPoint';

/** A part that may be missing; an odd one costs neither the driver's name nor the plate. */
const part = <Entries extends v.ObjectEntries>(entries: Entries) =>
  v.fallback(v.nullish(v.looseObject(entries)), undefined);

/** By what a rider knows the right driver and car. */
export const driverEntries = {
  name: text,
  vehicle: part({ make: text, model: text, colour: text, registration_number: text }),
};

const liveMapSchema = v.looseObject({
  job_id: v.string(),
  job_status: v.string(),
  driver: part({
    ...driverEntries,
    location: part({
      lat: degrees,
      lng: degrees,
      heading_degrees: number,
      recorded_at: text,
      expires_at: v.string(),
    }),
  }),
  contact: part({ name: text, phone_e164: text }),
  route: part({
    calculated_at: v.string(),
    estimated_seconds: number,
    // Without a line to draw, the driver still shows.
    geometry: v.fallback(v.nullable(v.custom<RouteLine>((line) => drawableRoute(line) !== null)), null),
  }),
});

/** What the backend tells about a running trip; any part of it may be missing. */
export type LiveMap = v.InferOutput<typeof liveMapSchema>;
type Driver = NonNullable<LiveMap['driver']>;

type Route = NonNullable<LiveMap['route']>;
/** What of a route tells how long it takes. */
export type RouteTime = Pick<Route, 'calculated_at' | 'estimated_seconds'>;

export type TripTracking = {
  data: LiveMap | null;
  location: Pick<NonNullable<Driver['location']>, 'lat' | 'lng' | 'heading_degrees'> | null;
  route: Pick<Route, 'geometry'> | null;
  /** Ask for it whenever the time left is worked out: it changes with each answer, and that redraws nothing. */
  routeTime: () => RouteTime | null;
  error: string;
};

export const readLiveMap = async (api: ApiClient, jobId: string): Promise<LiveMap> =>
  readAnswer(liveMapSchema, await api.request(`/v1/jobs/${encodeURIComponent(jobId)}/live-map`));

/** Follows the driver of a running trip. What shows it is drawn anew when something changes, not every second. */
export function useTripTracking(job: Job | null): TripTracking {
  const tracked = job && hasDriver(job) ? job : null;
  const poll = usePolling(
    async () => (tracked ? readLiveMap(appApi, tracked.id) : null),
    job ? `${job.id} ${job.job_status} ${job.driver_user_id ?? ''}` : '',
  );
  const shown = usePollValue(poll, ({ data = null, error }, now) => {
    const { data: live, location, route } = freshTracking(job, data, error, now);
    return {
      // The car's position and the route change with every answer. Without them, `data` stays equal, and nothing is redrawn.
      data: live && {
        ...live,
        driver: live.driver && { ...live.driver, location: undefined },
        route: undefined,
      },
      location: location && {
        lat: location.lat,
        lng: location.lng,
        heading_degrees: location.heading_degrees,
      },
      route: route && { geometry: route.geometry },
      error,
    };
  });
  const routeTime = () => {
    const { data = null, error } = poll.peek();
    return freshTracking(job, data, error, serviceNow()).route;
  };
  return { ...shown, routeTime };
}

const liveAnswer = (job: Job | null, answer: LiveMap | null) =>
  answer?.job_id === job?.id && answer?.job_status === job?.job_status ? answer : null;

const longestAhead = 5000;
const oldest = 90_000;

/** How long ago a route was calculated, in milliseconds; null when it says nothing about now. */
export function routeAge(route: { calculated_at: string } | null | undefined, now: number): number | null {
  const age = now - Date.parse(route?.calculated_at ?? '');
  return age >= -longestAhead && age < oldest ? Math.max(0, age) : null;
}

/** What of the last answer still holds for the job as it is now. */
export function freshTracking(job: Job | null, answer: LiveMap | null, error: string, now: number) {
  const data = liveAnswer(job, answer);
  const last = data?.driver?.location;
  const location = last && !error && !isExpired(last.expires_at, now) ? last : null;
  const route = location && routeAge(data?.route, now) !== null ? (data?.route ?? null) : null;
  return { data, location, route };
}
