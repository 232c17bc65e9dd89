import { randomUUID } from 'node:crypto';
import { table } from '../core/store.ts';
import { courierTierCodes } from '../courier/fare.ts';
import { dice } from '../map/ground.ts';
import { reviewed } from '../reviews.ts';
import type { Job, User } from '../world.ts';
import { wants } from './driverWishes.ts';
import { tierCodes } from './tiers.ts';

type Work = Job['vehicle_tier_code'];
export type Vehicle = {
  id: string;
  make: string;
  model: string;
  colour: string;
  registration_number: string;
  /** Seats for passengers, the driver's not counted. */
  passenger_capacity: number;
  /** The kinds of rides and parcels that it is approved for. */
  tiers: Work[];
};
type Make = Pick<Vehicle, 'make' | 'model' | 'passenger_capacity' | 'tiers'>;
/** A driver's vehicles; the first is the one that they drive now. */
const garages = table<Vehicle[]>('garages');

const car = (make: string, model: string, passenger_capacity: number, ...tiers: Work[]): Make => ({
  make,
  model,
  passenger_capacity,
  tiers,
});
const makes = [
  car('Toyota', 'Corolla', 4, 'ECONOMY', 'COMFORT', 'CAR_COURIER'),
  car('Mercedes-Benz', 'C-Class', 4, 'PREMIUM'),
  car('Toyota', 'Innova', 6, 'XL'),
  car('Toyota', 'Quantum', 8, 'XXL'),
  car('Mercedes-Benz', 'V-Class', 8, 'XL_LUXURY', 'XXL_LUXURY'),
  car('Toyota', 'Hilux', 4, 'BAKKIE', 'BAKKIE_COURIER'),
  car('Honda', 'Elite 125', 0, 'SCOOTER_COURIER'),
] as const;
/** No real car is approved for everything, but with this one a single driver can try every kind of ride. */
const anyRide = car('Mercedes-Benz', 'V-Class', 8, ...tierCodes, ...courierTierCodes);

/** How many people the usual car for all these kinds of ride takes. */
export const seatsFor = (codes: Work[]) =>
  Math.max(
    0,
    ...makes
      .filter(({ tiers }) => codes.every((code) => tiers.includes(code)))
      .map((make) => make.passenger_capacity),
  );

/** What a ride asks of its driver and vehicle. */
export type Wanted = Pick<Job, 'vehicle_tier_code' | 'passenger_count' | 'women_only' | 'assisted'> &
  Partial<Pick<Job, 'pet_friendly'>>;

export const suits = (driver: User, wanted: Wanted) => misfit(driver, wanted) === null;

/** What is wrong with this driver for such a ride, in words; null when nothing is. */
export function misfit(driver: User, wanted: Wanted): string | null {
  const { vehicle_tier_code, passenger_count, women_only, assisted } = wanted;
  const { tiers, passenger_capacity } = vehicleOf(driver);
  if (!tiers.includes(vehicle_tier_code)) return 'drives no such car';
  if (passenger_capacity < passenger_count) return 'has too few seats';
  if (women_only && driver.gender !== 'FEMALE') return 'isn’t a woman, as the rider wishes';
  if (assisted && !driver.driver?.careCapable) return 'isn’t trained to assist';
  return wants(driver, wanted) ? null : 'has switched such rides off';
}

/** Whoever has entered no vehicle yet drives a small car; who has removed the last one drives nothing. */
export const vehicleOf = (driver: User): Vehicle =>
  garages.of(driver.id, () => [draw(driver, makes[0])])[0] ?? noVehicle;
const noVehicle: Vehicle = {
  id: '',
  make: '',
  model: '',
  colour: '',
  registration_number: '',
  passenger_capacity: 0,
  tiers: [],
};

export function garageOf(driver: User): readonly Vehicle[] {
  vehicleOf(driver);
  return garages.get(driver.id) ?? [];
}

/** From now on the driver drives this one. */
export function driveWith(driver: User, vehicle: Vehicle) {
  garages.set(driver.id, [vehicle, ...garageOf(driver).filter((each) => each !== vehicle)]);
}

/** A driver for every kind of ride, who has a small car of their own as well. */
export function equip(driver: User) {
  driver.gender = 'FEMALE';
  if (driver.driver) driver.driver.careCapable = true;
  const owned = garages.of(driver.id, () => []);
  if (!owned.length) owned.push(draw(driver, makes[0]));
  if (!owned.some(({ tiers }) => tiers.length === anyRide.tiers.length))
    owned.unshift(draw(driver, anyRide, owned.length));
}

/** One of the service's own drivers comes with whatever the ride needs. */
export function takeCarFor(driver: User, tier: Work) {
  const owned = garages.of(driver.id, () => []);
  const fits = ({ tiers }: Make) => tiers.includes(tier);
  const vehicle = owned.find(fits) ?? draw(driver, makes.find(fits) ?? anyRide, owned.length);
  driveWith(driver, vehicle);
}

const letters = 'BCDFGHJKLMNPRSTVWXYZ';
const colours = ['White', 'Silver', 'Blue', 'Red', 'Grey'];

function draw(driver: User, make: Make, count = 0): Vehicle {
  const random = dice(Number.parseInt(driver.id.slice(0, 8), 16) + count);
  const one = (signs: string | string[]) => signs[Math.floor(random() * signs.length)];
  const plate = `${one(letters)}${one(letters)} ${10 + Math.floor(random() * 90)} ${one(letters)}${one(letters)} GP`;
  return { id: randomUUID(), ...make, colour: one(colours) ?? '', registration_number: plate };
}

/** Whether a driver can help people who need more than a lift. */
reviewed('DRIVER', 'care', (user, approved) => {
  if (user.driver) user.driver.careCapable = approved;
});

/** The vehicle with which a new driver was approved. */
export const bringVehicle = (driver: User, entered: Omit<Vehicle, 'tiers'>) =>
  garages.set(driver.id, [approved(entered)]);

/** From now on the driver may choose this one for the next ride, as it was entered last. */
export function addVehicle(driver: User, entered: Omit<Vehicle, 'tiers'>) {
  const owned = garageOf(driver);
  const at = owned.findIndex(({ id }) => id === entered.id);
  const vehicle = approved(entered);
  garages.set(
    driver.id,
    // What it was approved for before it still holds.
    at < 0 ? [...owned, vehicle] : owned.with(at, { ...vehicle, tiers: owned[at]?.tiers ?? vehicle.tiers }),
  );
}

export function dropVehicle(driver: User, id: string) {
  garages.set(
    driver.id,
    garageOf(driver).filter((each) => each.id !== id),
  );
}

/** For the plain rides that it has the seats for. */
function approved(entered: Omit<Vehicle, 'tiers'>): Vehicle {
  const { id, make, model, colour, registration_number, passenger_capacity: seats } = entered;
  const tiers: Work[] = seats < 2 ? ['SCOOTER_COURIER'] : ['ECONOMY', 'CAR_COURIER'];
  if (seats > 2) tiers.push('COMFORT');
  if (seats > 5) tiers.push('XL');
  if (seats > 7) tiers.push('XXL');
  return { id, make, model, colour, registration_number, passenger_capacity: seats, tiers };
}
