import { now, timestamp } from '../core/clock.ts';
import { identityReview } from '../identity/check.ts';
import { jobs, type User } from '../world.ts';

const hour = 3_600_000;
const rideLimit = 10;

/** From six in the evening to six in the morning, South African time. */
const isNight = (at: number) => {
  const hours = new Date(at + 2 * hour).getUTCHours();
  return hours >= 18 || hours < 6;
};

/** Whether this rider may be picked up at the given time: at night and after ten rides only with a proven identity. */
export function eligibility(rider: User, pickupAt = now()) {
  // Parcels don't count: their sender gets into no car.
  const completed = jobs
    .values()
    .filter((job) => job.rider_user_id === rider.id && job.service_code === 'RIDE')
    .reduce((count, job) => count + Number(job.job_status === 'COMPLETED'), 0);
  const verified = rider.identityApproved;
  const night = isNight(pickupAt);
  const required = !verified && (night || completed >= rideLimit);
  return {
    enforced: true,
    policy_version: 'VURO_RIDER_SECURITY_2',
    service_timezone: 'Africa/Johannesburg',
    server_time: timestamp(),
    completed_rides: completed,
    qualifying_driver_confirmations: 0,
    is_system_verified: false,
    verified_identity: verified,
    night_booking_cleared: verified,
    night_pickup: night,
    night_verification_required: night && !verified,
    milestone_required: completed >= rideLimit && !verified,
    verification_required: required,
    booking_allowed: !required,
    ...identityReview(rider),
  };
}
