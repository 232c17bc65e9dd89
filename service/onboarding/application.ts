import { table } from '../core/store.ts';
import type { User } from '../world.ts';
import type { DocumentType } from './kinds.ts';
import { newSafety, type Safety } from './safety.ts';

/** What people at the company have to say to something that was sent. */
export type Review = { status: 'UPLOADED' | 'APPROVED' | 'REJECTED'; review_note: string | null };
export const unreviewed: Review = { status: 'UPLOADED', review_note: null };

export type Document = Review & {
  id: string;
  document_type: DocumentType;
  file: string;
  file_name: string;
  mime_type: string;
  uploaded_at: string;
  details: Record<string, unknown>;
};

/** Everything that a new driver has sent, beside the account itself. It waits for as long as the driver likes. */
export type Application = {
  documents: Document[];
  licence: {
    driver_licence_number: string;
    driver_licence_expiry: string;
    prdp_number: string;
    prdp_expiry: string;
  } | null;
  vehicle:
    | (Review & {
        id: string;
        make: string;
        model: string;
        model_year: number;
        passenger_capacity: number;
        colour: string;
        registration_number: string;
        vehicle_style: string;
      })
    | null;
  invoice: {
    billing_skipped: boolean;
    billing_company_name: string | null;
    billing_invoice_email: string | null;
    billing_address: string | null;
    billing_cipc_code: string | null;
    billing_vat_number: string | null;
    issuer_type: 'INDIVIDUAL' | 'COMPANY';
    issuer_legal_name: string;
    issuer_registered_address: string;
  } | null;
  /** Of the account's number, the app is only ever told the last four digits. */
  payout: {
    id: string;
    bank_name: string;
    account_holder_name: string;
    account_number: string;
    branch_code: string;
    account_type: string;
  } | null;
  safety: Safety;
  /** Why the driver has to take another photo. */
  selfieNote: string | null;
  submitted: boolean;
  /** Nobody sent it: it belongs to an account that was made active for a demo. */
  sample?: true;
  rejected: boolean;
  /** Why, if anybody wrote it. */
  refusal?: string | null;
};

/** What invoices bear before the driver has entered anything. */
export const plainInvoice: NonNullable<Application['invoice']> = {
  billing_skipped: true,
  billing_company_name: null,
  billing_invoice_email: null,
  billing_address: null,
  billing_cipc_code: null,
  billing_vat_number: null,
  issuer_type: 'INDIVIDUAL',
  issuer_legal_name: '',
  issuer_registered_address: '',
};

const applications = table<Application>('driver applications');

export const applicationOf = (driver: User): Application =>
  applications.of(driver.id, () => ({
    documents: [],
    licence: null,
    vehicle: null,
    invoice: null,
    payout: null,
    safety: newSafety(),
    selfieNote: null,
    submitted: false,
    rejected: false,
  }));

/** What is sent after a refusal is looked at afresh. */
export function reopen(driver: User) {
  Object.assign(applicationOf(driver), { rejected: false, refusal: null });
}
