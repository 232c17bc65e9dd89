export const promotionTabs = ['Codes', 'Offers', 'Promotions'] as const;
export type PromotionsDraft = { tab: (typeof promotionTabs)[number]; code: string };

export const emptyPromotionsDraft: PromotionsDraft = { tab: 'Codes', code: '' };
