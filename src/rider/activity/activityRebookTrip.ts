import { isActive, type Point, validPoint } from '../../core/records/trip';
import type { JobDetail } from '../../trip/tripRecords';

/** A past ride as the start of a new one: its route and who rode, with nothing of its price or state. */
export function activityRebookTrip({ job, stops }: JobDetail, owner: string): JobDetail {
  if (job.rider_user_id !== owner || isActive(job) || job.service_code === 'SEND') {
    throw new Error('Open a past ride to use Rebook.');
  }
  const point = (lat: unknown, lng: unknown, address: unknown) => ({ lat, lng, address }) as Point;
  const pickup = point(job.pickup_lat, job.pickup_lng, job.pickup_address);
  const destination = point(job.dropoff_lat, job.dropoff_lng, job.dropoff_address);
  if (!validPoint(pickup) || !validPoint(destination)) {
    throw new Error('This trip has no usable saved route. Choose a new pickup and destination.');
  }
  const kept = stops.filter((stop) => stop.stop_status !== 'REMOVED');
  if (kept.length > 3 || !kept.every((stop) => validPoint(stop))) {
    throw new Error('Review this route in a new booking.');
  }
  return {
    job: {
      id: job.id,
      rider_user_id: owner,
      pickup_lat: job.pickup_lat,
      pickup_lng: job.pickup_lng,
      pickup_address: job.pickup_address,
      dropoff_lat: job.dropoff_lat,
      dropoff_lng: job.dropoff_lng,
      dropoff_address: job.dropoff_address,
      vehicle_tier_code: job.vehicle_tier_code,
      passenger_count: job.passenger_count,
      women_only: job.women_only,
      assisted: job.assisted,
      pet_friendly: job.pet_friendly,
      conversation_preference: job.conversation_preference,
      created_at: job.created_at,
      quote_id: '',
      job_status: 'DRAFT',
      service_code: 'RIDE',
      conversation_preference_revision: 0,
      quoted_total_cents: 0,
      queue_mode: 'STANDARD',
      payment_method: 'CASH',
      stops: [],
    },
    stops: kept.map((stop) => ({ ...stop, stop_status: 'PENDING' })),
  };
}
