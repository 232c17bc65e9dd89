import * as v from 'valibot';
import { beginActOf, requestFor } from '../../core/act';
import { flag, itemsOf, readAnswer, text, uuid } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { isRefusal } from '../../core/apiError';
import { cardsInUse } from './cardsInUse';
import type {
  CardManagementPort,
  CardRemovalCommand,
  CardRemovalResult,
  CardSnapshot,
  WalletCard,
} from './savedCards';

/** The terms of the small payment that proves a new card, and is credited to the wallet. */
export const PAYSTACK_CARD_SETUP_CONSENT_VERSION = 'VURO_CARD_SETUP_R5_1';

type Api = Pick<ApiClient, 'request' | 'epoch' | 'session'>;

const brands: Readonly<Record<string, WalletCard['brand']>> = {
  VISA: 'VISA',
  MASTERCARD: 'MASTERCARD',
  MASTERCARDDEBIT: 'MASTERCARD',
  AMERICANEXPRESS: 'AMEX',
  AMEX: 'AMEX',
};

// Whatever else the service says about a card is dropped here.
const cardSchema = v.pipe(
  v.object({
    id: uuid,
    last4: v.pipe(v.string(), v.regex(/^\d{4}$/)),
    brand: v.string(),
    reusable: v.boolean(),
    active: v.boolean(),
  }),
  v.transform(
    ({ id, last4, brand, reusable, active }): WalletCard => ({
      id,
      last4,
      brand: brands[brand.toUpperCase().replace(/[^A-Z]/g, '')] ?? 'OTHER',
      isDefault: false,
      ...(reusable && active ? null : { expired: true }),
    }),
  ),
);
const walletCard = (card: unknown) => readAnswer(cardSchema, card, () => new Error('Invalid saved card'));

export const cardOperation = v.object({
  id: v.string(),
  purpose: text,
  state: text,
  /** Where the rider goes on, while it is up to the rider. */
  checkout_url: text,
  reference: text,
  created_at: text,
});

const billingSchema = v.object({
  ok: v.literal(true),
  provider: v.literal('PAYSTACK'),
  environment: v.literal('live'),
  wallet_credit_cents: v.pipe(
    v.nullable(v.union([v.number(), v.pipe(v.string(), v.regex(/^-?\d+$/))])),
    v.transform(Number),
    v.safeInteger(),
  ),
  cards: v.array(v.unknown()),
  operations: v.pipe(v.array(v.unknown()), itemsOf(cardOperation)),
});

/**
 * The rider's saved cards and what was begun with them. One odd card fails them all: a card that is merely left out
 * would pass for removed.
 */
export async function readPaystackBilling(api: Pick<ApiClient, 'request'>) {
  const answer = await api.request('/v1/paystack/live/billing');
  const billing = readAnswer(billingSchema, answer, () => new Error('Saved payment methods are unavailable'));
  return { ...billing, cards: billing.cards.map(walletCard) };
}
export type PaystackBilling = Awaited<ReturnType<typeof readPaystackBilling>>;

/** The newest attempt to save a card; one without a time counts as the oldest. */
export function latestCardSetupOperation({ operations }: Pick<PaystackBilling, 'operations'>) {
  const begun = (at: string | null | undefined) => Date.parse(at ?? '') || 0;
  return operations
    .filter(({ purpose }) => purpose === 'CARD_SETUP')
    .sort((a, b) => begun(b.created_at) - begun(a.created_at))[0];
}

const healthSchema = v.looseObject({
  ok: v.literal(true),
  card_contract: v.literal('VURO_PAYSTACK_LIVE_RIDER_CARD_SETUP_1'),
  environment: v.literal('live'),
  setup_amount_cents: v.literal(500),
  currency: v.literal('ZAR'),
  terms_version: v.literal(PAYSTACK_CARD_SETUP_CONSENT_VERSION),
  setup_credit_recorded_cents: v.literal(500),
  /** Only true lets a rider begin. */
  rider_card_setup_initialization_enabled: flag,
});

/** Whether cards can be saved now, under the terms that this app shows. */
export const readPaystackLiveRiderCardHealth = async (api: Pick<ApiClient, 'request'>) =>
  readAnswer(
    healthSchema,
    await api.request('/health/paystack-live-rider-card'),
    () => new Error('Live card setup is unavailable'),
  );

/** A number for this set of cards, whatever their order (FNV-1a, without the sign). */
function revisionFor(cards: readonly WalletCard[]): number {
  const list = cards.map(({ id, last4 }) => `${id}:${last4}`).sort();
  let hash = 2166136261;
  for (const character of list.join('|')) hash = Math.imul(hash ^ character.charCodeAt(0), 16777619);
  return hash & 0x7fffffff;
}

/** Removals without an answer. A late one may still arrive and take the cards. */
const unanswered = new Set<string>();

/** The rider's cards at the card service, which knows neither defaults nor refills. */
export function createPaystackCardManagementPort(api: Api, owner: string): CardManagementPort {
  async function read(): Promise<CardSnapshot> {
    const act = beginActOf(api, owner);
    const { cards } = await readPaystackBilling(api);
    act.check();
    const autoRefill = { enabled: false, cardId: null, inFlight: null };
    return { owner, revision: revisionFor(cards), connected: true, cards, autoRefill };
  }

  /** Gives the cards that the service will not remove; the others go. */
  async function removeEach(cardIds: readonly string[]) {
    const refused: string[] = [];
    for (const id of cardIds) {
      const path = `/v1/paystack/live/cards/${encodeURIComponent(id)}`;
      await requestFor(api, owner, path, 'DELETE', {}).catch((error) => {
        if (!isRefusal(error)) throw error;
        refused.push(id);
      });
    }
    return refused;
  }

  const left = ({ cardIds }: CardRemovalCommand, { cards }: CardSnapshot) =>
    cardIds.filter((id) => cards.some((card) => card.id === id));

  function resultFor(
    command: CardRemovalCommand,
    snapshot: CardSnapshot,
    refused: readonly string[] = [],
  ): CardRemovalResult {
    const staying = left(command, snapshot);
    const over = staying.length === command.cardIds.length || staying.every((id) => refused.includes(id));
    return { ...command, status: staying.length === 0 ? 'REMOVED' : over ? 'FAILED' : 'PENDING', snapshot };
  }

  return {
    read,
    inUse: () => cardsInUse(api, owner),
    async remove(command) {
      unanswered.add(command.requestId);
      const refused = await removeEach(command.cardIds);
      unanswered.delete(command.requestId);
      return resultFor(command, await read(), refused);
    },
    /**
     * Goes on with a removal that nothing else would settle: it stopped half way, or the list has changed since. One
     * without an answer is sent again: nobody may read that their cards stay, and lose them later.
     */
    async status(command) {
      const snapshot = await read();
      const result = resultFor(command, snapshot);
      const isSettled =
        result.status === 'REMOVED' ||
        (result.status === 'FAILED' &&
          snapshot.revision === command.expectedRevision &&
          !unanswered.has(command.requestId));
      if (isSettled) return result;
      const refused = await removeEach(left(command, snapshot)).catch(() => null);
      if (refused) unanswered.delete(command.requestId);
      const now = resultFor(command, await read(), refused ?? []);
      return refused || now.status === 'REMOVED' ? now : { ...now, status: 'PENDING' };
    },
  };
}
