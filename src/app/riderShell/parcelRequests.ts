import type { Job } from '../../core/records/trip';
import type { CourierPending } from '../../rider/courier/pending';
import { handInParcel, takeParcelBack } from '../../rider/courier/typedParcel';
import type { RequestKeeper, World } from './requestKeeper';
import { toBookedTrip } from './shellState';

/** A parcel is found again by its fixed price, which the request names as well as the trip that comes of it. */
export function parcelRequests({ api, owner, tell }: World, keeper: RequestKeeper) {
  const { send, find, settle } = keeper.requestsOf('courier', {
    first: {
      ride: 'Recover your saved ride request first.',
      courier: 'Recover your saved Courier request first.',
      share: 'Open your saved Ride Share request before starting a Courier booking.',
    },
    post: async ({ body }) => (await api.request('/v1/courier/bookings', 'POST', body)).job,
    async arrived(id) {
      await keeper.forget('courier', toBookedTrip(id));
      tell('');
      handInParcel(owner, id);
    },
    search: {
      isTrip: (job, { body }) => job.courier_fixed_quote_id === body.fixed_quote_id,
      unread: 'Refresh your trips before retrying this request.',
      none: 'No Courier booking was found in your latest trips. Retry the same saved request; keep its reference.',
    },
    closesPlanner: true,
    // The next planner begins anew.
    givenUp: { prefill: null },
  });
  return {
    settle(trips: readonly Job[]) {
      takeParcelBack(owner, trips);
      return settle(trips);
    },
    submitCourier: (body: CourierPending['body']) => send({ userId: owner, body }),
    recoverCourier: find,
  };
}
