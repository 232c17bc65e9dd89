import { randomUUID } from 'node:crypto';
import type { PasswordHash } from './core/passwords.ts';
import { keepFile, table } from './core/store.ts';
import { portrait } from './portrait.ts';

// What several areas share. What only one area needs, it keeps in a table of its own.

export type Role = 'RIDER' | 'DRIVER';

export type User = {
  id: string;
  role: Role;
  email: string;
  emailVerified: boolean;
  password: PasswordHash;
  firstName: string;
  middleNames: string | null;
  lastName: string;
  displayName: string;
  gender: 'MALE' | 'FEMALE' | null;
  phone: string | null;
  /** `id` names the picture to the app, `file` the stored bytes. */
  photo: { id: string; file: string } | null;
  /** Demo riders count every phone and browser as their own, or each new one would stop at the secure profile. */
  anyDevice: boolean;
  createdAt: string;
  driver: Driver | null;
};

export type Driver = {
  status: 'PENDING' | 'ACTIVE';
  dateOfBirth: string;
  cityCode: string;
};

export type Job = {
  id: string;
  rider_user_id: string;
  driver_user_id: string | null;
  job_status: string;
  created_at: string;
};

export const users = table<User>('users');
export const jobs = table<Job>('jobs');

export function userByEmail(email: string): User | undefined {
  for (const user of users.values()) if (user.email === email) return user;
  return undefined;
}

/** Two riders never share a number; one that was typed but never confirmed blocks nobody. */
export function riderHasPhone(phone: string, except?: User): boolean {
  return users
    .values()
    .some((user) => user !== except && user.role === 'RIDER' && user.emailVerified && user.phone === phone);
}

export function addUser(
  details: Pick<User, 'role' | 'email' | 'password' | 'firstName' | 'lastName'> & Partial<User>,
): User {
  const user: User = {
    id: randomUUID(),
    emailVerified: false,
    middleNames: null,
    displayName: details.firstName,
    gender: null,
    phone: null,
    photo: null,
    anyDevice: false,
    createdAt: new Date().toISOString(),
    driver: null,
    ...details,
  };
  users.set(user.id, user);
  return user;
}

/** A drawn picture, for accounts that nobody photographed. */
export function drawnPhoto(): User['photo'] {
  return { id: randomUUID(), file: keepFile({ type: 'image/png', bytes: portrait() }) };
}

/** The app takes pictures only from hosts that it knows and without a port, so they come from where the app does. */
export function photoAddress(origin: string, user: User): string | null {
  return user.photo && `${origin}/files/${user.photo.file}`;
}

const running = [
  'SEARCHING',
  'DRIVER_ASSIGNED',
  'DRIVER_EN_ROUTE',
  'DRIVER_ARRIVED',
  'WAITING_FOR_VERIFICATION',
  'IN_PROGRESS',
];

export function isActive(job: Job): boolean {
  return running.includes(job.job_status);
}
