import { randomBytes } from 'node:crypto';
import { now } from '../core/clock.ts';
import { duesOf, parcelOf } from '../courier/deliveries.ts';
import type { Place } from '../map/ground.ts';
import { addUser, drawnPhoto, type Job, type User, users } from '../world.ts';
import { isRiding } from './booking.ts';
import { goOnline, hasHours, isOnline } from './duty.ts';
import { putPhone } from './phones.ts';
import { drivesSafely } from './vehicleReviews.ts';
import { takeCarFor } from './vehicles.ts';

/** In milliseconds: the service's own people wait before each step, so that one can follow what they do. */
export const pause = 3000;
export const since = (at: string) => now() - Date.parse(at);

/** One of the service's own people who has nothing to do. */
export function local(role: User['role']): User {
  const idle = (user: User) =>
    role === 'DRIVER'
      ? !isOnline(user) && hasHours(user) && drivesSafely(user)
      : !isRiding(user) && !parcelOf(user) && !duesOf(user).length;
  return (
    users.values().find((user) => user.local && user.role === role && idle(user)) ??
    addUser({
      role,
      local: true,
      email: `${randomBytes(4).toString('hex')}@local.vuro.test`,
      // Nobody signs in as them.
      password: { salt: randomBytes(16), hash: randomBytes(32) },
      emailVerified: true,
      firstName: role === 'DRIVER' ? 'Naledi' : 'Lerato',
      lastName: role === 'DRIVER' ? 'Khumalo' : 'Nkosi',
      gender: 'FEMALE',
      phone: '+27821230000',
      photo: drawnPhoto(),
      anyDevice: true,
      identityApproved: true,
      driver:
        role === 'DRIVER'
          ? {
              status: 'ACTIVE',
              dateOfBirth: '1988-05-04',
              cityCode: 'PRETORIA',
              selfie: null,
              referredBy: null,
            }
          : null,
    })
  );
}

/** Somebody goes online two minutes' drive from the door, in a car that fits the ride. */
export function sendDriver({ lat, lng }: Place, tier: Job['vehicle_tier_code']): User {
  const driver = local('DRIVER');
  const place = { lat: lat + 0.006, lng: lng - 0.007 };
  takeCarFor(driver, tier);
  putPhone(driver, place);
  goOnline(driver, { ...place, accuracy_meters: 8 });
  return driver;
}
