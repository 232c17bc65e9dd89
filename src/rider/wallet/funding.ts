import * as v from 'valibot';
import { localStore } from '../../core/localStore';
import { type CommandStore, commandStore } from '../../core/sending/command';
import { type DraftStore, draftStore } from '../../core/sending/draft';
import { walletMoney } from '../../ui/formats/money';
import { type CardSnapshot, validWalletCards, type WalletCard } from '../cards/savedCards';

export type FundingCard = WalletCard & {
  /** May add money to the wallet. */
  fundingEligible: boolean;
  /** May also be charged later, while the rider isn't there. */
  automaticChargeEligible?: boolean;
};

export type FundingLimits = {
  minimumCents: number;
  /** Null while it isn't confirmed: then nothing can be paid. */
  maximumCents: number | null;
  verified: boolean;
};

/** What the payment service offers for top-ups. */
export type FundingSetup = {
  connected: boolean;
  limits: FundingLimits;
  cards: readonly FundingCard[];
  terms: { version: string; text: string } | null;
};

export const proposedFundingSetup: FundingSetup = {
  connected: false,
  limits: { minimumCents: 5000, maximumCents: null, verified: false },
  cards: [],
  terms: null,
};

const amount = v.pipe(v.number(), v.safeInteger(), v.minValue(1));
const requestSchema = v.object({
  owner: v.string(),
  requestId: v.pipe(v.string(), v.regex(/^[\da-f-]{36}$/i)),
  amountCents: amount,
  cardId: v.pipe(v.string(), v.minLength(1), v.maxLength(160)),
  termsVersion: v.pipe(v.string(), v.minLength(1), v.maxLength(100)),
});
/** One top-up as the rider confirmed it: this amount, on this card, under these terms. */
export type FundingRequest = v.InferOutput<typeof requestSchema>;

const resultSchema = v.pipe(
  v.object({
    ...requestSchema.entries,
    currency: v.literal('ZAR'),
    status: v.picklist(['PROCESSING', 'PENDING', 'SUCCEEDED', 'FAILED']),
    /** The money is in the wallet, not only taken from the card. */
    walletPosted: v.boolean(),
    /** Nothing was paid, so that another one may be tried. */
    retryAllowed: v.boolean(),
    reference: v.optional(v.pipe(v.string(), v.maxLength(100))),
  }),
  v.check(({ status, retryAllowed }) => !retryAllowed || status === 'FAILED'),
  v.check(({ status, walletPosted }) => !walletPosted || status === 'SUCCEEDED'),
);
export type FundingResult = v.InferOutput<typeof resultSchema>;

/** The way to the payment service. */
export type FundingPort = {
  setup(): Promise<FundingSetup>;
  /** Called once for each request, after it was saved. */
  submit(request: FundingRequest): Promise<FundingResult>;
  /** Null while the top-up may still arrive. One that no longer can has FAILED. */
  status(request: FundingRequest): Promise<FundingResult | null>;
};

/** Reads an amount as people type it: R50, 50.5 or 50,50. An empty field is no mistake. */
export function parseFundingAmount(text: string): { cents: number | null; error: string } {
  const typed = text.trim().replace(/^r\s*/i, '');
  if (!typed) return { cents: null, error: '' };
  const read = /^(\d+)(?:[.,](\d{0,2}))?$/.exec(typed);
  if (!read) return { cents: null, error: 'Enter an amount with no more than two decimal places.' };
  const cents = Number(`${read[1]}${(read[2] ?? '').padEnd(2, '0')}`);
  return Number.isSafeInteger(cents)
    ? { cents, error: '' }
    : { cents: null, error: 'Enter a smaller amount.' };
}

/** Cents as they stand in a field. */
export const typedAmount = (cents: number): string => walletMoney(cents).replace(/[R,]/g, '');

export function fundingLimitsValid({ limits }: Pick<FundingSetup, 'limits'>): boolean {
  const { minimumCents, maximumCents } = limits;
  return (
    v.is(amount, minimumCents) &&
    (maximumCents === null || v.is(v.pipe(amount, v.minValue(minimumCents)), maximumCents))
  );
}

export const eligibleFundingCards = ({ cards }: Pick<FundingSetup, 'cards'>): FundingCard[] =>
  cards.filter((card) => validWalletCards([card]) && card.fundingEligible === true);

/** The cards that are left, with the default that the rider chose. */
export const cardsAfterRemoval = (
  cards: readonly FundingCard[],
  snapshot: CardSnapshot,
  removed: readonly string[],
): FundingCard[] =>
  cards
    .filter((card) => validWalletCards([card]) && !removed.includes(card.id))
    .map((card) => ({
      ...card,
      isDefault: snapshot.cards.some(({ id, isDefault }) => id === card.id && isDefault),
    }));

export function fundingCanSubmit(setup: FundingSetup, cents: number | null, cardId: string): boolean {
  const { connected, limits, terms } = setup;
  return (
    connected &&
    limits.verified &&
    fundingLimitsValid(setup) &&
    Boolean(terms?.version && terms.text) &&
    cents !== null &&
    limits.maximumCents !== null &&
    cents >= limits.minimumCents &&
    cents <= limits.maximumCents &&
    eligibleFundingCards(setup).some(({ id }) => id === cardId)
  );
}

/** What is wrong with an amount, beside the field; nothing while there is none. */
export function fundingAmountError({ limits }: FundingSetup, text: string, of: '' | 'refill ' = ''): string {
  const { cents, error } = parseFundingAmount(text);
  if (cents === null) return error;
  const { minimumCents, maximumCents, verified } = limits;
  if (cents < minimumCents)
    return `${verified ? 'Minimum' : 'Proposed minimum'} ${of}${walletMoney(minimumCents)}.`;
  return verified && maximumCents !== null && cents > maximumCents
    ? `Maximum ${of}${walletMoney(maximumCents)} for this payment setup.`
    : '';
}

/** Whether an answer is about this very top-up. */
export const matchingFundingResult = (answer: unknown, request: FundingRequest): answer is FundingResult =>
  v.is(resultSchema, answer) &&
  (['owner', 'requestId', 'amountCents', 'cardId', 'termsVersion'] as const).every(
    (field) => answer[field] === request[field],
  );

/** Paid, and in the wallet. */
export const fundingConfirmed = (result: FundingResult | null): boolean =>
  result?.status === 'SUCCEEDED' && result.walletPosted;

const draftSchema = v.object({
  amount: v.pipe(v.string(), v.maxLength(24)),
  cardId: v.pipe(v.string(), v.maxLength(160)),
});
export type FundingDraft = v.InferOutput<typeof draftSchema>;
export type FundingStore = CommandStore<FundingRequest> & DraftStore<FundingDraft>;

/** A rider's unsent form, and the one top-up that may be under way. */
export function fundingStore(owner: string, store = localStore): FundingStore {
  const key = `vuro.rider.funding.${owner}.v1`;
  const own = v.pipe(
    requestSchema,
    v.check((request) => request.owner === owner),
  );
  const texts = { unreadable: 'Invalid saved top-up', invalid: 'Invalid top-up request' };
  return {
    ...draftStore(`${key}.draft`, draftSchema, 'Invalid funding draft', store),
    ...commandStore(`${key}.pending`, own, texts, store),
  };
}
