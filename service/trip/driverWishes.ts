import { table } from '../core/store.ts';
import type { Job, User } from '../world.ts';

export type DriverWishes = {
  disabled_tiers: string[];
  pet_friendly_enabled: boolean;
  auto_accept_enabled: boolean;
};

/** How drivers want their rides. */
export const driverWishes = table<DriverWishes>('driver preferences');
const anything: DriverWishes = {
  disabled_tiers: [],
  pet_friendly_enabled: true,
  auto_accept_enabled: false,
};

export const wishesOf = (driver: User): DriverWishes => driverWishes.get(driver.id) ?? anything;

type Ride = Pick<Job, 'vehicle_tier_code'> & Partial<Pick<Job, 'pet_friendly'>>;
export function wants(driver: User, { vehicle_tier_code, pet_friendly }: Ride): boolean {
  const { disabled_tiers, pet_friendly_enabled } = wishesOf(driver);
  return !disabled_tiers.includes(vehicle_tier_code) && (pet_friendly_enabled || !pet_friendly);
}
