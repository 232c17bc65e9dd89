import { courierFlowEnabled, courierOfferReady } from './access';
import { courierFareValid } from './fare';
import { type CourierForm, courierFormBody } from './form';
import { type CourierPreview, courierPreviewMatches, courierQuoteMatches } from './quote';
import { sampleFare } from './sampleFare';

const { return_terms: back } = sampleFare;

test('a fare that adds up is one; each amount that is a cent off makes it none', () => {
  expect(courierFareValid(sampleFare)).toBe(true);
  const amounts = (record: object) => Object.entries(record).filter(([, value]) => typeof value === 'number');
  for (const [key, value] of amounts(sampleFare)) {
    expect([key, courierFareValid({ ...sampleFare, [key]: value + 1 })]).toEqual([key, false]);
  }
  for (const [key, value] of amounts(back)) {
    const fare = { ...sampleFare, return_terms: { ...back, [key]: value - 1 } };
    expect([key, courierFareValid(fare)]).toEqual([key, false]);
  }
});

/** A fare whose amounts all follow from these two. */
function fareOf(transport: number, returnFee: number) {
  const commission = Math.round(transport / 10);
  const all = Math.round((transport + returnFee) / 10);
  return {
    ...sampleFare,
    transport_fare_cents: transport,
    commission_cents: commission,
    driver_gross_earnings_cents: transport - commission,
    total_cents: transport + 500,
    return_terms: {
      ...back,
      return_fee_cents: returnFee,
      original_delivery_total_cents: transport + 500,
      total_with_return_cents: transport + 500 + returnFee,
      total_commission_cents: all,
      return_commission_cents: all - commission,
      return_driver_earnings_cents: returnFee - all + commission,
      total_driver_earnings_cents: transport + returnFee - all,
    },
  };
}

test.each<[string, unknown, boolean]>([
  ['half a cent of commission rounds up', fareOf(105, 300), true],
  ['less than half rounds down', fareOf(104, 300), true],
  ['a return has its price', fareOf(105, 0), false],
  ['the highest total', fareOf(99_000_000, 999_500), true],
  ['a cent above it', fareOf(99_000_000, 999_501), false],
  ['cents come whole', fareOf(105.5, 300), false],
  ['an amount in words', { ...sampleFare, total_cents: '605' }, false],
  ['no return terms', { ...sampleFare, return_terms: undefined }, false],
  ['other return terms', { ...sampleFare, return_terms: { ...back, consent_version: 'V2' } }, false],
  ['no fare', null, false],
])('%s', (_, fare, valid) => expect(courierFareValid(fare)).toBe(valid));

const requestId = '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b11';
const form: CourierForm = {
  tier: 'CAR_COURIER',
  payer: 'SENDER',
  passengers: 1,
  pickup: { lat: -33.9, lng: 18.4, address: ' 1 Long Street ' },
  destination: { lat: -33.8, lng: 18.5, address: '2 Short Street' },
  sender: ' Thandi ',
  senderPhone: ' +27 (82) 555-0101 ',
  recipient: 'Jo',
  recipientPhone: '+12345678',
  description: 'A sealed box of books',
  weight: '1000',
};

test('a request for a price carries what was typed, tidied', () => {
  expect(courierFormBody(form, requestId)).toMatchObject({
    pickup_address: '1 Long Street',
    dropoff_lat: -33.8,
    sender_name: 'Thandi',
    sender_phone: '+27825550101',
    total_weight_grams: 1000,
  });
});

const payer = 'Choose who will pay cash: sender or recipient.';
const places = 'Choose both locations on the map or from the address suggestions.';
const passengers = 'Check the accompanying passenger count.';
const names = 'Enter the sender and recipient names.';
const phones = 'Use phone numbers with a country code, for example +27.';
const parcel = 'Describe the sealed parcel.';
const weight = 'The current Courier test limit is one parcel weighing 1–1000 grams.';
test.each<[Partial<CourierForm>, string]>([
  [{ payer: null, pickup: null, weight: '' }, payer],
  [{ destination: null }, places],
  [{ pickup: { lat: 91, lng: 18, address: '1 Long Street' } }, places],
  [{ pickup: { lat: -33, lng: 18, address: ' 12 ' } }, places],
  [{ tier: 'SCOOTER_COURIER' }, passengers],
  [{ passengers: 2 }, passengers],
  [{ sender: ' T ' }, names],
  [{ recipient: 'Jo\tNkosi' }, names],
  [{ recipient: 'Jo Nkosi\n' }, names],
  [{ senderPhone: '082 555 0101' }, phones],
  [{ senderPhone: '+0825550101' }, phones],
  [{ recipientPhone: '+1234567' }, phones],
  [{ description: ' a ' }, parcel],
  ...['', '0', '1001', '10000', '5.5', ' 500'].map((grams): [Partial<CourierForm>, string] => [
    { weight: grams },
    weight,
  ]),
])('%j asks: %s', (change, message) => {
  expect(() => courierFormBody({ ...form, ...change }, requestId)).toThrow(message);
});

const body = courierFormBody(form, requestId);
const preview: CourierPreview = {
  id: '0d9c7f0e-8a51-4c39-9d5e-3f1f0a6f2b12',
  request_id: requestId,
  vehicle_tier_code: 'CAR_COURIER',
  cash_payer: 'SENDER',
  accompanying_passengers: 1,
  fare: sampleFare,
  expires_at: '2027-01-01T10:00:00Z',
};

test.each<[string, object, boolean]>([
  ['what was asked for', {}, true],
  ['another request', { request_id: preview.id }, false],
  ['another payer', { cash_payer: 'RECIPIENT' }, false],
  ['a fare that does not add up', { fare: { ...sampleFare, total_cents: 606 } }, false],
  ['no end', { expires_at: 'soon' }, false],
])('a price for %s', (_, change, matches) => {
  expect(courierPreviewMatches({ ...preview, ...change }, body)).toBe(matches);
});

test.each<[string, object, boolean]>([
  ['the price as it was seen', {}, true],
  ['the same in another order', { fare: Object.fromEntries(Object.entries(sampleFare).reverse()) }, true],
  ['the same instant, written otherwise', { expires_at: '2027-01-01T12:00:00+02:00' }, true],
  ['another return fee', { fare: fareOf(105, 310) }, false],
  ['a second more', { expires_at: '2027-01-01T10:00:01Z' }, false],
  ['a price that may still change', { price_locked: false }, false],
  ['the price of another preview', { preview_id: requestId }, false],
])('a fixed quote with %s', (_, change, matches) => {
  const quote = {
    ...preview,
    id: requestId,
    preview_id: preview.id,
    consent_version: back.consent_version,
    price_locked: true,
    pricing_policy: 'FIXED_BEFORE_PICKUP',
    ...change,
  };
  expect(courierQuoteMatches(quote, preview)).toBe(matches);
});

test('a driver can accept an offer only with its own details and the whole service switched on', () => {
  const on = {
    ok: true,
    courier_bookings_enabled: true,
    courier_completion_enabled: true,
    courier_payments_enabled: true,
  };
  const details = { offer_id: 'o1', fare: sampleFare, details: {} };
  expect(courierOfferReady('o1', details, on)).toBe(true);
  expect(courierOfferReady('o2', details, on)).toBe(false);
  expect(courierOfferReady('o1', null, on)).toBe(false);
  for (const key of Object.keys(on)) expect(courierFlowEnabled({ ...on, [key]: undefined })).toBe(false);
});
