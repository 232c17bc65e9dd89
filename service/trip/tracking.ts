import { timestamp } from '../core/clock.ts';
import { goesBack } from '../courier/deliveries.ts';
import { between, distance, type Place, type Spot, toPlace, toSpot } from '../map/ground.ts';
import { asLine, length, route } from '../map/route.ts';
import { isActive, type Job, type User, users } from '../world.ts';
import { pinOf } from './driving.ts';
import { fixOf } from './duty.ts';
import { speedOf } from './phones.ts';
import { vehicleOf } from './vehicles.ts';

const fixSeconds = 30;
/** A car farther off its way has taken another one. */
const strayMetres = 100;

/** The way of each car as it was worked out last: it only gets shorter, and seldom changes. */
const ways = new Map<string, { goals: string; line: Spot[]; seconds: number }>();

/** A running ride as each of its two people follows it; `contact` is the other one. */
export function liveMap(job: Job, viewer: User) {
  const driver = users.get(job.driver_user_id ?? '');
  const rider = users.get(job.rider_user_id);
  const answer = { job_id: job.id, job_status: job.job_status };
  if (!driver || !isActive(job)) return { ...answer, driver: null, contact: null, route: null };
  const other = viewer.id === driver.id ? rider : driver;
  const fix = fixOf(driver);
  return {
    ...answer,
    driver: {
      name: driver.displayName,
      location: fix && { ...fix, expires_at: timestamp(Date.parse(fix.recorded_at) + fixSeconds * 1000) },
      vehicle: vehicleOf(driver),
    },
    contact: { name: other ? nameOf(other, job) : null, phone_e164: other?.phone ?? null },
    route: fix && wayAhead(job, fix, speedOf(driver)),
  };
}

/** A rider whom the service plays can't read the PIN out: the driver at the desk finds it beside the name. */
function nameOf(user: User, job: Job): string {
  const pin = user.local && user.role === 'RIDER' ? pinOf(job) : undefined;
  return pin ? `${user.displayName} (PIN ${pin.code})` : user.displayName;
}

/** Where the car still has to go; a car that waits at the door goes nowhere. */
function goalsOf(job: Job): Place[] {
  if (job.job_status === 'DRIVER_ASSIGNED' || job.job_status === 'DRIVER_EN_ROUTE' || goesBack(job))
    return [{ lat: job.pickup_lat, lng: job.pickup_lng }];
  if (job.job_status !== 'IN_PROGRESS') return [];
  const stops = job.stops.filter(({ stop_status }) => stop_status === 'PENDING');
  return [...stops, { lat: job.dropoff_lat, lng: job.dropoff_lng }];
}

/** The way as it was when the driver's position was taken, so that the answer stays equal until the next one comes. */
function wayAhead(job: Job, place: Place & { recorded_at: string }, speed: number) {
  const goals = goalsOf(job);
  if (!goals.length) return null;
  const name = goals.map(({ lat, lng }) => `${lat} ${lng}`).join();
  let way = ways.get(job.id);
  let ahead = way?.goals === name ? from(place, way.line) : null;
  if (!way || !ahead) {
    const { line, seconds } = route([place, ...goals]);
    way = { goals: name, line: line.map(toSpot), seconds };
    ahead = way.line;
    ways.set(job.id, way);
  }
  return {
    calculated_at: place.recorded_at,
    estimated_seconds: Math.round((way.seconds * length(ahead)) / (length(way.line) || 1) / (speed || 1)),
    geometry: asLine(ahead.map(toPlace)),
  };
}

/** What is left of a line from the spot on it that is closest to the place; nothing when that is too far away. */
function from(place: Place, line: Spot[]): Spot[] | null {
  const here = toSpot(place);
  let best: { away: number; spot: Spot; next: number } | null = null;
  for (const [index, end] of line.entries()) {
    const start = line[index - 1];
    if (!start) continue;
    const spot = closest(here, start, end);
    const away = distance(here, spot);
    if (away < (best?.away ?? strayMetres)) best = { away, spot, next: index };
  }
  return best && [best.spot, ...line.slice(best.next)];
}

function closest(spot: Spot, start: Spot, end: Spot): Spot {
  const [across, up] = [end[0] - start[0], end[1] - start[1]];
  const square = across ** 2 + up ** 2;
  const share = square ? ((spot[0] - start[0]) * across + (spot[1] - start[1]) * up) / square : 0;
  return between(start, end, Math.min(1, Math.max(0, share)));
}
