import * as v from 'valibot';
import { itemsOf, number, readAnswer, text } from '../../core/answers';

const campaignSchema = v.looseObject({
  id: v.string(),
  title: text,
  reward_cents: number,
  required_trips: number,
  qualification_days: number,
  terms: text,
  ends_at: text,
});
export type ReferralCampaign = v.InferOutput<typeof campaignSchema>;

const referralSchema = v.looseObject({
  id: v.string(),
  status: v.string(),
  qualifying_trip_count: v.fallback(v.number(), 0),
  approved_at: text,
  deadline_at: text,
});
export type DriverReferral = v.InferOutput<typeof referralSchema>;

export const referralsSchema = v.looseObject({
  /** Null while no campaign runs. An answer that doesn't say fails. */
  campaign: v.nullable(campaignSchema),
  referrals: v.pipe(v.array(v.unknown()), itemsOf(referralSchema)),
  credited_bonus_cents: number,
  /** The driver's own, once it was asked for. */
  code: text,
});
export type DriverReferrals = v.InferOutput<typeof referralsSchema>;

const codeSchema = v.looseObject({ code: v.pipe(v.string(), v.minLength(1)) });
export const readReferralCode = (answer: unknown): string => readAnswer(codeSchema, answer).code;

const finished = ['CREDITED', 'EXPIRED', 'INELIGIBLE'];
export const openReferrals = (referrals: readonly DriverReferral[]) =>
  referrals.filter(({ status }) => !finished.includes(status)).length;

export const referralName = ({ id }: DriverReferral) => `Referral · ${id.slice(0, 6).toUpperCase()}`;

/** How far a referred driver is; a campaign without a target counts as one trip. */
export const referralPart = (trips: number, required: number | null | undefined) =>
  Math.min(1, trips / Math.max(1, required ?? 1));

export const invitation = (code: string) =>
  `Join VURO as a driver. Enter my referral code ${code} during signup. Campaign terms and eligibility apply.`;
