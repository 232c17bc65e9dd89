/*
 * Builds fixed sample data around one frozen instant, from places and ride tiers up to a priced
 * plan, the props of a step and two account states. The builders take a patch, so a test names
 * only what differs from the sample. Order matters: the priced plan calls quoteOf while the module
 * loads, and quoteOf reads the tiers and the instant, so these must be defined first.
 */
import type { Point } from '../../core/records/trip';
import type { RideTier, RideTierCode } from '../../trip/rideCatalogue';
import { type RiderEstimate, validateRiderEstimate } from '../payments/riderEstimate';
import type { RiderSecurity } from '../security/riderEligibility';
import { emptyPlan, type Plan, type PlanChange } from './plan';
import type { Offer } from './rideQuote';
import type { StepProps } from './step';

// A rider's plan and what the service offers, for tests and pictures.

export const sandton: Point = { lat: -26.1076, lng: 28.0567, address: '135 Rivonia Road, Sandton' };
export const rosebank: Point = { lat: -26.1458, lng: 28.0416, address: 'Rosebank Mall, Johannesburg' };
export const soweto: Point = { lat: -26.2362, lng: 27.9083, address: 'Vilakazi Street, Soweto' };

/**
 * Code, shown name and the most passengers the tier takes.
 */
const seats: [RideTierCode, string, number][] = [
  ['ECONOMY', 'Economy', 2],
  ['COMFORT', 'Comfort', 3],
  ['PREMIUM', 'Luxury', 3],
  ['XL', 'XL', 6],
  ['XXL', 'XXL', 8],
  ['XL_LUXURY', 'XL Luxury', 6],
  ['XXL_LUXURY', 'XXL Luxury', 8],
  ['BAKKIE', 'Bakkie Passenger', 3],
];
export const tiers: RideTier[] = seats.map(([code, name, max_passengers]) => ({
  code,
  name,
  max_passengers,
  service_code: 'RIDE',
  bookable: true,
}));

export const offer: Offer = {
  tiers,
  tiersCurrent: true,
  womenRides: true,
  policy: { enabled: true, minimum_lead_minutes: 30, maximum_advance_days: 30 },
};

/**
 * This is 10:00 in Johannesburg, the time zone of the sample accounts.
 */
export const now = Date.parse('2027-03-01T08:00:00Z');

/**
 * The patch is typed as a bare object, so the compiler also accepts values that an estimate would
 * not allow, and judging them is left to the validator.
 */
export const quoteOf = (change: object = {}): RiderEstimate => {
  // The parts add up: 7000 + 500 + 0 + 0 + 1150 = 8650, and the surcharge of 2000 makes 10650. A
  // patch to one part does not recompute the totals. The quote expires five minutes after the
  // sample instant.
  const quote = {
    id: 'q1',
    expires_at: new Date(now + 300_000).toISOString(),
    service_code: 'RIDE',
    vehicle_tier_code: 'COMFORT',
    passenger_count: 2,
    standard_total_cents: 8650,
    priority_total_cents: 10650,
    standard_available: true,
    priority_available: true,
    standard_estimated_wait_seconds: 240,
    distance_meters: 6400,
    duration_seconds: 1080,
    transport_fare_cents: 7000,
    booking_fee_cents: 500,
    fuel_adjustment_cents: 0,
    estimated_tolls_cents: 0,
    vat_cents: 1150,
    priority_surcharge_cents: 2000,
    ...change,
  };
  // Looked up after the patch, so a quote changed to 'XL' is checked against the XL tier. A code
  // that is not in the list passes undefined to the validator.
  const tier = tiers.find(({ code }) => code === quote.vehicle_tier_code);
  return validateRiderEstimate(quote, tier, quote.passenger_count);
};

/** From Sandton to Rosebank in a Comfort, priced and ready to be requested. */
export const pricedPlan: Plan = {
  ...emptyPlan,
  pickup: sandton,
  destination: rosebank,
  tierCode: 'COMFORT',
  passengersConfirmed: true,
  quote: quoteOf(),
  open: true,
  step: 'review',
};

const nothing = () => undefined;
/** What a step of the plan is drawn from. */
export const stepOf = (change: PlanChange = {}): StepProps => ({
  plan: { ...pricedPlan, ...change },
  offer,
  // The clock stands still, so the sample quote does not run out during a slow test.
  serverNow: () => now,
  busy: false,
  locked: false,
  error: '',
  standing: '',
  onBack: nothing,
  onLater: nothing,
  onChange: nothing,
});

/** An account that may book, and one whose rider has to prove who they are before a ride at night. */
export const cleared: RiderSecurity = {
  ok: true,
  enforced: true,
  policy_version: 'VURO_RIDER_SECURITY_2',
  service_timezone: 'Africa/Johannesburg',
  completed_rides: 1,
  qualifying_driver_confirmations: 0,
  is_system_verified: false,
  verified_identity: false,
  booking_allowed: true,
  milestone_required: false,
  night_pickup: false,
  night_booking_cleared: false,
  night_verification_required: false,
  verification_required: false,
  id_review_status: 'NOT_SUBMITTED',
};
/**
 * Only the fields that differ are overridden; the completed ride and the unsubmitted ID review
 * carry over.
 */
export const held = {
  ...cleared,
  booking_allowed: false,
  night_pickup: true,
  night_verification_required: true,
  verification_required: true,
};
