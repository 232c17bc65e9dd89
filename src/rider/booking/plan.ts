import type { ConversationPreference, Point, Queue } from '../../core/records/trip';
import { choices, validPoint } from '../../core/records/trip';
import { ownPosition } from '../../maps/mapPoint';
import type { FieldKey } from '../../maps/RiderDestinationEntry';
import { isTierCode, type RideTierCode } from '../../trip/rideCatalogue';
import type { ServiceTime } from '../../trip/schedule';
import type { JobDetail } from '../../trip/tripRecords';
import { anyCardPayment, cashRidePayment, type RidePayment } from '../payments/ridePayment';
import type { RiderEstimate } from '../payments/riderEstimate';
import type { RiderSecurity, SecurityCheckKind } from '../security/riderEligibility';

export type PlanStep = 'locations' | 'ride' | 'review' | 'send';
export type WomenRide = 'WOMEN_PLUS' | 'WOMEN_PLUS_PLUS';
export type AudioPreference = 'NO_MUSIC' | 'LOUD_MUSIC' | 'MUSIC_REQUEST';

/** Whose ride it is: a family profile's, or the rider's own. */
export type FamilyChoice = {
  id: string | null;
  /** The rider agreed to what the family will see. */
  consent: boolean;
  ready: boolean;
  payment: 'CASH' | 'FAMILY_WALLET';
  fundingReady: boolean;
};

/** How the rider would like the ride to be. */
export type RidePreferences = Readonly<{
  conversation: ConversationPreference;
  audio: AudioPreference | null;
  musicRequest: string;
  luggageAssistance: boolean;
  assistanceNotes: string;
}>;

/** A family's ride, before anything about it is agreed to. */
export const familyRide = (id: string, payment: FamilyChoice['payment'] = 'CASH'): FamilyChoice => ({
  ...{ id, consent: false, ready: false, payment },
  fundingReady: payment === 'CASH',
});

export type BookingSheet =
  'location' | 'pickup' | 'schedule' | 'passengers' | 'preferences' | 'special' | 'payment';

/** Why a ride has to wait for its rider's identity; `at` is the pickup's instant if that is later. */
export type SecurityCheck = { kind: SecurityCheckKind; value: RiderSecurity; at: string | null };

/** The ride that the rider is planning, and where in the plan they are. */
export type Plan = RidePreferences & Ride;
type Ride = Readonly<{
  pickup: Point | null;
  /** The phone found the pickup, so that a newer position may replace it. */
  pickupLocated: boolean;
  /** How often the rider chose a pickup: a position sought before the last time comes too late. */
  pickupChoices: number;
  destination: Point | null;
  /** A stop that was added and not chosen yet is null. */
  stops: readonly (Point | null)[];

  passengers: number;
  /** The rider said how many come along; a guess doesn't count. */
  passengersConfirmed: boolean;
  tierCode: RideTierCode;
  women: WomenRide | null;
  assisted: boolean;
  petFriendly: boolean;
  rideShare: boolean;
  luxuryOnly: boolean;
  /** "Ride together": only the large vehicles. */
  groupRideOnly: boolean;

  /** What is being chosen of them: nothing changes before it is saved. */
  wishes: RidePreferences | null;

  scheduled: boolean;
  /** In service time; they outlive a change back to "Leave now". */
  date: string;
  time: string;
  /** What the wheels of the schedule were turned to: no time of the ride's before the rider goes on with it. */
  picked: ServiceTime | null;
  queue: Queue;

  quote: RiderEstimate | null;
  /** The quote may be paid by card. */
  cardOffered: boolean;
  /** Rises whenever what was asked for changed, so that late answers are known as such. */
  revision: number;
  payment: RidePayment;
  family: FamilyChoice;

  open: boolean;
  step: PlanStep;
  /** The place that is being entered. */
  field: FieldKey | null;
  drafts: Readonly<Partial<Record<FieldKey, string>>>;
  /** Ask for a price as soon as everything that it needs is there. */
  autoQuote: boolean;
  /** It was planned to its end and waits for its rider's identity to be approved. */
  held: boolean;
  /** Lies over the home or the plan. */
  sheet: BookingSheet | null;
  check: SecurityCheck | null;
}>;
export type PlanChange = Partial<Plan>;

export const ownRide: FamilyChoice = {
  id: null,
  consent: false,
  ready: true,
  payment: 'CASH',
  fundingReady: true,
};

export const emptyPlan: Plan = {
  pickup: null,
  pickupLocated: false,
  pickupChoices: 0,
  destination: null,
  stops: [],
  passengers: 2,
  passengersConfirmed: false,
  tierCode: 'ECONOMY',
  women: null,
  assisted: false,
  petFriendly: false,
  rideShare: false,
  luxuryOnly: false,
  groupRideOnly: false,
  conversation: 'NO_PREFERENCE',
  audio: null,
  musicRequest: '',
  luggageAssistance: false,
  assistanceNotes: '',
  wishes: null,
  scheduled: false,
  date: '',
  time: '',
  picked: null,
  queue: 'STANDARD',
  quote: null,
  cardOffered: false,
  revision: 0,
  payment: cashRidePayment(),
  family: ownRide,
  open: false,
  step: 'locations',
  field: null,
  drafts: {},
  autoQuote: false,
  held: false,
  sheet: null,
  check: null,
};

/** A ride to share, kept beside its request so that it can be planned again, shared or alone. */
export type RideSharePlan = {
  pickup: Point;
  destination: Point;
  stops: Point[];
  choice: ConversationPreference;
  /** Everyone who rides along, the rider included. */
  passengers: number;
  tierCode: RideTierCode;
  rideShare: boolean;
};

const womenRideOf = { ECONOMY: 'WOMEN_PLUS', COMFORT: 'WOMEN_PLUS_PLUS' } as const;

/** An earlier ride to book again, and the family whose ride it was. */
export type EarlierTrip = JobDetail & { familyId?: string | null };

/** With `retry`, the plan opens at the price. */
export function planFromTrip({ job, stops, familyId }: EarlierTrip, { retry = false } = {}): Plan {
  const code = isTierCode(job.vehicle_tier_code) ? job.vehicle_tier_code : 'ECONOMY';
  const women = job.women_only === true && (code === 'ECONOMY' || code === 'COMFORT');
  return {
    ...emptyPlan,
    pickup: placeAt(job.pickup_lat, job.pickup_lng, job.pickup_address, 'Pickup'),
    destination: placeAt(job.dropoff_lat, job.dropoff_lng, job.dropoff_address, 'Destination'),
    stops: stops
      .filter((stop) => stop.stop_status === 'PENDING')
      .slice(0, mostStops)
      .map(({ lat, lng, address }) => ({ lat, lng, address })),
    passengers: Math.min(8, Math.max(1, Math.trunc(job.passenger_count ?? emptyPlan.passengers))),
    passengersConfirmed: true,
    tierCode: code,
    women: women ? womenRideOf[code] : null,
    assisted: job.assisted === true,
    petFriendly: job.pet_friendly === true,
    conversation: conversationOf(job.conversation_preference),
    audio: audioOf(job.audio_preference),
    musicRequest: job.music_request ?? '',
    luggageAssistance: job.luggage_assistance === true,
    assistanceNotes: job.assistance_notes ?? '',
    // The trip doesn't say which card. The rider chooses one of those saved, and agrees to the charge anew.
    payment: job.payment_method === 'CARD' ? anyCardPayment() : cashRidePayment(),
    family: familyId
      ? familyRide(familyId, job.payment_method === 'FAMILY_WALLET' ? 'FAMILY_WALLET' : 'CASH')
      : ownRide,
    open: true,
    ...(retry ? { step: 'ride', autoQuote: true } : { field: 'destination' }),
  };
}

/** A shared ride to plan again, shared or alone. */
export const planFromShare = (share: RideSharePlan): Plan => ({
  ...emptyPlan,
  pickup: share.pickup,
  destination: share.destination,
  stops: share.stops,
  passengers: share.passengers,
  passengersConfirmed: true,
  tierCode: isTierCode(share.tierCode) ? share.tierCode : 'ECONOMY',
  rideShare: share.rideShare,
  conversation: share.choice,
  open: true,
  field: 'destination',
});

const audioCodes: readonly string[] = ['NO_MUSIC', 'LOUD_MUSIC', 'MUSIC_REQUEST'] satisfies AudioPreference[];
const audioOf = (code: string | null | undefined) =>
  audioCodes.includes(code ?? '') ? (code as AudioPreference) : null;
const conversationOf = (code: string | null | undefined) =>
  choices.find((choice) => choice.code === code)?.code ?? 'NO_PREFERENCE';

export const placeAt = (
  lat: number | null | undefined,
  lng: number | null | undefined,
  address: string | null | undefined,
  unnamed: string,
): Point | null => {
  const point = {
    lat: lat ?? Number.NaN,
    lng: lng ?? Number.NaN,
    // An old trip may have begun at "Current location", which is somewhere else by now.
    address: address?.trim() && address !== ownPosition ? address : unnamed,
  };
  return validPoint(point) ? point : null;
};

export const mostStops = 3;

/** Someone chose the pickup. */
export const choosePickup = ({ pickupChoices }: Plan, pickup: Point | null) =>
  ({ pickup, pickupLocated: false, pickupChoices: pickupChoices + 1 }) satisfies PlanChange;

/** The price no longer holds, and none that is still on its way will. */
export const dropQuote = ({ revision }: Plan) =>
  ({ quote: null, cardOffered: false, revision: revision + 1 }) satisfies PlanChange;

/** The price stays. But an order whose account check still runs isn't sent: it was for the choice before. */
export function toFamily(plan: Plan, id: string | null): PlanChange {
  const revision = plan.revision + 1;
  if (id === plan.family.id) return { revision };
  const family = id === null ? ownRide : familyRide(id);
  // The rider's card waits for a ride of their own, and is agreed to anew then.
  return { revision, family, payment: { ...plan.payment, accepted: false } };
}

/** The route is another one now: its places are looked at again. */
export const changeRoute = (plan: Plan, change: PlanChange): PlanChange => ({
  ...dropQuote(plan),
  step: 'locations',
  ...change,
});

/** The rider says how many ride along; another number has another price. */
export const choosePassengers = (plan: Plan, passengers: number): PlanChange => ({
  passengersConfirmed: true,
  ...(passengers === plan.passengers ? null : { ...dropQuote(plan), passengers, autoQuote: true }),
});
