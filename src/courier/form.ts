import * as v from 'valibot';
import { uuid } from '../core/answers';
import { type Point, validPoint } from '../core/records/trip';

/** The vehicles in the order in which they are offered. */
export const courierTierNames = {
  SCOOTER_COURIER: 'Scooter Courier',
  CAR_COURIER: 'Car Courier',
  BAKKIE_COURIER: 'Bakkie Courier',
} as const;
export type CourierTierCode = keyof typeof courierTierNames;
export type CashPayer = 'SENDER' | 'RECIPIENT';

const isTier = (code: unknown): code is CourierTierCode =>
  typeof code === 'string' && Object.hasOwn(courierTierNames, code);

export const courierTierLabel = (code: string | null | undefined) =>
  isTier(code) ? courierTierNames[code] : 'Courier';

/** How many people may ride along with the parcel. */
export const courierPassengerLimit = (tier: CourierTierCode) => (tier === 'SCOOTER_COURIER' ? 0 : 1);

/** The rider's form as typed. */
export type CourierForm = {
  tier: CourierTierCode;
  payer: CashPayer | null;
  passengers: number;
  pickup: Point | null;
  destination: Point | null;
  sender: string;
  senderPhone: string;
  recipient: string;
  recipientPhone: string;
  description: string;
  /** Grams */
  weight: string;
};
export type CourierFormBody = ReturnType<typeof courierFormBody>;

export const courierPointValid = (point: Point | null | undefined): point is Point =>
  validPoint(point) && hasLength(point.address, 3, 250);

/** The request for a price. Fails with what the rider has to mend first. */
export function courierFormBody(form: CourierForm, requestId: string) {
  const { tier, payer, passengers, pickup, destination } = form;
  if (!v.is(uuid, requestId) || !isTier(tier) || (payer !== 'SENDER' && payer !== 'RECIPIENT')) {
    throw new Error('Choose who will pay cash: sender or recipient.');
  }
  if (!courierPointValid(pickup) || !courierPointValid(destination)) {
    throw new Error('Choose both locations on the map or from the address suggestions.');
  }
  if (!Number.isInteger(passengers) || passengers < 0 || passengers > courierPassengerLimit(tier)) {
    throw new Error('Check the accompanying passenger count.');
  }
  if (!isLine(form.sender, 2, 100) || !isLine(form.recipient, 2, 100)) {
    throw new Error('Enter the sender and recipient names.');
  }
  const senderPhone = bareNumber(form.senderPhone);
  const recipientPhone = bareNumber(form.recipientPhone);
  if (!isInternational(senderPhone) || !isInternational(recipientPhone)) {
    throw new Error('Use phone numbers with a country code, for example +27.');
  }
  if (!isLine(form.description, 3, 500)) throw new Error('Describe the sealed parcel.');
  const grams = /^\d{1,4}$/.test(form.weight) ? Number(form.weight) : 0;
  if (grams < 1 || grams > 1000) {
    throw new Error('The current Courier test limit is one parcel weighing 1–1000 grams.');
  }
  return {
    request_id: requestId,
    cash_payer: payer,
    vehicle_tier_code: tier,
    accompanying_passengers: passengers,
    pickup_lat: pickup.lat,
    pickup_lng: pickup.lng,
    pickup_address: pickup.address.trim(),
    dropoff_lat: destination.lat,
    dropoff_lng: destination.lng,
    dropoff_address: destination.address.trim(),
    sender_name: form.sender.trim(),
    sender_phone: senderPhone,
    recipient_name: form.recipient.trim(),
    recipient_phone: recipientPhone,
    parcel_description: form.description.trim(),
    parcel_count: 1,
    total_weight_grams: grams,
  };
}

function hasLength(text: string, least: number, most: number): boolean {
  const { length } = text.trim();
  return length >= least && length <= most;
}

/** Text of one line, without tabs or other control characters anywhere. */
const isLine = (text: string, least: number, most: number) =>
  hasLength(text, least, most) && ![...text].some((character) => character < ' ' || character === '\x7f');

const bareNumber = (phone: string) => phone.replace(/[\s()-]/g, '');
const isInternational = (phone: string) => /^\+[1-9]\d{7,14}$/.test(phone);
