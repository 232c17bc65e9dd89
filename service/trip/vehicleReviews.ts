import { table } from '../core/store.ts';
import { reviewed } from '../reviews.ts';
import type { User } from '../world.ts';
import { vehicleOf } from './vehicles.ts';

/** Vehicles that broke down on the way; until somebody has looked at them they get no new jobs. */
const waiting = table<true>('vehicles to review');

export const sendToReview = (vehicle: string) => waiting.set(vehicle, true);
export const waitsForReview = (vehicle: string | null) => waiting.has(vehicle ?? '');
export const drivesSafely = (driver: User) => !waitsForReview(vehicleOf(driver).id);

reviewed('broken-down-vehicle', (driver, approved) => {
  if (approved) waiting.delete(vehicleOf(driver).id);
});
