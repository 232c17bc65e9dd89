import type { OnboardingState } from '../onboardingState';

/** The payout and invoicing details as they are being typed. */
export type PayoutForm = {
  billingSkipped: boolean;
  company: string;
  email: string;
  address: string;
  cipc: string;
  vat: string;
  issuer: string;
  legalName: string;
  registeredAddress: string;
  bank: string;
  holder: string;
  /** Only what the driver types now: the backend never sends the saved number. */
  account: string;
  branch: string;
  accountType: string;
};

export function payoutForm({
  invoice_profile: invoice,
  payout_account: payout,
}: OnboardingState): PayoutForm {
  return {
    billingSkipped: invoice?.billing_skipped ?? false,
    company: invoice?.billing_company_name ?? '',
    email: invoice?.billing_invoice_email ?? '',
    address: invoice?.billing_address ?? '',
    cipc: invoice?.billing_cipc_code ?? '',
    vat: invoice?.billing_vat_number ?? '',
    issuer: invoice?.issuer_type === 'COMPANY' ? 'COMPANY' : 'INDIVIDUAL',
    legalName: invoice?.issuer_legal_name ?? '',
    registeredAddress: invoice?.issuer_registered_address ?? '',
    bank: payout?.bank_name ?? '',
    holder: payout?.account_holder_name ?? '',
    account: '',
    branch: payout?.branch_code ?? '',
    accountType: payout?.account_type || 'CURRENT',
  };
}

export const issuerTypes = [
  { value: 'INDIVIDUAL', label: 'Individual' },
  { value: 'COMPANY', label: 'Company' },
];
export const accountTypes = [
  { value: 'CURRENT', label: 'Current / Cheque' },
  { value: 'SAVINGS', label: 'Savings' },
  { value: 'BUSINESS', label: 'Business' },
];
export const issuerLabel = (type: string) => (type === 'COMPANY' ? 'Company' : 'Individual');
export const accountLabel = (type: string) =>
  accountTypes.find(({ value }) => value === (type === 'CHEQUE' ? 'CURRENT' : type))?.label ?? type;

export const acceptedProofs = [
  'Proof-of-residence document',
  'Utility bill',
  'Bank or credit-card statement',
  'Lease or rental agreement',
  'Retail or subscription account',
  'SARS correspondence',
  'Insurance policy',
];

export const digits = (text: string, most: number) => text.replace(/[^0-9]/g, '').slice(0, most);

export type Section = 'billing' | 'issuer' | 'payout';
/** The section that a press on the head of the open one leads to. */
export const sectionAfter: Readonly<Record<Section, Section>> = {
  billing: 'issuer',
  issuer: 'payout',
  payout: 'issuer',
};

/** What keeps the details from being sent, and where it is mended. */
export function payoutProblem(form: PayoutForm, has: { proof: boolean; account: boolean }) {
  const empty = (...texts: string[]) => texts.some((text) => !text.trim());
  if (empty(form.legalName, form.registeredAddress))
    return { section: 'issuer', text: 'Complete the required invoice issuer information.' } as const;
  if (!has.proof) return { section: 'issuer', text: 'Upload proof of address before continuing.' } as const;
  const account = form.account ? form.account.length >= 5 : has.account;
  if (empty(form.bank, form.holder) || form.branch.length !== 6 || !account)
    return { section: 'payout', text: 'Complete the required payout account details.' } as const;
  return null;
}

export function payoutBody(form: PayoutForm, proofId: string | null) {
  const billing = (text: string) => (form.billingSkipped ? null : text.trim() || null);
  return {
    billing_skipped: form.billingSkipped,
    billing_company_name: billing(form.company),
    billing_invoice_email: billing(form.email),
    billing_address: billing(form.address),
    billing_cipc_code: billing(form.cipc),
    billing_vat_number: billing(form.vat),
    issuer_type: form.issuer,
    issuer_legal_name: form.legalName.trim(),
    issuer_registered_address: form.registeredAddress.trim(),
    proof_of_address_document_id: proofId,
    bank_name: form.bank.trim(),
    account_recipient_name: form.holder.trim(),
    bank_account_number: form.account || null,
    universal_branch_code: form.branch,
    account_type: form.accountType,
  };
}

/** What the driver looks over before it is sent. */
export function enteredDetails(form: PayoutForm, savedEnd: string | null | undefined): [string, string][] {
  const entered = (text: string) => text.trim() || 'Not entered';
  const end = form.account.slice(-4) || savedEnd;
  return [
    ['Invoice issuer', `${issuerLabel(form.issuer)} · ${entered(form.legalName)}`],
    ['Registered address', entered(form.registeredAddress)],
    ['Bank', entered(form.bank)],
    ['Account recipient', entered(form.holder)],
    ['Account', end ? `•••• ${end}` : 'Not entered'],
    ['Branch code', entered(form.branch)],
  ];
}
