import { randomUUID } from 'node:crypto';
import {
  boolean,
  type GenericSchema,
  type InferOutput,
  maxLength,
  nullish,
  object,
  optional,
  picklist,
  pipe,
  string,
  trim,
} from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import { keepParcel } from '../courier/deliveries.ts';
import { type Job, type Role, type User, users } from '../world.ts';
import { keepApart, search, unassigned } from './dispatch.ts';
import { fixOf, startBreak, startBreakAfter } from './duty.ts';
import { agreedTransport, driverShare, finalFare } from './fares.ts';
import { may, take, takeOnce } from './machine.ts';
import { price } from './pricing.ts';
import { rideTier } from './tiers.ts';
import { travelOf } from './travel.ts';

const freeMinutes = 2;
const cancellationFee = 2500;
const previewSeconds = 30;
const freshSeconds = 60;

const note = nullish(pipe(string(), trim(), maxLength(500)), '');
const RiderReason = object({
  reason_code: picklist([
    'CHANGE_OF_PLANS',
    'WRONG_PICKUP',
    'WAIT_TOO_LONG',
    'SAFETY_CONCERN',
    'DRIVER_PROBLEM',
    'OTHER',
  ]),
  reason: note,
});
const DriverReason = object({
  reason_code: picklist([
    'VEHICLE_ISSUE',
    'DRIVER_EMERGENCY',
    'PICKUP_INACCESSIBLE',
    'UNSAFE_PICKUP_LOCATION',
    'RIDER_SAFETY_CONCERN',
    'OTHER',
  ]),
  reason: note,
});
const EndingReason = object({
  reason_code: picklist([
    'RIDER_REQUEST',
    'VEHICLE_ISSUE',
    'DRIVER_EMERGENCY',
    'SAFETY_CONCERN',
    'ROUTE_PROBLEM',
    'OTHER',
  ]),
  reason: note,
  review_only: optional(boolean(), false),
});
/** Somebody looks at these before anybody pays. */
const reviewed = ['VEHICLE_ISSUE', 'DRIVER_EMERGENCY', 'SAFETY_CONCERN'];

type Preview = ReturnType<typeof previewEnding>;

/** These two don't meet again for now, whichever of them was afraid. */
const unsafe = ['SAFETY_CONCERN', 'RIDER_SAFETY_CONCERN'];

/** The latest of each ride. */
export const previews = table<Preview>('ending previews');
/** How each ride that ended early did so. */
export const endings = table<Preview>('endings');
/** What people gave as their reasons, for support. */
const reasons = table<{ by: string; reason_code: string; reason: string }[]>('cancellations');

/** Free until a driver accepts and for a moment after; then somebody is already on the way. */
export function cancellationPreview(job: Job) {
  return { can_cancel: may(job, 'cancel'), cancellation_fee_cents: feeNow(job) };
}

function feeNow({ driver_assigned_at, driver_arrived_at, driver_user_id }: Job): number {
  if (!driver_user_id || !driver_assigned_at) return 0;
  const late = now() - Date.parse(driver_assigned_at) >= freeMinutes * 60_000;
  return late || driver_arrived_at ? cancellationFee : 0;
}

export function cancelByRider(rider: User, job: Job, json: Record<string, unknown>): Job {
  takeOnce(job, 'cancel', () => {
    keepParcel(job);
    keepReason(rider, job, readReason(RiderReason, json, 'CANCELLATION_REASON_REQUIRED'));
    const fee = feeNow(job);
    if (json.expected_fee_cents !== fee) throw new Refusal(409, 'CANCELLATION_PREVIEW_STALE');
    return cancelled(fee, job.driver_user_id);
  });
  startBreakAfter(job);
  return job;
}

export const cancelled = (fee: number, driver: string | null = null) => ({
  cancelled_at: timestamp(),
  cancellation_fee_cents: fee,
  final_driver_earnings_cents: driverShare(fee, 0, driver),
});

/** The driver gives the ride up, and others are asked. */
export function release(driver: User, job: Job, json: Record<string, unknown>) {
  take(job, 'release', () => {
    keepParcel(job);
    keepReason(driver, job, readReason(DriverReason, json, 'CANCELLATION_REASON_REQUIRED'));
    return unassigned;
  });
  startBreak(driver);
  search(job);
}

/** What ending the ride here would cost; it ends only with the preview's id. */
export function previewEnding(job: Job, json: Record<string, unknown>, by?: Role) {
  if (!may(job, 'endEarly')) throw new Refusal(409, 'JOB_NOT_IN_PROGRESS');
  // Refuses parcels: they are delivered or come back, whatever happens.
  rideTier(job.vehicle_tier_code);
  const { reason_code, reason, review_only } = readReason(EndingReason, json, 'ENDING_REASON_REQUIRED');
  const fare = fareSoFar(job);
  // Somebody always looks at the fare before a family's reserved money pays it.
  const reserved = job.payment_method === 'FAMILY_WALLET';
  const review = reserved || review_only || !fare || reviewed.includes(reason_code);
  const preview = {
    id: randomUUID(),
    job_id: job.id,
    actor_role: by,
    expires_at: timestamp(now() + previewSeconds * 1000),
    disposition: review ? ('REVIEW_PENDING' as const) : ('CALCULATED' as const),
    reason_code,
    reason,
    reason_text: reason || null,
    fare,
    agreed_total_cents: job.quoted_total_cents,
  };
  previews.set(job.id, preview);
  return preview;
}

/**
 * Nobody learns that the other one ended the ride in fear. Since such an ending always goes to review, none that does
 * tells the other one why.
 */
export const reasonFor = (reader: Role, { actor_role, reason_code, disposition }: Preview) =>
  disposition === 'REVIEW_PENDING' && reader !== actor_role ? null : reason_code;

/** By the way that was driven, never more than agreed; nothing when the car's place is unknown. */
function fareSoFar(job: Job) {
  const driver = users.get(job.driver_user_id ?? '');
  const fix = driver && fixOf(driver);
  if (!fix || now() - Date.parse(fix.recorded_at) > freshSeconds * 1000) return null;
  const { metres, seconds } = travelOf(job);
  const { transport_fare_cents } = price(rideTier(job.vehicle_tier_code), metres, seconds, job.pet_friendly);
  const fare = finalFare(job, Math.min(transport_fare_cents, agreedTransport(job)));
  return { ...fare, distance_meters: metres };
}

export function endEarly(job: Job, previewId: unknown): Job {
  if (endings.get(job.id)?.id === previewId) return job;
  take(job, 'endEarly', () => {
    const preview = previews.get(job.id);
    const holds = preview?.id === previewId && preview && Date.parse(preview.expires_at) > now();
    // Meanwhile both may have agreed to another way at another price.
    if (!holds || preview.agreed_total_cents !== job.quoted_total_cents)
      throw new Refusal(409, 'ENDING_PREVIEW_STALE');
    endings.set(job.id, preview);
    if (unsafe.includes(preview.reason_code)) keepApart(job);
    return {
      ...(preview.disposition === 'CALCULATED' && preview.fare),
      ending_disposition: preview.disposition,
      ended_early_at: timestamp(),
    };
  });
  startBreakAfter(job);
  return job;
}

function readReason<const Schema extends GenericSchema<unknown, { reason_code: string; reason: string }>>(
  schema: Schema,
  json: Record<string, unknown>,
  code: string,
): InferOutput<Schema> {
  const given = read(schema, json, code);
  if (given.reason_code === 'OTHER' && !given.reason) throw new Refusal(400, code);
  return given;
}

function keepReason(by: User, job: Job, { reason_code, reason }: { reason_code: string; reason: string }) {
  reasons.of(job.id, () => []).push({ by: by.id, reason_code, reason });
  if (unsafe.includes(reason_code)) keepApart(job);
}
