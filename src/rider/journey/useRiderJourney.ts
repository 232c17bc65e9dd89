import { partedUnpaid } from '../../trip/journey';
import type { JobDetail, OpenTripProps } from '../../trip/tripRecords';
import { useStaleTrip } from '../../trip/useStaleTrip';
import { timeZA } from '../../ui/formats/times';
import { useCardRide } from '../payments/useCardRide';
import { useLiveRide } from '../pickup/useLiveRide';
import { useMapCentre } from '../pickup/useMapCentre';
import { useRideRatings } from '../pickup/useRideRatings';
import { useRidePayment } from './useRidePayment';

/** What is known of a ride on the way and after it. */
export function useRiderJourney({
  api,
  trip,
  detail,
  active = true,
  onChanged,
}: OpenTripProps & { detail: JobDetail }) {
  const { job, stops } = detail;
  const riding = job.job_status === 'IN_PROGRESS';
  const stale = useStaleTrip(trip, active);
  const parted = partedUnpaid(job, detail.ending);
  const live = useLiveRide({
    api,
    job,
    // When the route or the car changes, the old position and line go at once.
    binding: JSON.stringify([
      ...[job.id, job.driver_user_id, job.vehicle_id, job.job_status, job.dropoff_lat, job.dropoff_lng],
      ...[job.updated_at, job.quoted_total_cents],
      stops.map(({ id, lat, lng, stop_status }) => [id, lat, lng, stop_status]),
    ]),
    enabled: riding && Boolean(job.driver_user_id),
    stale,
  });
  const card = useCardRide({
    api,
    job,
    active,
    async refreshRide() {
      await trip.refresh();
      await onChanged();
    },
  });
  const { centre, show } = useMapCentre();
  return {
    job,
    stops,
    riding,
    stale,
    parted,
    live,
    arrival:
      live.line && live.left
        ? `Arriving ${timeZA(new Date(live.left.until).toISOString())} · ${live.left.minutes} min`
        : '',
    driver: live.driver,
    ratings: useRideRatings(api, job),
    card,
    payment: useRidePayment({ api, job, card, riding, stale, parted }),
    centre,
    /** Brings the car into sight, or the destination while it is unknown where the car is. */
    recenter: () => {
      const { lat, lng } = live.position ?? { lat: job.dropoff_lat, lng: job.dropoff_lng };
      show(lat, lng);
    },
  };
}
