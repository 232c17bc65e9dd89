import type { WalletCard } from '../cards/savedCards';

/** The terms of the one charge to a saved card that is made once a driver accepts. */
export const PAYSTACK_TRIP_CONSENT_VERSION = 'VURO_TRIP_CHARGE_ON_ACCEPT_1';
/** The terms of the one further charge when the final fare is higher than what was paid. */
export const PAYSTACK_FINAL_ADJUSTMENT_CONSENT_VERSION = 'VURO_TRIP_FARE_ADJUSTMENT_1';

/** How one ride will be paid. */
export type RidePayment = {
  method: 'CASH' | 'CARD';
  cardId: string | null;
  /** The rider agreed to this ride's charge. */
  accepted: boolean;
  brand?: string;
  last4?: string;
};

export const cashRidePayment = (): RidePayment => ({ method: 'CASH', cardId: null, accepted: false });

/** By card, without saying which: the rider chooses it before the ride is ordered. */
export const anyCardPayment = (): RidePayment => ({ ...cashRidePayment(), method: 'CARD' });

/** A card is agreed to each time that it is chosen. */
export const cardRidePayment = ({ id, brand, last4 }: WalletCard): RidePayment => ({
  method: 'CARD',
  cardId: id,
  accepted: false,
  brand,
  last4,
});

/** The page with all ways to pay writes "Visa", the planner "VISA". */
const brands: Readonly<Record<string, string>> = { VISA: 'VISA', MASTERCARD: 'Mastercard' };
export const paymentBrand = (brand: string) => (brand === 'VISA' ? 'Visa' : (brands[brand] ?? 'Card'));

export function ridePaymentLabel({ method, brand = '', last4 }: RidePayment): string {
  if (method !== 'CARD') return 'Cash';
  return last4 ? `${brands[brand] ?? 'Card'} •••• ${last4}` : 'Card';
}
