import type { IconName } from '../../../ui/Icon';

export const guideCategories = [
  { name: 'Getting Started', icon: 'star' },
  { name: 'Driver Account', icon: 'user' },
  { name: 'Membership & Payments', icon: 'wallet' },
  { name: 'Trips & Earnings', icon: 'trips' },
  { name: 'Vehicles', icon: 'car' },
  { name: 'Documents & Compliance', icon: 'document' },
  { name: 'Safety', icon: 'shield' },
  { name: 'App Features', icon: 'phoneDevice' },
] as const satisfies readonly { name: string; icon: IconName }[];
export type GuideCategory = (typeof guideCategories)[number]['name'];

export type GuideKind = 'FAQ' | 'Guide' | 'Article';

export type GuideEntry = {
  id: string;
  title: string;
  kind: GuideKind;
  category: GuideCategory;
  summary: string;
  icon: IconName;
  content: readonly string[];
  /** What drivers call the same things; found by the search, and shown nowhere. */
  words: string;
};
