import * as v from 'valibot';
import { requestFor } from '../../core/act';
import { readAnswer, time } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { ApiError } from '../../core/apiError';
import { id, listed, outcomeOf, words } from './contract';
import type { CodeRequestKind } from './useCodeRequest';

const contract = 'VURO_PROMOTIONS_1';
const failure = 'PROMOTIONS_RESPONSE_INVALID';

const code = v.pipe(v.string(), v.regex(/^[A-Z\d][A-Z\d_-]{2,31}$/));
export const promotionCode = (typed: string) => typed.trim().toUpperCase();
export const validPromotionCode = (text: string) => v.is(code, text);

const campaign = {
  id,
  kind: v.picklist(['OFFER', 'NEWS']),
  /** Every offer has one. */
  code: v.nullable(code),
  title: words(120),
  summary: words(500),
  restriction_summary: v.nullish(words(250), null),
  terms: words(20_000),
  terms_version: words(80),
  starts_at: time,
  ends_at: time,
};
const published = v.pipe(
  v.object(campaign),
  v.check(({ kind, code }) => kind === 'NEWS' || code !== null),
  v.check(({ starts_at, ends_at }) => Date.parse(ends_at) > Date.parse(starts_at)),
);
/** An offer that a code opens, or a piece of news. */
export type PromotionCampaign = v.InferOutput<typeof published>;

const activated = v.pipe(
  v.object({ ...campaign, kind: v.literal('OFFER'), code, activated_at: time }),
  v.check(({ starts_at, ends_at }) => Date.parse(ends_at) > Date.parse(starts_at)),
);

const schema = (owner: string) =>
  v.pipe(
    v.looseObject({
      ok: v.literal(true),
      contract: v.literal(contract),
      user_id: v.literal(owner),
      server_time: time,
      catalogue_available: v.boolean(),
      activation_available: v.boolean(),
      // The page says that no code changes a fare yet. A backend that charges otherwise must not pass for this one.
      booking_discount_enabled: v.literal(false),
      referral_rewards_integrated: v.literal(false),
      campaigns: listed(published),
      codes: listed(activated),
    }),
    v.check(
      ({ catalogue_available, activation_available, campaigns, codes }) =>
        catalogue_available || !(activation_available || campaigns.length || codes.length),
    ),
    v.transform(({ catalogue_available: available, activation_available, campaigns, codes }) => ({
      /** There are promotions for this rider at all. */
      available,
      activationAvailable: activation_available,
      campaigns,
      /** Those that the rider has activated. */
      codes,
    })),
  );
export type Promotions = v.InferOutput<ReturnType<typeof schema>>;

export const readPromotions = async (api: ApiClient, owner: string): Promise<Promotions> =>
  readAnswer(schema(owner), await requestFor(api, owner, '/v1/me/promotions'), () => new ApiError(failure));

const command = v.strictObject({ owner: v.string(), requestId: id, code });
export type PromotionCommand = v.InferOutput<typeof command>;

type PromotionResult = { status: keyof typeof outcomes; already_active: boolean };

const outcomes = {
  ACTIVATED: 'Code added to your active codes.',
  INVALID: 'That promo code is not valid. Check it and try again.',
  EXPIRED: 'This promo code has expired.',
  ALREADY_USED: 'You have already used this promo code.',
  INELIGIBLE: 'This code is not available for your account.',
  NOT_AVAILABLE: 'Promo code activation is not available yet.',
};
const statuses = Object.keys(outcomes) as (keyof typeof outcomes)[];

export const promotionActivation: CodeRequestKind<PromotionCommand, PromotionResult> = {
  name: 'promotions',
  contract,
  paths: { send: '/v1/me/promotion-codes/activate', lookUp: '/v1/me/promotion-codes/requests' },
  failure,
  change: command,
  body: ({ code }) => ({ code }),
  result: (asked) =>
    v.pipe(
      v.looseObject({
        ...outcomeOf(contract, asked),
        code: v.literal(asked.code),
        status: v.picklist(statuses),
        already_active: v.boolean(),
        booking_discount_applied: v.literal(false),
      }),
      v.check(({ status, already_active }) => status === 'ACTIVATED' || !already_active),
    ),
  success: 'ACTIVATED',
  outcome: ({ status, already_active }) =>
    already_active ? 'This code is already active on your account.' : outcomes[status],
  texts: {
    save: 'Couldn’t save this request safely. No activation was sent.',
    send: 'This activation is not confirmed. Your saved request is kept. Check its status before trying another code.',
    check:
      'Couldn’t check this code request. Your saved request is kept. Try Check status again when connected.',
    missing: 'This request is not confirmed. Retry the saved activation to use the same request reference.',
    clear: 'The result is confirmed, but the saved request could not be cleared. Tap Finish.',
    unreadable:
      'Your saved code request could not be read. Reopen Promotions to retry. If this continues, contact support before trying another code.',
    open: 'This activation is not confirmed yet. Check its status before trying another code.',
    done: 'The result is confirmed. Finish to clear the saved request.',
  },
  ways: {
    check: { title: 'Check status', label: 'Check code activation status' },
    finish: { title: 'Finish', label: 'Finish code request' },
    retry: { title: 'Retry activation', label: 'Retry saved code activation' },
  },
};
