import { type RideTier, type RideTierCode, tierPassengersAllowed } from '../../trip/rideCatalogue';
import type { Plan } from './plan';

const luxury: readonly RideTierCode[] = ['PREMIUM', 'XL_LUXURY', 'XXL_LUXURY'];
const group: readonly RideTierCode[] = ['XL', 'XXL', 'XL_LUXURY', 'XXL_LUXURY'];
/** All but the bakkie, which is only offered when it is asked for. */
const standard: readonly RideTierCode[] = ['ECONOMY', 'COMFORT', 'PREMIUM', ...group];

export const womenRides = {
  WOMEN_PLUS: { label: 'Women+', tier: 'ECONOMY', tierName: 'Economy', seats: 2 },
  WOMEN_PLUS_PLUS: { label: 'Women++', tier: 'COMFORT', tierName: 'Comfort', seats: 3 },
} as const;

export const womenCategory = (women: keyof typeof womenRides) =>
  `${womenRides[women].label} uses ${womenRides[women].tierName}. Clear the Women filter to choose another category.`;

type Choice = Pick<
  Plan,
  | 'tierCode'
  | 'passengers'
  | 'women'
  | 'assisted'
  | 'petFriendly'
  | 'rideShare'
  | 'luxuryOnly'
  | 'groupRideOnly'
>;

export const bakkieSelected = ({ tierCode, women, assisted }: Choice) =>
  tierCode === 'BAKKIE' && !women && !assisted;

function offered(choice: Choice): readonly RideTierCode[] {
  if (bakkieSelected(choice)) return ['BAKKIE'];
  if (choice.women) return [womenRides[choice.women].tier];
  if (choice.groupRideOnly) return choice.luxuryOnly ? group.filter((code) => luxury.includes(code)) : group;
  return choice.luxuryOnly ? luxury : standard;
}

/** The categories that fit the passengers and the filters; some of them may not be bookable now. */
export function eligibleTiers(choice: Choice, tiers: readonly RideTier[]): RideTier[] {
  const codes = offered(choice);
  return tiers.filter((tier) => codes.includes(tier.code) && choice.passengers <= tier.max_passengers);
}

/** The chosen category where it can be booked, else the first that can. */
export function fallbackTier(choice: Choice, tiers: readonly RideTier[]): RideTier | undefined {
  const open = eligibleTiers(choice, tiers).filter((tier) => tierPassengersAllowed(tier, choice.passengers));
  return open.find((tier) => tier.code === choice.tierCode) ?? open[0];
}

/** The chosen category can be booked as it is. */
export const tierEligible = (choice: Choice, tiers: readonly RideTier[]) =>
  fallbackTier(choice, tiers)?.code === choice.tierCode;

const firstOpen = (codes: readonly RideTierCode[], tiers: readonly RideTier[]) =>
  tiers.find((tier) => tier.bookable && codes.includes(tier.code))?.code;
export const firstStandard = (tiers: readonly RideTier[]) => firstOpen(standard, tiers);
export const firstLuxury = (tiers: readonly RideTier[]) => firstOpen(luxury, tiers);
export const firstGroup = (tiers: readonly RideTier[]) => firstOpen(group, tiers);

/** What a category's card says about the filters that brought it up. */
export function modifierOf(choice: Choice, code: RideTierCode): string | undefined {
  const { women } = choice;
  if (women && womenRides[women].tier === code) return womenRides[women].label;
  if (choice.assisted) return 'Assisted · CARE-capable Driver';
  if (choice.rideShare) return 'Ride Share -30%';
  if (choice.petFriendly) return 'Pet Friendly +R20';
  if (choice.luxuryOnly) return 'Luxury';
  if (choice.groupRideOnly) return 'Ride together';
  return bakkieSelected(choice) ? 'Bakkie Passenger' : undefined;
}

/** The same on the review page. */
export function reviewModifierOf({ women, assisted, groupRideOnly }: Choice): string | undefined {
  if (women) return `${womenRides[women].label} · women-only matching`;
  if (assisted) return 'Assisted · CARE-capable Driver';
  return groupRideOnly ? 'Ride together' : undefined;
}
