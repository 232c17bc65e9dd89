import type { PaymentDrafts } from '../payments/paymentDrafts';
import type { ReportDraft } from '../reports/useReports';

/** What the rider typed and chose on the family pages. */
export type FamilyDraft = PaymentDrafts & {
  familyLabel: string;
  inviteLabel: string;
  inviteEmail: string;
  /** For which the invitation was typed. */
  inviteFamilyId: string;
  tab: 'families' | 'invitations';
  selectedFamilyId: string;
  /** By family: where its reports were left. */
  reports: Readonly<Record<string, ReportDraft>>;
};

export const emptyFamilyDraft: FamilyDraft = {
  familyLabel: '',
  inviteLabel: '',
  inviteEmail: '',
  inviteFamilyId: '',
  tab: 'families',
  selectedFamilyId: '',
  payments: {},
  reports: {},
};
