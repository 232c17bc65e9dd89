import type { PaymentDrafts } from '../payments/paymentDrafts';

/** What the rider typed and chose on the family pages. */
export type FamilyDraft = PaymentDrafts & {
  familyLabel: string;
  inviteLabel: string;
  inviteEmail: string;
  /** For which the invitation was typed. */
  inviteFamilyId: string;
  tab: 'families' | 'invitations';
  selectedFamilyId: string;
};

export const emptyFamilyDraft: FamilyDraft = {
  familyLabel: '',
  inviteLabel: '',
  inviteEmail: '',
  inviteFamilyId: '',
  tab: 'families',
  selectedFamilyId: '',
  payments: {},
};
