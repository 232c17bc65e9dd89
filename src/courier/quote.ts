import * as v from 'valibot';
import { flag, time, uuid } from '../core/answers';
import { keepEqual } from '../core/keepEqual';
import { courierConsent, courierFareSchema } from './fare';
import type { CourierFormBody } from './form';

const terms = {
  id: uuid,
  vehicle_tier_code: v.string(),
  cash_payer: v.string(),
  accompanying_passengers: v.number(),
  fare: courierFareSchema,
  expires_at: time,
};

const previewSchema = v.looseObject({ ...terms, request_id: v.string(), expired: flag });
/** A price to look at. */
export type CourierPreview = v.InferOutput<typeof previewSchema>;

const quoteSchema = v.looseObject({
  ...terms,
  preview_id: v.string(),
  consent_version: v.literal(courierConsent),
  price_locked: v.literal(true),
  pricing_policy: v.literal('FIXED_BEFORE_PICKUP'),
});
/** A price that was accepted and now holds until it expires. */
export type CourierQuote = v.InferOutput<typeof quoteSchema>;

type Choices = Pick<CourierFormBody, 'vehicle_tier_code' | 'cash_payer' | 'accompanying_passengers'>;
const sameChoices = (a: Record<keyof Choices, unknown>, b: Record<keyof Choices, unknown>) =>
  a.vehicle_tier_code === b.vehicle_tier_code &&
  a.cash_payer === b.cash_payer &&
  a.accompanying_passengers === b.accompanying_passengers;

/** Whether this is the price of what was asked for. */
export const courierPreviewMatches = (preview: unknown, body: CourierFormBody): preview is CourierPreview =>
  v.is(previewSchema, preview) && preview.request_id === body.request_id && sameChoices(preview, body);

/** Whether the price that was fixed is, to the last amount, the one that the rider looked at. */
export const courierQuoteMatches = (quote: unknown, preview: CourierPreview): quote is CourierQuote =>
  v.is(quoteSchema, quote) &&
  quote.preview_id === preview.id &&
  sameChoices(quote, preview) &&
  keepEqual(preview.fare, quote.fare) === preview.fare &&
  Date.parse(quote.expires_at) === Date.parse(preview.expires_at);
