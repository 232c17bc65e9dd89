import { positionTime, serviceNow } from '../core/serviceTime';
import type { Reading } from '../platform/backgroundLocation';

export type LocationFix = {
  lat: number;
  lng: number;
  accuracy_meters: number;
  heading_degrees: number | null;
  speed_mps: number | null;
};

/** The reading in the form in which it is reported, if it is recent and precise enough. */
export function freshLocation({ coords, timestamp }: Reading, now = serviceNow()): LocationFix | null {
  const { latitude, longitude, accuracy, heading, speed } = coords;
  const fit =
    within(positionTime(timestamp, now), now - 20_000, now + 5000) &&
    within(latitude, -90, 90) &&
    within(longitude, -180, 180) &&
    within(accuracy, 0, 100);
  if (!fit) return null;
  return {
    lat: latitude,
    lng: longitude,
    accuracy_meters: accuracy,
    heading_degrees: within(heading, 0, 360) && heading < 360 ? heading : null,
    speed_mps: within(speed, 0, Number.MAX_VALUE) ? speed : null,
  };
}

const within = (value: number | null, least: number, most: number): value is number =>
  value !== null && value >= least && value <= most;

/** Of a batch, the newest reading that is fit to be reported. */
export function newestFresh(readings: Reading[]): Reading | undefined {
  return readings
    .filter((reading) => freshLocation(reading))
    .reduce<Reading | undefined>(
      (newest, reading) => (newest && newest.timestamp >= reading.timestamp ? newest : reading),
      undefined,
    );
}
