import { randomUUID } from 'node:crypto';
import { table } from '../core/store.ts';
import { dice } from '../map/ground.ts';
import type { User } from '../world.ts';

export type Vehicle = {
  id: string;
  make: string;
  model: string;
  colour: string;
  registration_number: string;
};

const vehicles = table<Vehicle>('vehicles');
const letters = 'BCDFGHJKLMNPRSTVWXYZ';
const colours = ['White', 'Silver', 'Blue', 'Red', 'Grey'];

/** Until drivers enter their own, everybody drives much the same car with a plate of its own. */
export const vehicleOf = (driver: User): Vehicle => vehicles.of(driver.id, () => drawVehicle(driver.id));

function drawVehicle(driver: string): Vehicle {
  const random = dice(Number.parseInt(driver.slice(0, 8), 16));
  const one = (signs: string | string[]) => signs[Math.floor(random() * signs.length)];
  const plate = `${one(letters)}${one(letters)} ${10 + Math.floor(random() * 90)} ${one(letters)}${one(letters)} GP`;
  return {
    id: randomUUID(),
    make: 'Toyota',
    model: 'Corolla',
    colour: one(colours) ?? '',
    registration_number: plate,
  };
}
