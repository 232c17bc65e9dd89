import * as v from 'valibot';
import { listOf, text } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import { johannesburgDay } from '../../../ui/formats/days';

const any = v.optional(v.unknown());

const card = v.looseObject({
  id: v.string(),
  brand: any,
  last4: text,
  is_default: any,
  holder_name: text,
  expiry_month: any,
  expiry_year: any,
  used_for_automatic_billing: any,
  editable_billing_details: any,
});
export type DriverPaymentCard = v.InferOutput<typeof card>;

const schema = v.looseObject({
  ok: v.literal(true),
  cards: v.pipe(
    v.array(v.unknown()),
    v.transform((cards) => v.parse(listOf(card), cards)),
  ),
  capabilities: v.fallback(
    v.looseObject({ set_default: any, edit_card: any, remove_card: any, hosted_card_setup: any }),
    {},
  ),
});
export type PaymentCards = v.InferOutput<typeof schema>;

export const cardsPath = '/v1/driver/portal/payment-cards';

/** Null when the answer says nothing for certain. */
export async function readCards(api: ApiClient): Promise<PaymentCards | null> {
  const read = v.safeParse(schema, await api.request(cardsPath));
  return read.success ? read.output : null;
}

/** The card from which the next month is paid by itself, and the only one to pay from, can't be taken away. */
export function isNeeded(id: string, { cards }: PaymentCards): boolean {
  const billed = cards.find((card) => card.used_for_automatic_billing);
  const only = cards.length < 2 && cards.some((card) => card.id === id && card.is_default);
  return billed?.id === id || only;
}

/** Such as 03/27. */
export const expiry = ({ expiry_month: month, expiry_year: year }: DriverPaymentCard): string =>
  month && year ? `${`${month}`.padStart(2, '0')}/${`${year}`.slice(-2)}` : 'Not available';

/** The card's last month is over, and it pays for nothing any more. */
export const hasExpired = ({ expiry_month: month, expiry_year: year }: DriverPaymentCard): boolean =>
  Boolean(month && year) &&
  `20${`${year}`.slice(-2)}-${`${month}`.padStart(2, '0')}` < johannesburgDay().slice(0, 7);
