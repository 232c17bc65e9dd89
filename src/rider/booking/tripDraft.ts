import * as v from 'valibot';
import { localStore, readLocalValue } from '../../core/localStore';
import { choices, validPoint } from '../../core/records/trip';
import { isTierCode, type RideTierCode } from '../../trip/rideCatalogue';
import { uuid } from '../family/familyBooking';
import { anyCardPayment } from '../payments/ridePayment';
import { choosePickup, familyRide, mostStops, ownRide, type Plan, type PlanChange } from './plan';
import { wholeRoute } from './planRoute';

const point = v.pipe(
  v.looseObject({ lat: v.number(), lng: v.number(), address: v.string() }),
  v.check((place) => validPoint(place)),
);
const optionalFlag = v.optional(v.boolean(), false);
const note = (longest: number) => v.optional(v.pipe(v.string(), v.maxLength(longest)), '');

/** What every saved plan of a ride holds. */
export const plannedRide = {
  pickup: point,
  destination: point,
  stops: v.pipe(v.array(point), v.maxLength(mostStops)),
  choice: v.picklist(choices.map(({ code }) => code)),
  passengers: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(8)),
};

const schema = v.pipe(
  v.looseObject({
    userId: v.string(),
    ...plannedRide,
    tierCode: v.custom<RideTierCode>(isTierCode),
    scheduled: v.boolean(),
    date: v.string(),
    time: v.string(),
    queue: v.picklist(['STANDARD', 'PRIORITY']),
    /** What it cost then; a restored trip is priced anew. */
    quoteId: v.optional(v.unknown()),
    savedAt: v.pipe(v.number(), v.finite()),
    familyProfileId: v.optional(uuid),
    familyPaymentChoice: v.optional(v.picklist(['CASH', 'FAMILY_WALLET'])),
    byCard: optionalFlag,
    audioPreference: v.nullish(v.picklist(['NO_MUSIC', 'LOUD_MUSIC', 'MUSIC_REQUEST']), null),
    musicRequest: note(120),
    luggageAssistance: optionalFlag,
    assistanceNotes: note(180),
    assisted: optionalFlag,
    groupRideOnly: optionalFlag,
    womenRide: v.nullish(v.picklist(['WOMEN_PLUS', 'WOMEN_PLUS_PLUS']), null),
    petFriendly: optionalFlag,
    rideShare: optionalFlag,
  }),
  v.check((draft) => draft.familyPaymentChoice !== 'FAMILY_WALLET' || Boolean(draft.familyProfileId)),
);
/** A planned trip, kept on the phone while its rider proves who they are. */
export type RiderTripDraft = v.InferInput<typeof schema>;

const key = (userId: string) => `vuro.rider.trip-draft.${userId}.v1`;

export async function readRiderTripDraft(userId: string) {
  const saved = await readLocalValue(key(userId));
  if (saved === null) return null;
  const record = v.safeParse(v.pipe(v.string(), v.parseJson()), saved);
  if (!record.success) {
    throw new Error('Your saved trip details could not be read. Choose your trip again.');
  }
  const draft = v.safeParse(schema, record.output);
  if (!draft.success || draft.output.userId !== userId) {
    throw new Error('Your saved trip details need checking. Choose your trip again.');
  }
  return draft.output;
}

export async function writeRiderTripDraft(
  userId: string,
  draft: RiderTripDraft | null,
  store = localStore,
): Promise<void> {
  if (draft && draft.userId !== userId) throw new Error('Trip details belong to another account.');
  await store.write(key(userId), draft && JSON.stringify(draft));
}

/** The plan as a draft; there is none to keep before it has a price. */
export function draftOf(plan: Plan, userId: string): RiderTripDraft | null {
  const route = wholeRoute(plan);
  const { quote, family } = plan;
  if (!route || !quote) return null;
  return {
    userId,
    ...route,
    choice: plan.conversation,
    passengers: plan.passengers,
    tierCode: plan.tierCode,
    scheduled: plan.scheduled,
    date: plan.date,
    time: plan.time,
    queue: plan.queue,
    quoteId: quote.id,
    savedAt: Date.now(),
    ...(family.id && { familyProfileId: family.id, familyPaymentChoice: family.payment }),
    byCard: plan.payment.method === 'CARD',
    audioPreference: plan.audio,
    musicRequest: plan.musicRequest,
    luggageAssistance: plan.luggageAssistance,
    assistanceNotes: plan.assistanceNotes,
    assisted: plan.assisted,
    groupRideOnly: plan.groupRideOnly,
    womenRide: plan.women,
    petFriendly: plan.petFriendly,
    rideShare: plan.rideShare,
  };
}

/** What a draft brings back: the trip as it was to be ordered, without its price and its consents. */
export function planFromDraft(plan: Plan, draft: v.InferOutput<typeof schema>): PlanChange {
  const family = draft.familyProfileId;
  return {
    ...choosePickup(plan, draft.pickup),
    destination: draft.destination,
    stops: draft.stops,
    passengers: draft.passengers,
    passengersConfirmed: true,
    held: true,
    tierCode: draft.tierCode,
    assisted: draft.assisted,
    groupRideOnly: draft.groupRideOnly,
    women: draft.womenRide,
    petFriendly: draft.petFriendly,
    rideShare: draft.rideShare,
    conversation: draft.choice,
    audio: draft.audioPreference,
    musicRequest: draft.musicRequest,
    luggageAssistance: draft.luggageAssistance,
    assistanceNotes: draft.assistanceNotes,
    scheduled: draft.scheduled,
    date: draft.date,
    time: draft.time,
    queue: draft.queue,
    payment: draft.byCard ? anyCardPayment() : plan.payment,
    family: family ? familyRide(family, draft.familyPaymentChoice ?? 'CASH') : ownRide,
  };
}
