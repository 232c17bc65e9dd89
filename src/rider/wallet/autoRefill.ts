import * as v from 'valibot';
import { uuid } from '../../core/answers';
import { shortWalletMoney } from '../../ui/formats/money';
import { cardBrand } from '../cards/savedCards';
import {
  eligibleFundingCards,
  type FundingCard,
  type FundingSetup,
  fundingAmountError,
  fundingLimitsValid,
  parseFundingAmount,
  proposedFundingSetup,
  typedAmount,
} from './funding';

/** Limits, not plans: a refill follows only from a low balance. */
export const refillFrequencies = [
  { id: 'DAY', label: 'At most once per day' },
  { id: 'SEVEN_DAYS', label: 'At most once every 7 days' },
  { id: 'THIRTY_DAYS', label: 'At most once every 30 days' },
] as const;
const frequency = v.picklist(refillFrequencies.map(({ id }) => id));
export type RefillFrequency = v.InferOutput<typeof frequency>;

const positive = v.pipe(v.number(), v.safeInteger(), v.minValue(1));
const cardId = v.pipe(v.string(), v.minLength(1), v.maxLength(160));
const version = v.pipe(v.string(), v.minLength(1), v.maxLength(100));

const settingsSchema = v.pipe(
  v.object({
    owner: v.string(),
    revision: positive,
    enabled: v.boolean(),
    /** Below this balance the card is charged. */
    thresholdCents: v.nullable(positive),
    amountCents: v.nullable(positive),
    cardId: v.nullable(cardId),
    frequency,
    /** The terms that the rider agreed to. */
    consentVersion: v.nullable(version),
  }),
  v.check(
    (on) => !on.enabled || Boolean(on.thresholdCents && on.amountCents && on.cardId && on.consentVersion),
  ),
);
/** What the settings service acts on. */
export type AutoRefillSettings = v.InferOutput<typeof settingsSchema>;

const chargeSchema = v.object({
  reference: v.pipe(v.string(), v.maxLength(100)),
  amountCents: positive,
  status: v.picklist(['PROCESSING', 'PENDING', 'FAILED']),
  retriesPaused: v.boolean(),
});
/** A refill that is under way, or that failed last. */
export type AutoRefillCharge = v.InferOutput<typeof chargeSchema>;

export type AutoRefillSetup = FundingSetup & {
  owner: string;
  settings: AutoRefillSettings | null;
  charge: AutoRefillCharge | null;
};

export const unavailableAutoRefill = (owner: string): AutoRefillSetup => ({
  ...proposedFundingSetup,
  owner,
  settings: null,
  charge: null,
});

const setupSchema = v.looseObject({
  connected: v.boolean(),
  cards: v.array(v.unknown()),
  settings: v.nullable(settingsSchema),
  charge: v.nullable(chargeSchema),
});
export const validAutoRefillSetup = (setup: AutoRefillSetup, owner: string): boolean =>
  v.is(setupSchema, setup) &&
  setup.owner === owner &&
  (setup.settings?.owner ?? owner) === owner &&
  fundingLimitsValid(setup);

/** The rider's cards that may be charged while the rider isn't there. */
export const autoRefillCards = (setup: Pick<AutoRefillSetup, 'cards'>): FundingCard[] =>
  eligibleFundingCards(setup).filter((card) => card.automaticChargeEligible === true);

const typed = v.pipe(v.string(), v.maxLength(24));
export const refillDraftSchema = v.object({
  enabled: v.boolean(),
  threshold: typed,
  amount: typed,
  frequency,
  cardId: v.pipe(v.string(), v.maxLength(160)),
  /** Holds for exactly these settings and the terms on show. */
  consent: v.boolean(),
});
/** The settings as the rider is changing them. */
export type AutoRefillDraft = v.InferOutput<typeof refillDraftSchema>;

const emptyDraft: AutoRefillDraft = {
  enabled: false,
  threshold: '',
  amount: '',
  frequency: 'DAY',
  cardId: '',
  consent: false,
};

/** The draft in which nothing is changed yet. */
export function draftFromAutoRefill({ settings, terms }: AutoRefillSetup): AutoRefillDraft {
  if (!settings) return emptyDraft;
  const { enabled, thresholdCents, amountCents, consentVersion } = settings;
  return {
    enabled,
    threshold: thresholdCents === null ? '' : typedAmount(thresholdCents),
    amount: amountCents === null ? '' : typedAmount(amountCents),
    frequency: settings.frequency,
    cardId: settings.cardId ?? '',
    consent: enabled && Boolean(terms?.version) && consentVersion === terms?.version,
  };
}

export function sameAutoRefillDraft(a: AutoRefillDraft, b: AutoRefillDraft): boolean {
  const amountOf = (text: string) => parseFundingAmount(text).cents ?? text;
  return (
    (['enabled', 'frequency', 'cardId', 'consent'] as const).every((field) => a[field] === b[field]) &&
    (['threshold', 'amount'] as const).every((field) => amountOf(a[field]) === amountOf(b[field]))
  );
}

/** Why a refill can't be of this amount; nothing if it can. */
export const refillAmountError = (setup: AutoRefillSetup, amount: string): string =>
  fundingAmountError(setup, amount, 'refill ');

/** The first thing that stands in the way of the draft. */
export function autoRefillValidation(setup: AutoRefillSetup, draft: AutoRefillDraft): string {
  if (!draft.enabled) return '';
  if (!parseFundingAmount(draft.threshold).cents) return 'Choose a balance threshold greater than R0.00.';
  if (parseFundingAmount(draft.amount).cents === null)
    return 'Choose a refill amount with no more than two decimal places.';
  const error = refillAmountError(setup, draft.amount);
  if (error) return error;
  if (!autoRefillCards(setup).some(({ id }) => id === draft.cardId))
    return 'Choose a card authorised for automatic subsequent charges.';
  return draft.consent ? '' : 'Authorise automatic charges under these settings before applying.';
}

export function canApplyAutoRefill(setup: AutoRefillSetup, draft: AutoRefillDraft): boolean {
  const { connected, limits, terms, settings } = setup;
  if (!connected) return false;
  if (!draft.enabled) return settings?.enabled === true;
  return (
    limits.verified &&
    limits.maximumCents !== null &&
    Boolean(terms?.version && terms.text) &&
    autoRefillValidation(setup, draft) === ''
  );
}

/** What the draft would do, in a sentence. */
export function autoRefillSummary(setup: AutoRefillSetup, draft: AutoRefillDraft): string {
  if (!draft.enabled)
    return 'Auto-refill is Off in this draft. Apply settings to stop future automatic refills. Any refill already processing may still complete.';
  const threshold = parseFundingAmount(draft.threshold).cents;
  const amount = parseFundingAmount(draft.amount).cents;
  if (!threshold || !amount)
    return 'Choose a threshold, refill amount and eligible card. The frequency limit caps low-balance refills; it does not schedule them.';
  const card = autoRefillCards(setup).find(({ id }) => id === draft.cardId);
  const brand = card?.brand === 'OTHER' ? 'card' : cardBrand(card?.brand ?? '');
  const named = card ? `${brand} •••• ${card.last4}` : 'an eligible saved card';
  const limit = refillFrequencies.find(({ id }) => id === draft.frequency)?.label.toLowerCase();
  return `When your wallet balance drops below ${shortWalletMoney(threshold)}, add ${shortWalletMoney(amount)} using ${named}, ${limit}.`;
}

const requestSchema = v.object({
  owner: v.string(),
  requestId: uuid,
  /** The settings that the rider changed; null where there were none. */
  expectedRevision: v.nullable(positive),
  /** Saving settings never charges a card. */
  immediateCharge: v.literal(false),
  settings: v.variant('enabled', [
    v.object({ enabled: v.literal(false) }),
    v.object({
      enabled: v.literal(true),
      thresholdCents: positive,
      amountCents: positive,
      cardId,
      frequency,
      consentVersion: version,
    }),
  ]),
});
/** One change of the settings, as the rider applied it. */
export type AutoRefillCommand = v.InferOutput<typeof requestSchema>;
export const refillCommandOf = (owner: string) =>
  v.pipe(
    requestSchema,
    v.check((command) => command.owner === owner),
  );

export type AutoRefillResult = {
  owner: string;
  requestId: string;
  chargeInitiated: false;
  settings: AutoRefillSettings;
};

/**
 * The change wasn't made and never will be: it never arrived, or other settings or terms hold by now. Without this
 * answer a lost change would keep the rider from any other, from turning refills off, too.
 */
export type AutoRefillRefusal = { owner: string; requestId: string; refused: true };
export type AutoRefillAnswer = AutoRefillResult | AutoRefillRefusal;

/** Whether an answer settles this very change, in one way or the other. */
export const settlesAutoRefill = (answer: AutoRefillAnswer, command: AutoRefillCommand): boolean =>
  'refused' in answer
    ? answer.refused === true && answer.owner === command.owner && answer.requestId === command.requestId
    : matchingAutoRefillResult(answer, command);

/** Whether an answer confirms this very change. Settings that are off may keep their old values. */
export function matchingAutoRefillResult(
  result: AutoRefillResult | null | undefined,
  { owner, requestId, expectedRevision, settings }: AutoRefillCommand,
): result is AutoRefillResult {
  if (result?.owner !== owner || result.requestId !== requestId || result.chargeInitiated !== false)
    return false;
  const now = result.settings;
  return (
    v.is(settingsSchema, now) &&
    now.owner === owner &&
    now.revision > (expectedRevision ?? 0) &&
    Object.entries(settings).every(([field, value]) => now[field as keyof AutoRefillSettings] === value)
  );
}
