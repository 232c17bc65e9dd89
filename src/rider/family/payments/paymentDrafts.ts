/** What the owner picked on a family's payments page, and the last choice that they saw there. */
type PaymentDraft = { walletId: string | null; revision: number | null };
export type PaymentDrafts = { payments: Readonly<Record<string, PaymentDraft>> };
export const emptyPaymentDraft: PaymentDraft = { walletId: null, revision: null };
