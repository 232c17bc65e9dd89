import { object, string } from 'valibot';
import { now, timestamp } from '../core/clock.ts';
import { carryOut, outcomeOf } from '../core/commands.ts';
import { read } from '../core/read.ts';
import { table } from '../core/store.ts';
import { forRiders } from '../sessions.ts';
import type { User } from '../world.ts';

const contract = 'VURO_PROMOTIONS_1';
const path = '/v1/me/promotion-codes';
const Activation = object({ code: string() });

/** When each rider activated what. */
const activated = table<Record<string, string>>('promotion codes');

const terms = {
  terms_version: '2027-01',
  starts_at: '2026-12-01T00:00:00.000Z',
};
const offer = {
  ...terms,
  id: '6f1d0b52-3c1e-4c53-9a52-0d3b0c1f7a10',
  kind: 'OFFER',
  code: 'VURO10',
  title: 'R10 off a ride',
  summary: 'A little thank-you for riding with VURO.',
  restriction_summary: 'Once for each account',
  terms:
    'Add the code VURO10 to your account before the offer ends. Each account can add it once. It has no cash value and can’t be passed on.\n\nDiscounts on fares have not begun. Until they do, the code only waits on your account.',
};
const news = {
  ...terms,
  id: 'b0a6a1de-8f0e-4f0c-8a3e-51f2a9c0de27',
  kind: 'NEWS',
  code: null,
  title: 'Share a ride, share the fare',
  summary: 'Ride with others who go your way, and pay less for the same trip.',
  restriction_summary: null,
  terms: 'Choose a shared ride when you book. How much you save depends on who else rides along.',
};

/** Codes that nobody can activate any more, and why. */
const over = new Map([
  ['ENDED10', 'EXPIRED'],
  ['GONE10', 'ALREADY_USED'],
]);

/** What is on offer runs until the end of next month, as South Africa's clocks have it: two hours before UTC's. */
const running = <Campaign extends object>(campaign: Campaign) => {
  const today = new Date(now());
  const ends_at = timestamp(Date.UTC(today.getUTCFullYear(), today.getUTCMonth() + 2, 1, -2) - 1000);
  return { ...campaign, ends_at };
};

export const routes = [
  forRiders('GET', '/v1/me/promotions', ({ user }) => {
    const activated_at = activated.get(user.id)?.[offer.code];
    return {
      contract,
      user_id: user.id,
      server_time: timestamp(),
      catalogue_available: true,
      activation_available: true,
      booking_discount_enabled: false,
      referral_rewards_integrated: false,
      campaigns: [running(offer), running(news)],
      codes: activated_at ? [{ ...running(offer), activated_at }] : [],
    };
  }),
  forRiders('POST', `${path}/activate`, ({ user, json }) => {
    const { code } = read(Activation, json);
    return carryOut(user, contract, json, () => ({
      code,
      booking_discount_applied: false,
      ...activate(user, code),
    }));
  }),
  forRiders('GET', `${path}/requests/:id`, ({ user, params }) => outcomeOf(user, contract, params.id)),
];

function activate(user: User, code: string) {
  if (code !== offer.code) return { status: over.get(code) ?? 'INVALID', already_active: false };
  const own = activated.get(user.id) ?? {};
  const already_active = code in own;
  if (!already_active) activated.set(user.id, { ...own, [code]: timestamp() });
  return { status: 'ACTIVATED', already_active };
}
