import { beginAct } from '../../core/act';
import type { ApiClient } from '../../core/apiClient';
import { ApiError, isRefusal } from '../../core/apiError';
import { randomUUID } from '../../platform/crypto';
import type { RideTierCode } from '../../trip/rideCatalogue';
import { unconfirmedEstimate, validateRiderEstimate } from '../payments/riderEstimate';
import { type RiderSecurity, readRiderEligibility } from '../security/riderEligibility';
import { dropQuote, type PlanStep, type RideSharePlan, toFamily } from './plan';
import type { PlanStore } from './planStore';
import { fallbackTier } from './rideChoice';
import { type Offer, offersCard, quoteMatches, quoteQuestion } from './rideQuote';
import {
  checkAgain,
  checkFamilyAgain,
  checkRequest,
  type RideRequestBody,
  requestBody,
  sharePlan,
} from './rideRequest';

export type Planning = {
  api: ApiClient;
  store: PlanStore;
  offer: Offer;
  /** The service's time as this phone reckons it. */
  serverNow: () => number;
};

/** Asks for the price of one category, or of the one that fits best, and shows it at `step`. */
export async function askQuote(
  { api, store, offer, serverNow }: Planning,
  code?: RideTierCode,
  step: PlanStep = 'ride',
): Promise<void> {
  const plan = store.get();
  const asked = code ?? fallbackTier(plan, offer.tiers)?.code ?? plan.tierCode;
  const { tier, body } = quoteQuestion(plan, asked, offer, serverNow());
  const act = beginAct(api);
  store.update({
    ...dropQuote(plan),
    tierCode: asked,
    queue: plan.rideShare ? 'STANDARD' : plan.queue,
    field: null,
    step,
  });
  const { revision } = store.get();
  const answer = await api.request('/v1/quotes', 'POST', body);
  const now = store.get();
  if (now.revision !== revision || !act.isCurrent()) return;
  const quote = validateRiderEstimate(answer.quote, tier, now.passengers);
  // A price without the help, the pet or the sharing that was asked for books another ride.
  if (!quoteMatches({ ...now, quote }, offer)) throw new Error(unconfirmedEstimate);
  store.update({ quote, cardOffered: offersCard(answer, now) });
}

type Takers = {
  onBook: (body: RideRequestBody) => Promise<void>;
  onRideShare: (quoteId: string, plan: RideSharePlan) => Promise<void>;
  /** The rider has to prove who they are before this ride. */
  onCheck: (security: RiderSecurity, pickupAt: string | null) => Promise<void>;
};

/** Requests the ride as it is planned and priced. True once it is in safe hands, false if it wasn't sent. */
export async function orderRide(
  { api, store, offer, serverNow }: Planning,
  { onBook, onRideShare, onCheck }: Takers,
): Promise<boolean> {
  const pressed = store.get();
  const { quote, pickupAt } = checkRequest(pressed, offer, serverNow());
  const act = beginAct(api);
  const security = await readRiderEligibility(api, pickupAt);
  const now = store.get();
  if (now.revision !== pressed.revision || !act.isCurrent()) return false;
  checkFamilyAgain(pressed, now);
  if (!security.booking_allowed) {
    await onCheck(security, pickupAt);
    return false;
  }
  const time = checkAgain(pressed, offer, serverNow());
  const send = pressed.rideShare
    ? onRideShare.bind(null, quote.id, sharePlan(pressed))
    : onBook.bind(null, requestBody(pressed, quote, time, randomUUID));

  store.update({ open: false, held: false });
  try {
    await send();
  } catch (error) {
    store.update({ open: true });
    if (isRefusal(error) && error.code === 'FAMILY_NOT_FOUND') {
      store.update((plan) => toFamily(plan, null));
      throw new Error(familyGone);
    }
    if (!asksForCheck(error)) throw error;
    const fresh = await readRiderEligibility(api, pickupAt);
    if (!fresh.verification_required) throw error;
    await onCheck(fresh, pickupAt);
    return false;
  }
  store.update(dropQuote);
  return true;
}

const familyGone =
  'This Family is no longer available to you, and no ride was requested. Your plan is kept as a ride of your own: choose how you pay, then confirm it.';

const asksForCheck = (error: unknown) =>
  error instanceof ApiError && !error.uncertain && error.code === 'RIDER_SECURITY_VERIFICATION_REQUIRED';
