import { type Job, type Point, validPoint } from '../../core/records/trip';
import { lasting } from '../../maps/mapPoint';
import type { FieldKey } from '../../maps/RiderDestinationEntry';
import { southAfrican } from '../../ui/formats/times';
import { changeRoute, choosePickup, dropQuote, mostStops, type Plan, type PlanChange, placeAt } from './plan';

type Route = Pick<Plan, 'pickup' | 'destination' | 'stops'>;
/** A route whose every place is known. */
export type WholeRoute = { pickup: Point; destination: Point; stops: Point[] };

export function wholeRoute({ pickup, destination, stops }: Route): WholeRoute | null {
  const chosen = stops.filter(validPoint);
  const whole = validPoint(pickup) && validPoint(destination) && chosen.length === stops.length;
  return whole
    ? { pickup: lasting(pickup), destination: lasting(destination), stops: chosen.map(lasting) }
    : null;
}

/** The rider has come to where prices show. */
export const isPriced = ({ step }: Pick<Plan, 'step'>) => step === 'ride' || step === 'review';

const stopField = (index: number): FieldKey => `stop-${index}`;

/** The first place that has to be chosen before the ride has a price. */
export function missingPlace({
  pickup,
  destination,
  stops,
}: Route): { field: FieldKey; text: string } | null {
  if (!validPoint(pickup)) return { field: 'pickup', text: 'Choose your pickup before continuing.' };
  if (!validPoint(destination)) {
    return { field: 'destination', text: 'Choose your destination before continuing.' };
  }
  const index = stops.findIndex((stop) => !validPoint(stop));
  return index < 0 ? null : { field: stopField(index), text: 'Choose each stop before continuing.' };
}

export const toWhereTo = { open: true, step: 'locations', field: 'destination' } satisfies PlanChange;
/** Shows where parcels are sent. */
export const toSend = { open: true, step: 'send', field: null } satisfies PlanChange;
/** Shows the route as a whole, with its stops and its pickup time. Only there can a scheduled ride leave now instead. */
export const toRoute = { step: 'locations', field: null } satisfies PlanChange;
/** Shows the rides and asks for a price. */
export const toPrice = { open: true, step: 'ride', field: null, autoQuote: true } satisfies PlanChange;

/** Shows the review again after a Security Check, which may take days: the ride is priced anew. */
export const toReview = { open: true, step: 'review', field: null, autoQuote: true } satisfies PlanChange;

/** The ride leaves now after all: whoever saw a price sees the new one. */
export const toNow = (plan: Plan): PlanChange => ({
  ...dropQuote(plan),
  scheduled: false,
  picked: null,
  sheet: null,
  autoQuote: plan.open && isPriced(plan),
});

/** Takes the time that the rider picked. Whoever has no destination yet is asked for it, and not told that it's missing. */
export const toScheduled = (plan: Plan): PlanChange => ({
  ...dropQuote(plan),
  ...plan.picked,
  ...(plan.destination ? toPrice : toWhereTo),
  scheduled: true,
  queue: 'STANDARD',
  sheet: null,
});

/** When the ride is to come, short enough for a button; empty for one that leaves now. */
export const plannedTime = ({ scheduled, date, time }: Plan) =>
  scheduled ? `${shortDay.format(Date.parse(`${date}T12:00:00+02:00`))}, ${time}` : '';
const shortDay = southAfrican({ day: 'numeric', month: 'short' });

export function setPlace(plan: Plan, field: FieldKey, point: Point | null): PlanChange {
  if (field === 'pickup') return changeRoute(plan, choosePickup(plan, point));
  if (field === 'destination') return changeRoute(plan, { destination: point });
  const stops = plan.stops.map((stop, index) => (stopField(index) === field ? point : stop));
  return changeRoute(plan, { stops });
}

/** Where the rider goes on once a place was chosen. */
export const afterPlace = (plan: Plan, field: FieldKey): PlanChange =>
  field === 'pickup' || !validPoint(plan.destination) ? { field: 'destination' } : toPrice;

/** No two positions of a phone are the same, but nobody plans anew for the width of a street. */
const isSameDoor = (one: Point, other: Point) =>
  Math.abs(one.lat - other.lat) < 0.001 && Math.abs(one.lng - other.lng) < 0.001;

/**
 * The phone found where the rider is. Only a rider who asks for it (`wanted`) has a chosen pickup replaced. Whoever is
 * past the places stays there, with new prices.
 */
export function locatePickup(plan: Plan, pickup: Point, { wanted = false } = {}): PlanChange {
  const { step, autoQuote } = plan;
  if (plan.pickup && !wanted && (!plan.pickupLocated || isSameDoor(plan.pickup, pickup))) return {};
  const priced = isPriced(plan);
  return changeRoute(plan, {
    pickup,
    pickupLocated: true,
    step: step === 'review' ? 'ride' : step,
    autoQuote: autoQuote || priced,
  });
}

/** Nobody knows any more where the rider is: whoever saw a price chooses the pickup first, others stay where they are. */
export const losePickup = (plan: Plan): PlanChange =>
  changeRoute(plan, {
    pickup: null,
    pickupLocated: false,
    ...(isPriced(plan) ? { field: 'pickup' } : { step: plan.step }),
  });

export function addStop(plan: Plan): PlanChange {
  if (plan.stops.length >= mostStops) return {};
  return changeRoute(plan, { stops: [...plan.stops, null], field: stopField(plan.stops.length) });
}

/** Later stops move up, so what was typed no longer belongs to its field. */
export const removeStop = (plan: Plan, index: number): PlanChange =>
  changeRoute(plan, {
    stops: plan.stops.filter((_, at) => at !== index),
    drafts: {},
    field: plan.field && 'destination',
  });

export const swapRoute = (plan: Plan): PlanChange =>
  changeRoute(plan, { ...choosePickup(plan, plan.destination), destination: plan.pickup });

/** One step back; from the places the plan closes. */
export function stepBack({ step, field }: Plan): PlanChange {
  if (field || step === 'locations') return { open: false };
  return step === 'review' ? { step: 'ride' } : { step: 'locations', field: 'destination' };
}

/** Where an earlier ride went, if that can be a destination now; without an address it needs a name. */
export const destinationOf = ({ dropoff_lat, dropoff_lng, dropoff_address }: Job, unnamed = '') =>
  placeAt(dropoff_lat, dropoff_lng, dropoff_address, unnamed);
