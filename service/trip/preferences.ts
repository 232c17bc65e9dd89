import { array, boolean, maxLength, object, pipe, string } from 'valibot';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import type { User } from '../world.ts';
import { destinationOf } from './destination.ts';
import { driverWishes, wishesOf } from './driverWishes.ts';
import { isOnline } from './duty.ts';
import { tierCodes, tiers } from './tiers.ts';
import { waitsForReview } from './vehicleReviews.ts';
import { driveWith, garageOf, type Vehicle, vehicleOf } from './vehicles.ts';

/** The rides that a vehicle is approved for; parcels are no matter of choice. */
const ridesOf = (vehicle: Vehicle) => tierCodes.filter((code) => vehicle.tiers.includes(code));

export function preferencesOf(driver: User) {
  const current = vehicleOf(driver);
  return {
    vehicle_id: current.id,
    vehicles: garageOf(driver).map((vehicle) => ({
      id: vehicle.id,
      make: vehicle.make,
      model: vehicle.model,
      plate: vehicle.registration_number,
      status: waitsForReview(vehicle.id) ? 'Under review' : 'Approved',
      selectable: !waitsForReview(vehicle.id),
      illustration_tier_code: ridesOf(vehicle)[0] ?? '',
    })),
    tiers: ridesOf(current).map((code) => ({ code, name: tiers[code].name })),
    ...wishesOf(driver),
    can_change_vehicle: !isOnline(driver),
    destination_filter_active: destinationOf(driver) !== null,
  };
}

const Preferences = object({
  vehicle_id: string(),
  disabled_tiers: pipe(array(pipe(string(), maxLength(40))), maxLength(40)),
  pet_friendly_enabled: boolean(),
  auto_accept_enabled: boolean(),
});

export function savePreferences(driver: User, json: Record<string, unknown>) {
  const { vehicle_id, ...wishes } = read(Preferences, json);
  const vehicle = vehicleOf(driver);
  const some = ridesOf(vehicle).some((code) => !wishes.disabled_tiers.includes(code));
  if (vehicle_id !== vehicle.id || !some) throw new Refusal(409, 'RIDE_PREFERENCES_NOT_SAVED');
  driverWishes.set(driver.id, wishes);
}

export function chooseVehicle(driver: User, id: unknown) {
  const vehicle = garageOf(driver).find((each) => each.id === id);
  if (!vehicle || waitsForReview(vehicle.id)) throw new Refusal(404, 'VEHICLE_NOT_FOUND');
  if (isOnline(driver)) throw new Refusal(409, 'DRIVER_MUST_BE_OFFLINE');
  driveWith(driver, vehicle);
}
