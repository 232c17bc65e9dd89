import { boolean, type GenericSchema, type InferOutput, object, strictObject } from 'valibot';
import { read } from '../../core/read.ts';
import { table } from '../../core/store.ts';
import { forDrivers } from '../../sessions.ts';

const contract = 'VURO_DRIVER_PHASE8_V1';

const channels = strictObject({ email: boolean(), push: boolean() });
const Communication = object({
  choices: strictObject({
    promotions_tips: channels,
    vuro_products: channels,
    travelling: channels,
    partner_offers: channels,
    suggestions: channels,
  }),
});
const Marketing = object({
  email_subscribed: boolean(),
  categories: strictObject({
    promotional_offers: boolean(),
    membership: boolean(),
    product_updates_news: boolean(),
    recommendations: boolean(),
    feedback: boolean(),
    third_party_ads: boolean(),
    smart_ride_suggestions: boolean(),
  }),
});
const Tracking = object({ analytical: boolean(), targeting: boolean() });

const off = { email: false, push: false };

// Nobody is written to, or watched beyond what is necessary, before they have chosen it.
export const routes = [
  ...choices('communication', Communication, {
    choices: {
      promotions_tips: off,
      vuro_products: off,
      travelling: off,
      partner_offers: off,
      suggestions: off,
    },
  }),
  ...choices('marketing', Marketing, {
    email_subscribed: false,
    categories: {
      promotional_offers: false,
      membership: false,
      product_updates_news: false,
      recommendations: false,
      feedback: false,
      third_party_ads: false,
      smart_ride_suggestions: false,
    },
  }),
  ...choices('tracking', Tracking, { analytical: false, targeting: false }, (chosen) => ({
    ...chosen,
    necessary: true,
    collection_active: chosen,
  })),
];

/** One record a driver, read whole and written whole. */
function choices<Schema extends GenericSchema<unknown, object>>(
  name: string,
  schema: Schema,
  first: InferOutput<Schema>,
  shown: (record: InferOutput<Schema>) => object = (record) => record,
) {
  const path = `/v1/driver/phase8/${name}` as const;
  const records = table<InferOutput<Schema>>(`driver ${name}`);
  return [
    forDrivers('GET', path, ({ user }) => ({ contract, ...shown(records.get(user.id) ?? first) })),
    forDrivers('PUT', path, ({ user, json }) => {
      records.set(user.id, read(schema, json));
      return { contract, ...shown(records.get(user.id) ?? first) };
    }),
  ];
}
