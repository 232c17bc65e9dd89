import { table } from '../core/store.ts';
import { reviewed } from '../reviews.ts';
import type { User } from '../world.ts';
import { vehicleOf } from './vehicles.ts';

/**
 * Vehicles that broke down on the way, and those of which something was changed; until somebody has looked at them they
 * get no new jobs.
 */
const waiting = table<true | 'changed'>('vehicles to review');

export const sendToReview = (vehicle: string, why: true | 'changed' = true) => waiting.set(vehicle, why);
export const clearReview = (vehicle: string) => waiting.delete(vehicle);
export const waitsForReview = (vehicle: string | null) => waiting.has(vehicle ?? '');
export const drivesSafely = (driver: User) => !waitsForReview(vehicleOf(driver).id);

/** Why the driver can't go online with the vehicle that they drive; null when nothing is in the way. */
export function vehicleProblem(driver: User): string | null {
  const { id } = vehicleOf(driver);
  if (!id) return 'DRIVER_VEHICLE_REQUIRED';
  if (!waitsForReview(id)) return null;
  return waiting.get(id) === 'changed'
    ? 'DRIVER_VEHICLE_REVIEW_REQUIRED'
    : 'COURIER_BREAKDOWN_VEHICLE_REVIEW_REQUIRED';
}

reviewed('DRIVER', 'broken-down-vehicle', (driver, approved) => {
  if (approved) waiting.delete(vehicleOf(driver).id);
});
