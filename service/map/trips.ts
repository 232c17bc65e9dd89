/*
 * Moves the cars of running jobs and reports them for the live map. A car is kept as a drive with
 * a starting time, and carAt works out its place from the clock at each request, so no timer runs.
 * The job's status decides the leg; carOf starts a new drive when the leg changes, and setSpeed
 * replaces the current one. makeTrip books a job through the normal quote and then sets its car
 * going.
 */
import { Refusal } from '../core/refusal.ts';
import { makeJob } from '../trip/booking.ts';
import { makeQuote } from '../trip/quotes.ts';
import { type Job, jobs, users } from '../world.ts';
import { carAt, type Drive, drive } from './cars.ts';
import type { Place } from './ground.ts';

type Leg = 'to-pickup' | 'waiting' | 'to-destination';

/** Where the cars are follows from the time, so nothing of it is kept over a restart. */
const cars = new Map<string, { leg: Leg; way: Drive }>();

/**
 * Doubles as the list of statuses that count as under way; with any other status a job has no car.
 */
const legs: Record<string, Leg> = {
  DRIVER_ASSIGNED: 'to-pickup',
  DRIVER_EN_ROUTE: 'to-pickup',
  DRIVER_ARRIVED: 'waiting',
  WAITING_FOR_VERIFICATION: 'waiting',
  IN_PROGRESS: 'to-destination',
};

export const isUnderWay = ({ job_status }: Job) => job_status in legs;

const pickup = ({ pickup_lat, pickup_lng }: Job): Place => ({ lat: pickup_lat, lng: pickup_lng });
const destination = ({ dropoff_lat, dropoff_lng }: Job): Place => ({ lat: dropoff_lat, lng: dropoff_lng });

/** The car of a running job drives by itself: to the pickup first, and on to the destination once the ride runs. */
function carOf(job: Job, leg: Leg): Drive {
  const known = cars.get(job.id);
  // Two statuses may share a leg, so going from DRIVER_ASSIGNED to DRIVER_EN_ROUTE lets the car
  // drive on and doesn't send it back to its start.
  if (known?.leg === leg) return known.way;
  const door = pickup(job);
  // The car sets out roughly two kilometres north-west of the pickup. While waiting, both ends are
  // the door, so it stands there.
  const from = leg === 'to-pickup' ? { lat: door.lat + 0.013, lng: door.lng - 0.016 } : door;
  const to = leg === 'to-destination' ? destination(job) : door;
  // A speed set earlier carries over to the next leg.
  const way = drive(from, to, Date.now(), known?.way.speed);
  cars.set(job.id, { leg, way });
  return way;
}

export function liveMap(job: Job) {
  const answer = { job_id: job.id, job_status: job.job_status };
  const leg = legs[job.job_status];
  const driver = users.get(job.driver_user_id ?? '');
  const rider = users.get(job.rider_user_id);
  // Without a leg or a known driver, the answer is just the job's id and status.
  if (!leg || !driver) return answer;

  // One reading of the clock serves the position and all the times, so they agree with each other.
  // The location expires 30 seconds later.
  const now = Date.now();
  const at = new Date(now).toISOString();
  const { place, heading, ahead, secondsLeft } = carAt(carOf(job, leg), now);
  return {
    ...answer,
    driver: {
      name: driver.displayName,
      location: {
        ...place,
        heading_degrees: heading,
        recorded_at: at,
        expires_at: new Date(now + 30_000).toISOString(),
      },
      vehicle: { make: 'Toyota', model: 'Corolla', colour: 'White', registration_number: 'JB 42 KT GP' },
    },
    contact: { name: rider?.displayName, phone_e164: driver.phone },
    route: {
      calculated_at: at,
      estimated_seconds: secondsLeft,
      geometry: { type: 'LineString', coordinates: ahead.map(({ lat, lng }) => [lng, lat]) },
    },
  };
}

type Wanted = Pick<Job, 'rider_user_id' | 'driver_user_id' | 'job_status'> & {
  pickup: Place & { address: string };
  destination: Place & { address: string };
  speed: number;
};

export function makeTrip({ pickup, destination, speed, ...people }: Wanted): Job {
  // A rider who isn't among the users still gets a quote, with no gender and an unapproved
  // identity.
  const rider = users.get(people.rider_user_id) ?? {
    id: people.rider_user_id,
    gender: null,
    identityApproved: false,
  };
  const quote = makeQuote(rider, {
    service_code: 'RIDE',
    vehicle_tier_code: 'ECONOMY',
    passenger_count: 1,
    pickup_lat: pickup.lat,
    pickup_lng: pickup.lng,
    pickup_address: pickup.address,
    dropoff_lat: destination.lat,
    dropoff_lng: destination.lng,
    dropoff_address: destination.address,
  });
  // The wanted rider, driver and status are spread last and replace those that makeJob filled in.
  const job: Job = { ...makeJob(quote, 'STANDARD'), ...people };
  // The job has to be stored first, since setSpeed looks it up by id. Its status must be one that
  // legs knows, or setSpeed refuses.
  jobs.set(job.id, job);
  setSpeed(job.id, speed);
  return job;
}

/** How many times faster than allowed the job's car goes from here on. */
export function setSpeed(id: string, speed: number) {
  const job = jobs.get(id);
  const leg = legs[job?.job_status ?? ''];
  // An unknown job and one that isn't under way get the same refusal.
  if (!job || !leg) throw new Refusal(404, 'JOB_NOT_FOUND');
  const now = Date.now();
  // The new drive starts where the car is now and keeps the old end, so a change of speed doesn't
  // make it jump. With nothing left ahead it stays in place.
  const { place, ahead } = carAt(carOf(job, leg), now);
  cars.set(id, { leg, way: drive(place, ahead.at(-1) ?? place, now, speed) });
}
