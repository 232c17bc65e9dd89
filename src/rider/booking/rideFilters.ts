/*
 * Turns a chosen filter or home service into a change to the plan, and holds the rules for which
 * options go together. The functions return only the fields that change and leave the merging to
 * their caller. A change that does something starts from `dropQuote`, because the price was given
 * for a different ride, and the fields written after that spread win. `applySpecial` passes Women
 * rides on to `applyWomen`, and `chooseRideService` shares the sharing rules with
 * `toggleRideShare`.
 */
import { type RideTier, tierPassengersAllowed } from '../../trip/rideCatalogue';
import type { ServiceId } from '../home/homeServices';
import { dropQuote, type Plan, type PlanChange, type WomenRide } from './plan';
import {
  bakkieSelected,
  firstGroup,
  firstLuxury,
  firstStandard,
  womenCategory,
  womenRides,
} from './rideChoice';
import { familyShare, noSeats, womenUnavailable } from './rideQuote';

// Each gives the change, or refuses with an error whose text says what stands in the way. A refusal changes nothing.

export type SpecialRide = 'ASSISTED' | 'BAKKIE' | WomenRide;
type Offered = { tiers: readonly RideTier[]; womenRides: boolean };

export function applySpecial(plan: Plan, kind: SpecialRide, offer: Offered): PlanChange {
  if (kind === 'ASSISTED') {
    if (plan.rideShare) refuse(assistedOrShare);
    // Once `assisted` is set the bakkie no longer counts as selected, and the standard list that
    // applies instead doesn't contain it, so the plan would hold a category it can't book.
    if (bakkieSelected(plan)) refuse('Choose a standard passenger category before applying Assisted.');
    return { ...dropQuote(plan), assisted: true, women: null };
  }
  if (kind === 'BAKKIE') {
    if (plan.rideShare) {
      refuse('Bakkie Passenger is not combined with Ride Share in this flow. Turn off Share first.');
    }
    if (plan.women || plan.assisted) refuse('Clear Women or Assisted before choosing Bakkie Passenger.');
    if (plan.luxuryOnly || plan.groupRideOnly) {
      refuse('Clear Luxury or Ride together before choosing Bakkie Passenger.');
    }
    const bakkie = offer.tiers.find((tier) => tier.code === 'BAKKIE');
    if (!tierPassengersAllowed(bakkie, plan.passengers)) refuse(noSeats);
    // Women, Assisted, Luxury and Ride together are known to be off by now, so the category is all
    // there is to set.
    return { ...dropQuote(plan), tierCode: 'BAKKIE' };
  }
  return applyWomen(plan, kind, offer);
}

/**
 * The checks run in order and the first obstacle is the one reported. `seats` is the Women ride's
 * own limit: three passengers are refused for Women+, whose limit is two.
 */
function applyWomen(plan: Plan, kind: WomenRide, offer: Offered): PlanChange {
  const { label, tier, seats } = womenRides[kind];
  if (plan.luxuryOnly) {
    refuse('Women+ and Women++ use Economy or Comfort. Clear the Luxury filter before applying Women.');
  }
  if (plan.rideShare) {
    refuse('Ride Share cannot be combined with Women rides yet. Turn off Ride Share first.');
  }
  if (!offer.womenRides) refuse(womenUnavailable);
  if (plan.passengers > seats) {
    refuse(`${label} allows up to ${seats} passengers. Change the passenger count yourself first.`);
  }
  // The category is set along with the filter because `offered` allows a Women ride just that one.
  // Luxury needs no reset, having been refused above.
  return { ...dropQuote(plan), women: kind, tierCode: tier, assisted: false, groupRideOnly: false };
}

/**
 * Ends one special ride per call, Assisted before Women before the bakkie. With none on, the empty
 * change leaves the price standing.
 */
export function clearSpecial(plan: Plan, tiers: readonly RideTier[]): PlanChange {
  if (plan.assisted) return { ...dropQuote(plan), assisted: false };
  if (plan.women) return { ...dropQuote(plan), women: null };
  // The first bookable standard category takes over, or Economy by name when none is bookable.
  if (bakkieSelected(plan)) return { ...dropQuote(plan), tierCode: firstStandard(tiers) ?? 'ECONOMY' };
  return {};
}

export function toggleLuxury(plan: Plan): PlanChange {
  if (plan.women) {
    refuse(
      'Luxury cannot be combined with Women+ or Women++ because those rides use Economy or Comfort. Clear Women first.',
    );
  }
  if (bakkieSelected(plan)) refuse('Clear Bakkie Passenger before applying the Luxury filter.');
  // The category stays even if it isn't a luxury one. With Comfort chosen, `fallbackTier` finds no
  // match among the luxury categories and gives the first that is open.
  return { ...dropQuote(plan), luxuryOnly: !plan.luxuryOnly };
}

export function togglePetFriendly(plan: Plan): PlanChange {
  // Only turning it on can be refused; turning it off is possible in any plan.
  if (!plan.petFriendly && plan.rideShare) {
    refuse('Ride Share cannot be combined with Pet Friendly yet. Turn off Ride Share first.');
  }
  return { ...dropQuote(plan), petFriendly: !plan.petFriendly };
}

/** What a ride can't be and still be shared; a family's ride can't either. */
const notShared = ({ scheduled, stops, women, petFriendly, assisted }: Plan) =>
  Boolean(scheduled || stops.length || women || petFriendly || assisted);

/**
 * Going back to a ride alone comes before the checks, so it works for a scheduled plan too.
 */
export function toggleRideShare(plan: Plan): PlanChange {
  if (plan.rideShare) return { ...dropQuote(plan), rideShare: false };
  if (notShared(plan) || plan.family.id) {
    refuse(
      'Ride Share needs Leave now with no Women, Pet Friendly, Assisted, Family or extra-stop option yet. Your current choices were not changed.',
    );
  }
  return { ...dropQuote(plan), rideShare: true, queue: 'STANDARD' };
}

/** One of the home's ways to ride. */
export function chooseRideService(plan: Plan, id: ServiceId, tiers: readonly RideTier[]): PlanChange {
  const kept = { ...dropQuote(plan), tierCode: plan.tierCode };
  const { women } = plan;
  // A Women ride stays one until its rider says otherwise, so it can't become a ride in another car.
  const otherCar = id === 'together' || id === 'luxury' || (id === 'comfort' && women === 'WOMEN_PLUS');
  // Comfort is refused for Women+, which rides in an Economy, but not for Women++, which uses
  // Comfort already.
  if (women && otherCar) refuse(womenCategory(women));
  switch (id) {
    case 'share':
      if (notShared(plan)) {
        refuse(
          'Ride Share needs Leave now with no Women, Pet Friendly, Assisted or extra-stop filter yet. Your existing choices were not changed.',
        );
      }
      if (plan.family.id) refuse(familyShare);
      return { ...kept, rideShare: true, queue: 'STANDARD' };
    case 'together':
      // Luxury has to go: with both filters on, `offered` leaves out XL and XXL, which
      // `firstGroup` may pick. It looks at `bookable` and not at the passenger count.
      return {
        ...kept,
        groupRideOnly: true,
        luxuryOnly: false,
        tierCode: firstGroup(tiers) ?? plan.tierCode,
      };
    case 'assisted': {
      if (plan.rideShare) refuse(assistedOrShare);
      // Only a bakkie is swapped. Another category leaves `other` undefined and is kept, as is the
      // bakkie when no standard one is bookable.
      const other = plan.tierCode === 'BAKKIE' ? firstStandard(tiers) : undefined;
      return { ...kept, assisted: true, groupRideOnly: false, tierCode: other ?? plan.tierCode };
    }
    case 'comfort': {
      // When Comfort is closed the category stays, but the two filters are cleared all the same.
      const open = tiers.some((tier) => tier.code === 'COMFORT' && tier.bookable);
      const tierCode = open ? 'COMFORT' : plan.tierCode;
      return { ...kept, luxuryOnly: false, groupRideOnly: false, tierCode };
    }
    case 'luxury':
      return {
        ...kept,
        luxuryOnly: true,
        groupRideOnly: false,
        tierCode: firstLuxury(tiers) ?? plan.tierCode,
      };
    default:
      return {};
  }
}

const assistedOrShare = 'Assisted cannot be combined with Ride Share yet. Turn off Share first.';

function refuse(text: string): never {
  throw new Error(text);
}
