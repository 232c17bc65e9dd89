import { writeRiderTripDraft } from '../../rider/booking/tripDraft';
import { type BookingBody, isFamilyBooking, validFamilyBooking } from '../../rider/family/familyBooking';
import {
  type BookingStatus,
  checkFamilyBooking,
  confirmFamilyBookingResult,
  familyBookingEndpoint,
} from '../../rider/family/familyOutcome';
import type { RequestKeeper, World } from './requestKeeper';
import { toBookedTrip, toFreshPlanner } from './shellState';

/**
 * A ride is found again by its price, which the request names as well as the trip that comes of it. What became of a ride
 * in a Family's name, the service is asked itself: only it can close such a request.
 */
export function rideRequests({ api, owner, store, refresh, tell }: World, keeper: RequestKeeper) {
  async function arrived(id: string) {
    await keeper.forget('ride', toBookedTrip(id));
    // What went wrong before it was found is no news any more.
    tell('');
    // A draft of its trip would only bring that back as one yet to be booked.
    await writeRiderTripDraft(owner, null, store).catch(() => undefined);
  }

  const { send, find, settle } = keeper.requestsOf('ride', {
    first: {
      ride: 'Recover your saved ride request first.',
      courier: 'Recover your saved Courier request first.',
      share: 'Open your saved Ride Share request before starting another ride.',
    },
    async post({ body }) {
      if (!isFamilyBooking(body)) return (await api.request('/v1/jobs', 'POST', body)).job;
      const answer = await api.request(familyBookingEndpoint(body), 'POST', body);
      confirmFamilyBookingResult(answer, body, owner);
      return answer.job;
    },
    arrived,
    search: {
      isTrip: ({ quote_id }, { body }) => Boolean(quote_id) && quote_id === body.quote_id,
      unread: 'Could not refresh your rides. Keep this request saved and try again when connected.',
      none: 'No ride for this request was found in your latest rides. You can retry the same saved request below; do not start a second booking.',
    },
    // Nothing books for a family in whose name the rider can't ride any more.
    staysOpen: ({ body }, { code }) => isFamilyBooking(body) && code !== 'FAMILY_NOT_FOUND',
  });

  async function resolveFamilyBooking({ found, closed, jobId }: BookingStatus) {
    const { ride, sending } = keeper.get();
    if (!ride || sending.ride || !isFamilyBooking(ride.body) || !(found || closed)) return;
    keeper.begin();
    if (found && jobId) {
      await arrived(jobId);
    } else {
      await keeper.forget('ride', toFreshPlanner(keeper.get(), null));
      tell('Saved Family request closed. Review a fresh estimate before requesting again.');
    }
    await refresh.rides();
  }

  return {
    settle,
    resolveFamilyBooking,
    async submitRide(body: BookingBody) {
      if (isFamilyBooking(body) && !validFamilyBooking(body)) {
        throw new Error('Review the saved Family booking details before continuing.');
      }
      await send({ userId: owner, body });
    },
    async recoverRide() {
      const { ride, sending, refused } = keeper.get();
      // Where nothing can book any more, a look at the trips is enough.
      if (!ride || refused.ride || !isFamilyBooking(ride.body)) return find();
      if (sending.ride) return;
      const status = await checkFamilyBooking(api, owner, ride.body);
      if (status.found || status.closed) return resolveFamilyBooking(status);
      throw new Error(
        'This Family request is not confirmed. Retry the same saved request, or review closing an uncreated request.',
      );
    },
  };
}
