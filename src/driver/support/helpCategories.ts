import type { IconName } from '../../ui/Icon';

export type CaseKind = 'HELP_CASE' | 'SAFETY_CASE';

export type HelpCategory = {
  name: string;
  description: string;
  /** The topic under which the support team files it. */
  backend: string;
  icon: IconName;
  /** What the team will want to know. */
  question: string;
  /** In small letters. */
  keywords: readonly string[];
};

const category = (
  name: string,
  description: string,
  backend: string,
  icon: IconName,
  question: string,
  keywords = '',
): HelpCategory => ({
  name,
  description,
  backend,
  icon,
  question,
  keywords: keywords.split(' ').filter(Boolean),
});

/** In the order in which pages list them. Where several share a topic, a case is named after the first. */
export const helpCategories: readonly HelpCategory[] = [
  category(
    'Fare Review',
    'Query a trip fare, fare calculation or payment amount.',
    'EARNINGS_PAYOUTS',
    'wallet',
    'Is the issue with the fare, deduction or payout?',
    'fare paid underpaid deduct charge',
  ),
  category(
    'Trip Issues',
    'Completed, cancelled or ongoing trips.',
    'TRIPS_PASSENGERS',
    'car',
    'What happened during the trip?',
    'trip passenger cancel pickup',
  ),
  category(
    'App Issues',
    'Application errors and technical problems.',
    'GENERAL',
    'phoneDevice',
    'Which app screen is affected and when did the problem start?',
    'app freeze gps map error crash',
  ),
  category(
    'Safety Concern',
    'Trip, passenger or personal safety.',
    'SAFETY_CONCERN',
    'shield',
    'Please describe the concern only when you are safe.',
    'danger unsafe safety threat',
  ),
  category(
    'Account Access',
    'Access to your driver account.',
    'ACCOUNT_DOCUMENTS',
    'user',
    'What happens when you attempt to sign in?',
    'account login password access',
  ),
  category(
    'Payments & Earnings',
    'Payouts, earnings and payment questions.',
    'EARNINGS_PAYOUTS',
    'paymentCard',
    'Is this about a payment, payout or earning?',
    'payout earning payment bank',
  ),
  category(
    'Membership',
    'Commission and monthly membership.',
    'GENERAL',
    'wallet',
    'Is this about a payment, cancellation or status?',
    'membership commission subscription',
  ),
  category(
    'Documents & Compliance',
    'Driver and vehicle compliance records.',
    'ACCOUNT_DOCUMENTS',
    'document',
    'Which document or requirement is affected?',
    'document prdp licence compliance',
  ),
  category(
    'Vehicle Issues',
    'Registering and managing your vehicle.',
    'VEHICLE_PREFERENCES',
    'car',
    'Which vehicle or approval step is affected?',
    'vehicle roadworthy registration',
  ),
  category(
    'Complaints',
    'A formal Vuro-related complaint.',
    'GENERAL',
    'alert',
    'What happened, and when?',
    'complaint unhappy dispute',
  ),
  category(
    'Feedback',
    'Suggestions to improve Vuro.',
    'GENERAL',
    'message',
    'What would you like Vuro to improve?',
    'feedback suggestion idea',
  ),
  category('Other', 'Tell us about another issue.', 'GENERAL', 'more', 'What do you need help with?'),
];

export const isSafety = ({ backend }: HelpCategory) => backend === 'SAFETY_CONCERN';

/** Safety cases are filed elsewhere, so no help request carries their topic. */
const filedAs = (topic: unknown) => helpCategories.find((each) => !isSafety(each) && each.backend === topic);

export const caseTopicName = (topic: unknown) => filedAs(topic)?.name ?? 'Support issue';
/** For a trip about which help is asked elsewhere in the app. */
export const categoryFor = (topic: string) => filedAs(topic) ?? filedAs('TRIPS_PASSENGERS') ?? null;

const named = ({ keywords }: HelpCategory, text: string) => keywords.some((word) => text.includes(word));

export const searchHelp = (query: string) => {
  const text = query.toLowerCase();
  if (!text.trim()) return [];
  return helpCategories
    .filter((each) => each.name.toLowerCase().includes(text) || named(each, text))
    .slice(0, 4);
};
export const suggestedHelp = (description: string) =>
  helpCategories.filter((each) => named(each, description.toLowerCase())).slice(0, 3);

const mostDescribed = 2000;
export const composeDescription = ({ name, question }: HelpCategory, description: string, more: string) =>
  `${name}: ${description.trim()}\n${question}: ${more.trim()}`.trim().slice(0, mostDescribed);
