import * as v from 'valibot';

// What a driver has chosen. A page shows nothing of an answer that isn't complete: a switch would stand for a choice
// that nobody made.

export const accountContract = { ok: v.literal(true), contract: v.literal('VURO_DRIVER_PHASE8_V1') };

export const communicationCategories = [
  {
    key: 'promotions_tips',
    name: 'Promotions & Tips',
    description: 'Receive useful tips and special discounts!',
  },
  {
    key: 'vuro_products',
    name: 'Vuro Products',
    description: 'Offers for other Vuro products you might like.',
  },
  { key: 'travelling', name: 'Travelling', description: 'Local transport suggestions when abroad.' },
  { key: 'partner_offers', name: 'Partner Offers', description: "Offers from Vuro's trusted partners." },
  { key: 'suggestions', name: 'Suggestions', description: 'Ride suggestions for your favourite places.' },
] as const;

const channels = v.strictObject({ email: v.boolean(), push: v.boolean() });
export const communicationSchema = v.looseObject({
  ...accountContract,
  choices: v.strictObject({
    promotions_tips: channels,
    vuro_products: channels,
    travelling: channels,
    partner_offers: channels,
    suggestions: channels,
  }),
});
export type Communication = v.InferOutput<typeof communicationSchema>;

export const marketingCategories = [
  { key: 'promotional_offers', name: 'Promotional Offers', description: 'Receive promotional offers.' },
  { key: 'membership', name: 'Membership', description: 'Receive membership-related communications.' },
  {
    key: 'product_updates_news',
    name: 'Product Updates and News',
    description: 'Stay informed about product updates and news.',
  },
  { key: 'recommendations', name: 'Recommendations', description: 'Receive personalised recommendations.' },
  { key: 'feedback', name: 'Feedback', description: 'Receive feedback-related communications.' },
  {
    key: 'third_party_ads',
    name: 'Third-Party Ads',
    description: 'Receive third-party advertising communications.',
  },
  {
    key: 'smart_ride_suggestions',
    name: 'Get Smart Ride Suggestions',
    description: 'Receive smart ride suggestions.',
  },
] as const;

export const marketingSchema = v.looseObject({
  ...accountContract,
  email_subscribed: v.boolean(),
  categories: v.strictObject({
    promotional_offers: v.boolean(),
    membership: v.boolean(),
    product_updates_news: v.boolean(),
    recommendations: v.boolean(),
    feedback: v.boolean(),
    third_party_ads: v.boolean(),
    smart_ride_suggestions: v.boolean(),
  }),
});
export type Marketing = v.InferOutput<typeof marketingSchema>;

export const trackingSchema = v.looseObject({
  ...accountContract,
  /** What the app can't do without is never off. */
  necessary: v.literal(true),
  analytical: v.boolean(),
  targeting: v.boolean(),
  collection_active: v.looseObject({ analytical: v.boolean(), targeting: v.boolean() }),
});
export type Tracking = v.InferOutput<typeof trackingSchema>;
