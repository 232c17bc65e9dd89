import { randomInt, randomUUID } from 'node:crypto';
import { timestamp } from './core/clock.ts';
import type { PasswordHash } from './core/passwords.ts';
import { Refusal } from './core/refusal.ts';
import { keepFile, table } from './core/store.ts';
import type { CourierTierCode } from './courier/fare.ts';
import { portrait } from './portrait.ts';
import type { TierCode } from './trip/tiers.ts';

// What several areas share. What only one area needs, it keeps in a table of its own.

export type Role = 'RIDER' | 'DRIVER';

export type User = {
  id: string;
  role: Role;
  email: string;
  emailVerified: boolean;
  /** Null if an unconfirmed address was registered twice with different passwords: a reset code brings a new one. */
  password: PasswordHash | null;
  firstName: string;
  middleNames: string | null;
  lastName: string;
  displayName: string;
  gender: 'MALE' | 'FEMALE' | null;
  phone: string | null;
  /** `id` names the picture to the app, `file` the stored bytes. */
  photo: { id: string; file: string; takenAt?: string } | null;
  /** Demo riders count every phone and browser as their own, or each new one would stop at the secure profile. */
  anyDevice: boolean;
  identityApproved: boolean;
  /** Riders meet only drivers of their own area; people without one also meet those of the service's own. */
  area: string | null;
  /** One of the service's own people, whom nobody signs in as. */
  local: boolean;
  createdAt: string;
  driver: Driver | null;
};

export type Driver = {
  status: 'PENDING' | 'ACTIVE' | 'SUSPENDED';
  dateOfBirth: string;
  cityCode: string;
  /** Where the selfie of the registration is to arrive. */
  selfie: string | null;
  /** Trained to help people who need more than a lift. */
  careCapable?: boolean;
  /** The driver whose code was given at registration. */
  referredBy: string | null;
};

export type JobStatus =
  | 'SEARCHING'
  | 'DRIVER_ASSIGNED'
  | 'DRIVER_EN_ROUTE'
  | 'DRIVER_ARRIVED'
  | 'WAITING_FOR_VERIFICATION'
  | 'IN_PROGRESS'
  | 'COMPLETED'
  | 'ENDED_EARLY'
  | 'CANCELLED'
  | 'NO_DRIVER_FOUND';

export type Stop = {
  id: string;
  position: number;
  lat: number;
  lng: number;
  address: string;
  stop_status: 'PENDING' | 'ARRIVED' | 'DEPARTED' | 'REMOVED';
  arrived_at: string | null;
  departed_at: string | null;
};

/** A ride or a delivery as both of its phones read it; what only one may know stands elsewhere. */
export type Job = {
  id: string;
  rider_user_id: string;
  driver_user_id: string | null;
  vehicle_id: string | null;
  service_code: 'RIDE' | 'SEND';
  /** Changes in trip/machine.ts only. */
  readonly job_status: JobStatus;
  booking_mode: 'IMMEDIATE' | 'SCHEDULED';
  queue_mode: 'STANDARD' | 'PRIORITY';
  dispatch_paused: boolean;
  dispatch_pause_reason: string | null;
  scheduled_pickup_at: string | null;
  /** When drivers are to be asked, and since when they are. */
  scheduled_dispatch_at: string | null;
  scheduled_dispatch_started_at: string | null;
  schedule_change_count: number;
  quote_id: string | null;
  /** The fixed price with which a parcel was booked. */
  courier_fixed_quote_id: string | null;
  vehicle_tier_code: TierCode | CourierTierCode;
  passenger_count: number;
  /** Nobody is asked to pay a shared ride yet. */
  payment_method: 'CASH' | 'CARD' | 'FAMILY_WALLET' | 'RIDE_SHARE';
  pickup_lat: number;
  pickup_lng: number;
  pickup_address: string;
  dropoff_lat: number;
  dropoff_lng: number;
  dropoff_address: string;
  stops: Stop[];
  distance_meters: number;
  duration_seconds: number;
  quoted_total_cents: number;
  currency: 'ZAR';
  booking_fee_cents: number;
  priority_surcharge_cents: number;
  waiting_fee_cents: number;
  stop_wait_fee_cents: number;
  stop_wait_per_minute_cents: number;
  actual_tolls_cents: number;
  fare_adjustment_cents: number;
  final_transport_fare_cents: number | null;
  final_total_cents: number | null;
  final_driver_earnings_cents: number | null;
  cancellation_fee_cents: number | null;
  women_only: boolean;
  assisted: boolean;
  pet_friendly: boolean;
  conversation_preference: 'NO_PREFERENCE' | 'QUIET' | 'HAPPY_TO_CHAT';
  conversation_preference_revision: number;
  audio_preference: 'NO_MUSIC' | 'LOUD_MUSIC' | 'MUSIC_REQUEST' | null;
  music_request: string | null;
  luggage_assistance: boolean;
  assistance_notes: string | null;
  created_at: string;
  updated_at: string;
  driver_assigned_at: string | null;
  driver_arrived_at: string | null;
  start_pin_verified_at: string | null;
  started_at: string | null;
  completed_at: string | null;
  cancelled_at: string | null;
  ended_early_at: string | null;
  ending_disposition: 'CALCULATED' | 'REVIEW_PENDING' | 'WAIVED' | null;
};

export type Rating = {
  id: string;
  job_id: string;
  rater_user_id: string;
  rated_user_id: string;
  rating_type: 'RIDER_RATES_DRIVER';
  score: number;
  tags: string[];
  private_feedback: string | null;
  submitted_at: string;
};

export const users = table<User>('users');
export const jobs = table<Job>('jobs');
/** By the job and who rated. */
export const ratings = table<Rating>('ratings');

/** One, or one for each app if the address was registered in both before anybody confirmed it. The latest is last. */
export const accountsOf = (email: string): User[] =>
  users
    .values()
    .filter((user) => user.email === email)
    .toArray();

/** The account for this app, if there is one; else whichever the address has. */
export function userByEmail(email: string, app?: Role): User | undefined {
  const accounts = accountsOf(email);
  return accounts.find(({ role }) => role === app) ?? accounts[0];
}

/** Whom the page /local/ may mean by an address. */
export function accountsNamed(email: unknown): User[] {
  const accounts = accountsOf(String(email).trim().toLowerCase());
  if (!accounts.length) throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
  return accounts;
}

/** Whom it means where only riders, or only drivers, can be meant. */
export function accountNamed(email: unknown, role: Role): User {
  const account = accountsNamed(email).find((each) => each.role === role);
  if (!account) throw new Refusal(404, 'ACCOUNT_NOT_FOUND');
  return account;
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
    identityApproved: false,
    area: null,
    local: false,
    createdAt: timestamp(),
    driver: null,
    ...details,
  };
  users.set(user.id, user);
  return user;
}

const portraits: Buffer[] = [];

/** One of a few drawn pictures, for accounts that nobody photographed. */
export function drawnPhoto(): User['photo'] {
  const which = randomInt(8);
  portraits[which] ??= portrait();
  return { id: randomUUID(), file: keepFile({ type: 'image/png', bytes: portraits[which] }) };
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

/** What others gave, newest first; the latest hundred count. */
export function ratingsOf(user: User): number[] {
  return [...ratings.values()]
    .filter((rating) => rating.rated_user_id === user.id)
    .toSorted((one, other) => other.submitted_at.localeCompare(one.submitted_at))
    .slice(0, 100)
    .map((rating) => rating.score);
}

export function mean(numbers: number[]): number | null {
  return numbers.length ? numbers.reduce((sum, each) => sum + each, 0) / numbers.length : null;
}

/** The code with which a driver brings others in. */
export function referralCode(driver: User): string {
  return `VURO${driver.id.replaceAll('-', '').slice(0, 10).toUpperCase()}`;
}
