import { useEffect, useSyncExternalStore } from 'react';
import * as v from 'valibot';
import { text } from '../../core/answers';
import { createShared } from '../../core/bus';
import { readLocalValue, writeLocalValue } from '../../core/localStore';
import type { Job } from '../../core/records/trip';
import type { LiveMap } from '../../maps/tripTracking';

const driverSchema = v.object({
  name: text,
  vehicle: v.nullish(v.object({ make: text, model: text, colour: text, registration_number: text })),
  phone: text,
});
/** How the rider recognises driver and car, and reaches the driver. */
export type MetDriver = v.InferOutput<typeof driverSchema>;

const recordSchema = v.object({
  job: v.string(),
  ride: v.string(),
  driver: driverSchema,
  /** This driver no longer has the ride. */
  left: v.optional(v.boolean()),
});
type Met = v.InferOutput<typeof recordSchema>;
/** One for each trip, the latest first: somebody may ride while another driver carries their parcel. */
const met = createShared<readonly Met[]>([]);
const key = 'vuro.rider.met';
const mostSaved = 3;
/** An older app saved one only, and not in a list. */
const savedSchema = v.pipe(v.string(), v.parseJson(), v.union([v.array(recordSchema), recordSchema]));

type Ride = Pick<Job, 'id' | 'driver_user_id' | 'vehicle_id'>;
const nameOf = (job: Ride) => JSON.stringify([job.id, job.driver_user_id, job.vehicle_id]);

type ToldDriver = Pick<NonNullable<LiveMap['driver']>, 'name' | 'vehicle'> | null | undefined;

/** Remembers who drives. An answer that lacks the plate or the phone number doesn't wipe what was known of them. */
export function meetDriver(job: Ride, told: ToldDriver, toldPhone?: string | null) {
  const ride = nameOf(job);
  const last = met.get().find((one) => one.job === job.id);
  const known = last?.ride === ride ? last.driver : null;
  const name = told?.name || known?.name;
  const vehicle = told?.vehicle?.registration_number ? told.vehicle : (known?.vehicle ?? told?.vehicle);
  const phone = toldPhone || known?.phone;
  const record = v.parse(recordSchema, { job: job.id, ride, driver: { name, vehicle, phone } });
  if (JSON.stringify(record) !== JSON.stringify(last)) keep(record);
}

function keep(record: Met) {
  met.set([record, ...met.get().filter(({ job }) => job !== record.job)]);
  recall()
    .then(() => writeLocalValue(key, JSON.stringify(met.get().slice(0, mostSaved))))
    .catch(() => undefined);
}

let recalled: Promise<void> | undefined;
/** Adds what the phone saved before the app was ended, once. */
function recall() {
  recalled ??= readLocalValue(key).then(
    (text) => {
      const saved = v.safeParse(savedSchema, text);
      const known = met.get();
      if (saved.success)
        met.set([
          ...known,
          ...[saved.output].flat().filter((one) => known.every(({ job }) => job !== one.job)),
        ]);
    },
    () => {
      recalled = undefined;
    },
  );
  return recalled;
}

function useLastMet(id: string) {
  const all = useSyncExternalStore(met.subscribe, met.get);
  useEffect(() => void recall(), []);
  return all.find(({ job }) => job === id);
}

/**
 * Who drives this ride, or drove it. After a cancellation at the pickup the backend no longer tells, but the rider may
 * need it for the police. So the phone keeps it for the last ride, even when the app ends.
 */
export function useMetDriver(job: Ride): MetDriver | null {
  const last = useLastMet(job.id);
  // A shared ride is followed without these ids, and never changes its driver.
  const names = [nameOf(job), nameOf({ id: job.id })];
  return last && names.includes(last.ride) ? last.driver : null;
}

/**
 * The driver who last had a ride that has none now. They may have given it up at the door and still be there: the rider
 * has to know them from the next one.
 */
export function useLeftDriver(job: Ride): MetDriver | null {
  const last = useLastMet(job.id);
  const left = last && !job.driver_user_id ? last : null;
  useEffect(() => {
    if (left && !left.left) keep({ ...left, left: true });
  }, [left]);
  return left?.driver ?? null;
}

/** Who drives, for pages that know only the ride's id. */
export function useDriverOf(id: string): MetDriver | null {
  const last = useLastMet(id);
  return last && !last.left ? last.driver : null;
}
