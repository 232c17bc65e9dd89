import { refill } from '../../../core/sending/refill';
import type { PortalAccount } from '../portalRecords';

/** The parts of the account that are changed one at a time. */
export type EditSection = 'profile' | 'licence' | 'company' | 'issuer' | 'payout' | 'image';

export const sectionTitles: Record<EditSection, string> = {
  profile: 'Personal Profile',
  licence: 'Driver Documents',
  company: 'Company Information',
  issuer: 'Invoice Issuer Information',
  payout: 'Payout Information',
  image: 'Display Image',
};

/** What the driver reads after a save. A photo has to be approved first. */
export const savedTexts: Record<EditSection, string> = {
  profile: 'Changes saved.',
  licence: 'Licence changes submitted for verification.',
  company: 'Changes saved.',
  issuer: 'Changes saved.',
  payout: 'Bank details saved for review. No payment was made.',
  image:
    'Photo submitted for review. Your current approved image remains in use until Vuro approves the replacement.',
};

export const accountForm = ({ profile, driver, invoice_profile, payout_account }: PortalAccount) => ({
  first_name: profile.first_name ?? '',
  last_name: profile.last_name ?? '',
  display_name: profile.display_name ?? '',
  driver_licence_number: driver.driver_licence_number ?? '',
  driver_licence_expiry: driver.driver_licence_expiry ?? '',
  billing_company_name: invoice_profile.billing_company_name ?? '',
  billing_invoice_email: invoice_profile.billing_invoice_email ?? '',
  billing_address: invoice_profile.billing_address ?? '',
  billing_cipc_code: invoice_profile.billing_cipc_code ?? '',
  billing_vat_number: invoice_profile.billing_vat_number ?? '',
  issuer_type: invoice_profile.issuer_type || 'INDIVIDUAL',
  issuer_legal_name: invoice_profile.issuer_legal_name ?? '',
  issuer_registered_address: invoice_profile.issuer_registered_address ?? '',
  account_holder_name: payout_account?.account_holder_name ?? '',
  bank_name: payout_account?.bank_name ?? '',
  account_type: payout_account?.account_type || 'CURRENT',
  branch_code: payout_account?.branch_code ?? '',
  /** Left empty, it keeps the saved number. */
  bank_account_number: '',
});
export type AccountForm = ReturnType<typeof accountForm>;

const bankFields = ['bank_account_number', 'bank_name', 'branch_code', 'account_type'] as const;
const fields: Record<EditSection, readonly (keyof AccountForm)[]> = {
  profile: ['first_name', 'last_name', 'display_name'],
  licence: ['driver_licence_number', 'driver_licence_expiry'],
  company: [
    'billing_company_name',
    'billing_invoice_email',
    'billing_address',
    'billing_cipc_code',
    'billing_vat_number',
  ],
  issuer: ['issuer_type', 'issuer_legal_name', 'issuer_registered_address'],
  payout: ['account_holder_name', ...bankFields],
  image: [],
};

/** The call that saves a part, or null when there is nothing to save. `opened` is the account that the form began with. */
export function saveCall(
  section: Exclude<EditSection, 'image'>,
  form: AccountForm,
  opened: PortalAccount,
): [path: string, body: object] | null {
  const entries = fields[section].map((key) => [key, form[key]] as const);
  const trimmed = entries.map(([key, text]) => [key, text.trim()] as const);
  if (section === 'profile') {
    const before = accountForm(opened);
    const names = trimmed.filter(([key, name]) => name !== before[key]);
    return names.length ? ['/v1/me', Object.fromEntries(names)] : null;
  }
  return [`/v1/driver/portal/${section}`, Object.fromEntries(section === 'licence' ? trimmed : entries)];
}

/** What was typed, over the account as it is now; `form` itself if nothing of this part has changed. */
export function refilled(
  section: EditSection,
  form: AccountForm,
  opened: PortalAccount,
  now: PortalAccount,
): AccountForm {
  const next = refill(form, accountForm(opened), accountForm(now), bankFields);
  return fields[section].every((key) => next[key] === form[key]) ? form : next;
}

/** As others read it. */
export const accountName = ({ profile }: PortalAccount): string =>
  profile.display_name || [profile.first_name, profile.last_name].filter(Boolean).join(' ') || 'Driver';
