/*
 * Tells what ending a ride early would mean for the money reserved in the family wallet, without
 * changing anything. Both reviews first insist, through `reservedRide`, that the ride is still
 * `RESERVED`; one then works from the cancellation fee, the other from an ending preview made
 * earlier.
 */
import { timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { cancellationPreview, previews } from '../trip/ending.ts';
import type { Job, User } from '../world.ts';
import { splitOf, type WalletRide, walletRideOf } from './walletRides.ts';

const movesNothing = { creation_enabled: false, live_collection_integrated: false };

/**
 * A job without a wallet ride is refused like one in another state, with the code that the caller
 * gives.
 */
function reservedRide(job: Job, otherwise: string): WalletRide {
  const ride = walletRideOf(job);
  if (ride?.status !== 'RESERVED') throw new Refusal(409, otherwise);
  return ride;
}

/** What cancelling now does with the money that was set aside for the ride. */
export function reviewCancellation(job: Job) {
  const ride = reservedRide(job, 'FAMILY_CANCELLATION_UNAVAILABLE');
  const { can_cancel, cancellation_fee_cents } = cancellationPreview(job);
  // A fee equal to the reserve is still covered. With 5000 reserved, a fee of 2000 gives
  // `SETTLE_RESERVED`, 0 gives `RETURN_ALL`, and 6000 gives `REVIEW_REQUIRED` with no returned
  // amount.
  const above = cancellation_fee_cents > ride.reserved;
  const { driver, platform, back } = splitOf(ride, cancellation_fee_cents);
  const fee = { cancellation_fee_cents, driver_compensation_cents: driver.cents };
  return {
    ...{ can_cancel, payment_method: job.payment_method, currency: 'ZAR', ...fee },
    family_wallet: {
      ...{ contract: 'VURO_FAMILY_CANCELLATION_1', job_id: job.id, currency: 'ZAR', ...fee },
      disposition: above ? 'REVIEW_REQUIRED' : cancellation_fee_cents ? 'SETTLE_RESERVED' : 'RETURN_ALL',
      reserved_cents: ride.reserved,
      platform_retained_cents: platform.cents,
      returned_cents: above ? null : back.cents,
      reason: above ? 'ABOVE_RESERVED_LIMIT' : null,
      read_only: true,
      ...movesNothing,
    },
  };
}

/** What is known of the fare before somebody looks at it. */
export function reviewEnding(user: User, job: Job, previewId: string) {
  const { reserved } = reservedRide(job, 'FAMILY_ENDING_UNAVAILABLE');
  const preview = previews.get(job.id);
  // A preview that was never made is as stale as one since replaced by another id.
  if (preview?.id !== previewId) throw new Refusal(409, 'ENDING_PREVIEW_STALE');
  return {
    contract: 'VURO_FAMILY_EARLY_ENDING_1',
    user_id: user.id,
    job_id: job.id,
    preview_id: preview.id,
    expires_at: preview.expires_at,
    server_time: timestamp(),
    recorded_cents: preview.fare?.final_total_cents ?? null,
    reserved_cents: reserved,
    currency: 'ZAR',
    review_first: true,
    payment_confirmed: false,
    ...movesNothing,
  };
}
