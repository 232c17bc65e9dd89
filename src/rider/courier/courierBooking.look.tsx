import { sampleFare } from '../../courier/sampleFare';
import type { Looks } from '../../ui/look/Stage';
import { CourierBookingView } from './CourierBookingView';
import { typedParcel } from './typedParcel';
import type { CourierBookingState } from './useCourierBooking';

const nothing = () => undefined;
const later = async () => undefined;
const terms = {
  id: '7a0f4a1e-3d0b-4c0e-9a6e-0d5a1f3b2c4d',
  vehicle_tier_code: 'CAR_COURIER',
  cash_payer: 'RECIPIENT',
  accompanying_passengers: 0,
  fare: sampleFare,
  expires_at: new Date(Date.now() + 600_000).toISOString(),
};
const preview = { ...terms, request_id: 'r1', expired: false };
const quote = {
  ...terms,
  preview_id: terms.id,
  consent_version: sampleFare.return_terms.consent_version,
  price_locked: true as const,
  pricing_policy: 'FIXED_BEFORE_PICKUP' as const,
};
const filled: CourierBookingState['form'] = {
  tier: 'CAR_COURIER',
  payer: 'RECIPIENT',
  passengers: 0,
  pickup: { lat: -26.2384, lng: 27.9087, address: '12 Vilakazi Street, Orlando West, Soweto' },
  destination: { lat: -26.1467, lng: 28.0418, address: 'Rosebank Mall, 50 Bath Avenue, Rosebank' },
  sender: 'Lerato Dlamini',
  senderPhone: '+27 82 123 4567',
  recipient: 'Pieter van Wyk',
  recipientPhone: '+27 83 765 4321',
  description: 'A sealed envelope with two keys',
  weight: '250',
};
const view = (changes: Partial<CourierBookingState>) => (
  <CourierBookingView
    onBack={nothing}
    booking={{
      form: filled,
      place: null,
      preview: null,
      accepted: false,
      quote: null,
      enabled: true,
      expired: false,
      bookable: false,
      checking: false,
      busy: false,
      inactive: false,
      failure: '',
      error: '',
      openPlace: nothing,
      accept: nothing,
      change: nothing,
      askPrice: later,
      savePrice: later,
      request: later,
      ...changes,
    }}
  />
);

export default {
  form: view({ form: typedParcel('nobody') }),
  refused: view({ form: typedParcel('nobody'), failure: 'Choose who will pay cash: sender or recipient.' }),
  price: view({ preview }),
  expired: view({ preview, accepted: true, expired: true }),
  saved: view({ preview, accepted: true, quote, bookable: true }),
} satisfies Looks;
