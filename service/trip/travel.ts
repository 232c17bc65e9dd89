import { timestamp } from '../core/clock.ts';
import { table } from '../core/store.ts';
import { distance, type Place, toSpot } from '../map/ground.ts';
import { route } from '../map/route.ts';
import { type Job, jobs, type User, users } from '../world.ts';
import { fixOf, rideOf } from './duty.ts';
import { note } from './machine.ts';
import { reachMetres } from './rides.ts';

/** Phones in a car that stands report places a few metres apart: that is no driving. */
const leastMetres = 20;

type Travel = { last: Place; metres: number; seconds: number };
const travels = table<Travel>('travels');

/** What a running ride has driven so far: the ways between the places from which its car was heard. */
export function travelOf(job: Job): Travel {
  const travel = travels.of(job.id, () => ({
    last: { lat: job.pickup_lat, lng: job.pickup_lng },
    metres: 0,
    seconds: 0,
  }));
  const driver = users.get(job.driver_user_id ?? '');
  const fix = driver && fixOf(driver);
  if (fix && distance(toSpot(travel.last), toSpot(fix)) >= leastMetres) {
    const { metres, seconds } = route([travel.last, fix]);
    travel.last = { lat: fix.lat, lng: fix.lng };
    travel.metres += metres;
    travel.seconds += seconds;
    leaveStops(job, fix);
  }
  return travel;
}

/** A driver who drives on without saying so in the app no longer waits there, and the rider no longer pays for it. */
function leaveStops(job: Job, place: Place) {
  const stop = job.stops.find(({ stop_status }) => stop_status === 'ARRIVED');
  if (!stop || distance(toSpot(stop), toSpot(place)) <= reachMetres) return;
  Object.assign(stop, { stop_status: 'DEPARTED', departed_at: timestamp() });
  note(job, {});
}

const isDriven = (job: Job) => job.job_status === 'IN_PROGRESS' && job.service_code === 'RIDE';

/** Notes where the driver is by now. */
export function travelOn(driver: User) {
  const ride = rideOf(driver);
  if (ride && isDriven(ride)) travelOf(ride);
}

export function passTravels(): boolean {
  return [...jobs.values()]
    .filter(isDriven)
    .map((job) => {
      const before = travels.get(job.id)?.metres;
      return travelOf(job).metres !== before;
    })
    .includes(true);
}
