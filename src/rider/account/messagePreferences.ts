/*
 * Ties the rider's message choices to their record on the backend and lays them out for two pages.
 * The key list feeds `choiceRecord`, which demands exactly these keys in an answer, and also the
 * type that both category lists draw on. The lists hold only wording and keys; the values
 * themselves come from reading or writing the record.
 */
import type { IconName } from '../../ui/Icon';
import { choiceRecord } from './choiceRecord';

/**
 * The answer's schema is strict, so a key that stands here and not in the answer, or the other way
 * round, makes every read and write fail with `PREFERENCES_RESPONSE_INVALID`. Change this list
 * only together with what the backend sends. `as const` keeps the literal names for the type
 * below.
 */
const messagePreferenceKeys = [
  /** Without it no marketing e-mail is sent, whatever its categories say. */
  'email_subscribed',
  'promotional_offers_email',
  'membership_email',
  'product_updates_email',
  'recommendations_email',
  'feedback_email',
  'third_party_ads_email',
  'smart_ride_suggestions_email',
  'travelling_email',
  'promotions_tips_push',
  'vuro_products_push',
  'travelling_push',
  'partner_offers_push',
  'suggestions_push',
] as const;
/**
 * A misspelt key in one of the category lists therefore fails to compile.
 */
export type MessagePreference = (typeof messagePreferenceKeys)[number];

/**
 * `write` sends one key with the revision it was read at; its result is the base for the next
 * write.
 */
export const messagePreferences = choiceRecord({
  path: '/v1/me/message-preferences',
  contract: 'VURO_MESSAGE_PREFERENCES_1',
  keys: messagePreferenceKeys,
  failure: 'PREFERENCES_RESPONSE_INVALID',
});

/** What a failed save says. */
export const messageFailures = {
  PREFERENCE_REVISION_CONFLICT: 'Your choices changed elsewhere. Retry to load the latest choices.',
  other: 'We couldn’t confirm this was saved. Retry to check your saved choice.',
};

/**
 * One row with two separate choices: switching the e-mail one leaves the push one as it was.
 */
type Category = { title: string; description: string; email: MessagePreference; push: MessagePreference };

/**
 * Titles here and in the marketing list can differ for one key: "Partner Offers" by e-mail is
 * `third_party_ads_email`, which the other list calls "Third-Party Ads". `travelling_email` and
 * the push keys appear in this list alone.
 */
export const communicationCategories: readonly Category[] = [
  {
    title: 'Promotions & Tips',
    description: 'Receive useful tips and special discounts!',
    email: 'promotional_offers_email',
    push: 'promotions_tips_push',
  },
  {
    title: 'Vuro Products',
    description: "If you're not a user of our other products, we'll send you offers we think you might like.",
    email: 'product_updates_email',
    push: 'vuro_products_push',
  },
  {
    title: 'Travelling',
    description: 'Receive local transportation suggestions based on your location when abroad.',
    email: 'travelling_email',
    push: 'travelling_push',
  },
  {
    title: 'Partner Offers',
    description: "Don't miss out on offers from Vuro's trusted partners.",
    email: 'third_party_ads_email',
    push: 'partner_offers_push',
  },
  {
    title: 'Suggestions',
    description: 'Receive convenient suggestions for the rides to your favourite places.',
    email: 'smart_ride_suggestions_email',
    push: 'suggestions_push',
  },
];

/** Some of them are the same choices as above, by the names that people know from the e-mails themselves. */
export const marketingCategories: readonly { title: string; key: MessagePreference; icon: IconName }[] = [
  { title: 'Promotional Offers', key: 'promotional_offers_email', icon: 'tag' },
  { title: 'Membership', key: 'membership_email', icon: 'crown' },
  { title: 'Product Updates and News', key: 'product_updates_email', icon: 'document' },
  { title: 'Recommendations', key: 'recommendations_email', icon: 'bulb' },
  { title: 'Feedback', key: 'feedback_email', icon: 'message' },
  { title: 'Third-Party Ads', key: 'third_party_ads_email', icon: 'megaphone' },
  { title: 'Get Smart Ride Suggestions', key: 'smart_ride_suggestions_email', icon: 'chartBars' },
];
