import { within } from '../../core/within';
import type { RideSharePlan } from '../../rider/booking/plan';
import { writeRiderTripDraft } from '../../rider/booking/tripDraft';
import { type RideShareStored, writeRideShareStored } from '../../rider/rideShare/rideSharePending';
import { seeEnd } from '../runningRide';
import type { RequestKeeper, World } from './requestKeeper';
import type { ShellState } from './shellState';

const first = 'Recover the existing saved request before starting Ride Share.';

/**
 * No list names shared rides: the saved request is this phone's only way back to one, and stays until the ride is over.
 * Its page follows the ride, and finds it by itself if the first answer was lost.
 */
export function sharedRideRequests(
  { api, owner, store, refresh, tell }: World,
  { get: now, change, begin, requestsOf, forget }: RequestKeeper,
) {
  /** Keeps the service's id of a shared ride, unless that ride is given up by now. */
  async function keepRideShareId(request: RideShareStored, requestId: string) {
    if (now().share !== request) return;
    begin();
    const share = { ...request, requestId };
    // Without it, the next start of the app finds the ride by its price: a full phone keeps nobody from it now.
    await writeRideShareStored(owner, share, store).catch(() => undefined);
    if (now().share !== request) return;
    // The plan has led to its ride, and comes back with none that follows.
    change({ share, prefill: null });
    tell('');
    await writeRiderTripDraft(owner, null, store).catch(() => undefined);
  }

  const { send } = requestsOf('share', {
    first: { ride: first, courier: first, share: first },
    post: async ({ quoteId }) =>
      (await api.request('/v1/ride-share/requests', 'POST', { quote_id: quoteId })).request,
    async arrived(id) {
      const { share } = now();
      if (share) await keepRideShareId(share, id);
    },
    givenUp: { shareOpen: false },
  });

  return {
    keepRideShareId,
    async submitRideShare(quoteId: string, plan: RideSharePlan) {
      if (now().share) throw new Error(first);
      change({ shareOpen: true });
      await send({ userId: owner, quoteId, plan });
    },
    /** Ends the record of a shared ride that is over, and goes on planning. */
    async clearRideShare(then: Partial<ShellState>) {
      const check = begin();
      // Else the home would still think of this ride, and say that there is another one. It does so for a moment where
      // the line hardly works: nobody waits there for a page to close.
      await within(3000, refresh.availability(), () => undefined);
      check();
      // It stands among the past trips now, and would open there as one whose end is still to be read.
      const { share } = now();
      if (share?.requestId) seeEnd(share.requestId);
      await forget('share', { shareOpen: false, ...then });
      tell('');
    },
  };
}
