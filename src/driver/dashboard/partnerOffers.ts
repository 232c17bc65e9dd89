import * as v from 'valibot';
import { flag, listOf, number, readAnswer, text } from '../../core/answers';
import type { IconName } from '../../ui/Icon';

const offerSchema = v.looseObject({
  id: v.string(),
  title: v.fallback(v.string(), 'Partner offer'),
  partner_name: v.fallback(v.string(), ''),
  industry: v.fallback(v.string(), ''),
  available: flag,
  unavailable_reason: text,
  /** What this driver was given already. */
  claimed_voucher: v.fallback(v.nullish(v.looseObject({ voucher_code: text })), undefined),
  saving_text: text,
  expires_at: text,
  description: text,
  /** VOUCHER, CODE, or a website */
  redemption_method: text,
  eligibility_text: text,
  terms_text: text,
  branch_address: text,
  branch_lat: number,
  branch_lng: number,
  shared_code: text,
  website_url: text,
});
export type PartnerOffer = v.InferOutput<typeof offerSchema>;

export const offersSchema = v.looseObject({ offers: listOf(offerSchema), categories: listOf(v.string()) });

const issuedSchema = v.looseObject({
  voucher: v.looseObject({ code: v.pipe(v.string(), v.minLength(1)) }),
});
export const readVoucher = (answer: unknown): string => readAnswer(issuedSchema, answer).voucher.code;

export const matchesOffer = (
  { industry, title, partner_name }: PartnerOffer,
  category: string,
  search: string,
) =>
  (category === 'All' || industry === category) &&
  `${title} ${partner_name}`.toLowerCase().includes(search.toLowerCase());

const icons: readonly (readonly [RegExp, IconName])[] = [
  [/food|dining|restaurant|meal/, 'gift'],
  [/shopping|retail|fashion/, 'bag'],
  [/mobile|data|telecom/, 'phoneDevice'],
  [/car|fuel|vehicle|transport/, 'car'],
];
export const industryIcon = (industry: string): IconName =>
  icons.find(([words]) => words.test(industry.toLowerCase()))?.[1] ?? 'tag';
