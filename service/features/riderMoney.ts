import { minValue, number, object, pipe, safeInteger, string } from 'valibot';
import { button, type Desk } from '../console.ts';
import { read } from '../core/read.ts';
import { route } from '../core/router.ts';
import { checkSetup, setupCents, setupsOf, setupTerms, showSetup, startSetup } from '../money/cardSetup.ts';
import { cardsOf, removeCard } from '../money/cards.ts';
import { balanceOf, entriesOf, topUp, walletOf } from '../money/ledger.ts';
import { forRiders } from '../sessions.ts';
import { accountNamed } from '../world.ts';

const TopUp = object({ email: string(), amount_cents: pipe(number(), safeInteger(), minValue(1)) });

// A rider's wallet and saved cards.
export const routes = [
  forRiders('GET', '/health/paystack-live-rider-card', () => ({
    card_contract: 'VURO_PAYSTACK_LIVE_RIDER_CARD_SETUP_1',
    environment: 'live',
    setup_amount_cents: setupCents,
    currency: 'ZAR',
    terms_version: setupTerms,
    setup_credit_recorded_cents: setupCents,
    rider_card_setup_initialization_enabled: true,
  })),

  forRiders('GET', '/v1/rider/wallet', ({ user, query }) => {
    const entries = entriesOf(walletOf(user));
    const from = count(query.get('offset'), 0, entries.length);
    const most = count(query.get('limit'), 100, 100);
    return {
      contract: 'VURO_RIDER_WALLET_READ_1',
      read_only: true,
      wallet: {
        wallet_type: 'RIDER',
        currency: 'ZAR',
        owner_user_id: user.id,
        balance_cents: balanceOf(walletOf(user)),
      },
      recent_ledger: entries
        .slice(from, from + most)
        .map(({ id, entry_type, description, created_at, amount_cents }) => ({
          id,
          entry_type,
          description,
          created_at,
          amount_cents,
        })),
    };
  }),

  forRiders('GET', '/v1/paystack/live/billing', ({ user, origin }) => ({
    provider: 'PAYSTACK',
    environment: 'live',
    wallet_credit_cents: balanceOf(walletOf(user)),
    cards: cardsOf(user).map(({ id, last4, brand, expired = false }) => ({
      id,
      last4,
      brand,
      active: !expired,
      reusable: true,
    })),
    operations: setupsOf(user).map((setup) => showSetup(setup, origin)),
  })),

  forRiders('DELETE', '/v1/paystack/live/cards/:id', ({ user, params }) => {
    removeCard(user, params.id);
    return {};
  }),

  forRiders('POST', '/v1/rider/paystack/live/card-setup', ({ user, json, origin }) => ({
    operation: showSetup(startSetup(user, json), origin),
  })),
  forRiders('POST', '/v1/rider/paystack/live/card-setup/:id/check', ({ user, params, origin }) => ({
    operation: showSetup(checkSetup(user, params.id), origin),
  })),

  // Nobody can add money in the app.
  route('POST', '/local/top-ups', ({ json }) => {
    const { email, amount_cents } = read(TopUp, json);
    topUp(accountNamed(email, 'RIDER'), amount_cents);
    return {};
  }),
];

export const desk: Desk = {
  switches: ({ role, email }) =>
    role === 'RIDER'
      ? [button('Add R500 to the wallet', '/local/top-ups', { email, amount_cents: 50_000 })]
      : [],
};

const count = (text: string | null, otherwise: number, most: number) =>
  Math.min(Math.max(Math.trunc(Number(text ?? otherwise)) || 0, 0), most);
