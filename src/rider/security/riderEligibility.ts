import * as v from 'valibot';
import { saidTime } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';

const count = v.pipe(v.number(), v.safeInteger(), v.minValue(0));

const schema = v.pipe(
  v.looseObject({
    ok: v.literal(true),
    enforced: v.literal(true),
    policy_version: v.literal('VURO_RIDER_SECURITY_2'),
    service_timezone: v.literal('Africa/Johannesburg'),
    server_time: saidTime,
    completed_rides: count,
    /** Drivers who confirmed that they met this rider. */
    qualifying_driver_confirmations: count,
    is_system_verified: v.boolean(),
    verified_identity: v.boolean(),
    booking_allowed: v.boolean(),
    /** Ten rides are open to everyone; further ones ask for a verified identity. */
    milestone_required: v.boolean(),
    night_pickup: v.boolean(),
    night_booking_cleared: v.boolean(),
    night_verification_required: v.boolean(),
    verification_required: v.boolean(),
    id_review_status: v.picklist(['NOT_SUBMITTED', 'PENDING', 'APPROVED', 'REJECTED']),
    id_review_reason: v.fallback(v.nullish(v.string()), null),
  }),
  v.check(
    (it) =>
      it.is_system_verified === it.qualifying_driver_confirmations >= 3 &&
      it.night_booking_cleared === it.verified_identity &&
      it.milestone_required === (it.completed_rides >= 10 && !it.verified_identity) &&
      it.night_verification_required === (it.night_pickup && !it.verified_identity) &&
      it.verification_required === (it.milestone_required || it.night_verification_required) &&
      !(it.booking_allowed && it.verification_required),
  ),
);
/** Whether the rider may book now, and which check of their identity stands in the way. */
export type RiderSecurity = v.InferOutput<typeof schema>;

export function validateRiderSecurity(answer: unknown): RiderSecurity {
  const read = v.safeParse(schema, answer);
  if (!read.success) {
    throw new Error('Account checks could not be confirmed. Refresh before requesting a ride.');
  }
  return read.output;
}

/** For a pickup now, or at the instant given. */
export const eligibilityPath = (pickupAt?: string | null) =>
  `/v1/rider/booking-eligibility${pickupAt ? `?scheduled_pickup_at=${encodeURIComponent(pickupAt)}` : ''}`;

export const readRiderEligibility = async (
  api: ApiClient,
  pickupAt?: string | null,
): Promise<RiderSecurity> => validateRiderSecurity(await api.request(eligibilityPath(pickupAt)));

/** Why the Security Check is shown. */
export type SecurityCheckKind = 'milestone' | 'night' | 'account';

export function verificationCleared(kind: SecurityCheckKind, security: RiderSecurity | null): boolean {
  if (!security) return false;
  if (kind === 'milestone') return !security.milestone_required;
  return kind === 'night' ? !security.night_verification_required : security.verified_identity;
}
