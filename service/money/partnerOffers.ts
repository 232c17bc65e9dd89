/*
 * Joins a fixed list of offers with the vouchers that drivers have taken from it. offersFor copies
 * the list and adds shared terms, an expiry and the driver's own voucher code where one was
 * issued. issueVoucher stores the voucher that offersFor later finds, so both build the table's
 * key with keyOf.
 */
import { randomBytes } from 'node:crypto';
import { now, timestamp } from '../core/clock.ts';
import { Refusal } from '../core/refusal.ts';
import { table } from '../core/store.ts';
import type { User } from '../world.ts';

// What other businesses offer to drivers.

const terms = 'One per driver. Not exchangeable for cash. The partner may ask to see your driver profile.';
const everyone = 'For every active VURO driver.';

/**
 * The redemption method goes with the extra field: CODE has a shared_code, WEBSITE a website_url,
 * and VOUCHER neither, as its code is made for each driver. An id is part of a voucher's key, so
 * changing it cuts drivers off from vouchers they hold. An unavailable_reason closes an offer by
 * being there, whatever it says.
 */
const offers = [
  {
    id: '6f0d5a52-5b0e-4c39-9d6a-0c3b1c9e7a01',
    title: 'A free car wash',
    partner_name: 'Blink Car Wash',
    industry: 'Car care',
    redemption_method: 'VOUCHER',
    saving_text: 'Save R90',
    description: 'An outside wash and a vacuumed cabin, any day before noon.',
    branch_address: '210 Francis Baard Street, Hatfield',
    branch_lat: -25.7466,
    branch_lng: 28.2312,
  },
  {
    id: '6f0d5a52-5b0e-4c39-9d6a-0c3b1c9e7a02',
    title: 'Breakfast on the house',
    partner_name: 'Gogo’s Kitchen',
    industry: 'Food',
    redemption_method: 'VOUCHER',
    saving_text: 'Save R60',
    description: 'Porridge or eggs, with coffee.',
    unavailable_reason: 'All vouchers have been given out.',
  },
  {
    id: '6f0d5a52-5b0e-4c39-9d6a-0c3b1c9e7a03',
    title: '15% off tyres',
    partner_name: 'Highveld Tyres',
    industry: 'Vehicle parts',
    redemption_method: 'CODE',
    shared_code: 'VURO15',
    saving_text: '15% off four new tyres',
    description: 'Fitting and balancing included.',
  },
  {
    id: '6f0d5a52-5b0e-4c39-9d6a-0c3b1c9e7a04',
    title: 'Double data for drivers',
    partner_name: 'Ubuntu Mobile',
    industry: 'Mobile',
    redemption_method: 'WEBSITE',
    website_url: 'https://ubuntu-mobile.example.com/drivers',
    saving_text: '10 GB for the price of 5',
    description: 'For a new or an existing number.',
  },
  {
    id: '6f0d5a52-5b0e-4c39-9d6a-0c3b1c9e7a05',
    title: 'A check-up for R150',
    partner_name: 'Thuso Clinic',
    industry: 'Health',
    redemption_method: 'CODE',
    shared_code: 'DRIVEWELL',
    saving_text: 'Save R200',
    description: 'Eyes, blood pressure and sugar, in half an hour.',
  },
];

/** By driver and offer. */
const vouchers = table<{ code: string; issued_at: string }>('vouchers');
const keyOf = (driver: User, offer: string) => `${driver.id} ${offer}`;

export function offersFor(driver: User) {
  // Until the end of next month, so that it is the same all day.
  const month = new Date(now());
  // The last millisecond of next month at UTC+2. On any day of May, by UTC, this takes 1 July
  // 00:00 UTC and goes back two hours and 1 ms, to 30 June 21:59:59.999 UTC. In December the month
  // index is 13, which Date.UTC carries over to February.
  const expires_at = timestamp(Date.UTC(month.getUTCFullYear(), month.getUTCMonth() + 2, 1) - 7_200_001);
  return {
    categories: [...new Set(offers.map(({ industry }) => industry))],
    offers: offers.map((offer) => {
      const voucher = vouchers.get(keyOf(driver, offer.id));
      return {
        ...offer,
        available: !('unavailable_reason' in offer),
        expires_at,
        eligibility_text: everyone,
        terms_text: terms,
        ...(voucher && { claimed_voucher: { voucher_code: voucher.code } }),
      };
    }),
  };
}

/** Whoever asks again gets the same one. */
export function issueVoucher(driver: User, id: string): { code: string } {
  // An offer with a shared code or a website is answered like an unknown id.
  const offer = offers.find((each) => each.id === id && each.redemption_method === 'VOUCHER');
  if (!offer) throw new Refusal(404, 'NOT_FOUND');
  const key = keyOf(driver, id);
  // Holding a voucher is looked at first: a driver who has one still gets its code after the offer
  // has closed, and only newcomers are refused.
  if (!vouchers.has(key) && 'unavailable_reason' in offer) throw new Refusal(409, 'OFFER_UNAVAILABLE');
  const { code } = vouchers.of(key, () => ({
    code: `VU-${randomBytes(4).toString('hex').toUpperCase()}`,
    issued_at: timestamp(),
  }));
  return { code };
}
