/*
 * Applies a driver's changes to names, licence, company, invoice issuer and bank account. Each
 * change is read against a schema, then merged into the user or the application on file, so that
 * what wasn't part of it stays. Some changes have a further effect: names are held against the
 * legal ones, and new licence details send the card back to review.
 */
import { isDeepStrictEqual } from 'node:util';
import { literal, object, optional, picklist, pipe, regex, string, union } from 'valibot';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import * as fields from '../fields.ts';
import type { User } from '../world.ts';
import { plainInvoice, unreviewed } from './application.ts';
import { onFile } from './onFile.ts';
import { accountOf, enterAccount } from './payoutAccounts.ts';

// What drivers change of their account once they drive. Nothing of it takes them off the road.

const text = fields.shortText;
const blank = pipe(string(), regex(/^\s*$/));
/**
 * Lets an optional field be sent empty, which changeCompany then stores as null.
 */
const free = union([text, blank]);

const Names = object({ first_name: optional(text), last_name: optional(text), display_name: optional(text) });

export function changeNames(user: User, json: Record<string, unknown>) {
  const { first_name, last_name, display_name } = read(Names, json);
  const legal = { firstName: first_name ?? user.firstName, lastName: last_name ?? user.lastName };
  // Names that are sent again unchanged don't count, so an active driver can still change the
  // display name along with them.
  const changed = legal.firstName !== user.firstName || legal.lastName !== user.lastName;
  // Whoever drives has shown a document that bears these names.
  if (changed && user.driver?.status === 'ACTIVE')
    throw new Refusal(403, 'VERIFIED_NAME_CHANGE_REQUIRES_SUPPORT');
  const wordsOf = (names: string) => names.toLowerCase().split(/\s+/);
  // Uses the legal names as they will be after this change, with the middle names. For "Ann" and
  // "Lee", the display name "lee ANN" passes in any order or case, while "Annie" doesn't, as whole
  // words are compared. The user is written to only after both checks, so a refusal changes
  // nothing.
  const known = wordsOf(`${legal.firstName} ${user.middleNames ?? ''} ${legal.lastName}`);
  const displayName = display_name ?? user.displayName;
  if (display_name && !wordsOf(display_name).every((word) => known.includes(word)))
    throw new Refusal(400, 'DISPLAY_NAME_MUST_MATCH_LEGAL_NAME');
  Object.assign(user, legal, { displayName });
}

const Licence = object({ driver_licence_number: text, driver_licence_expiry: fields.expiry });

export function changeLicence(user: User, json: Record<string, unknown>) {
  const application = onFile(user);
  const licence = read(Licence, json, 'LICENCE_DETAILS_INVALID');
  // The prdp fields aren't part of this form: they are carried over, or start out empty if no
  // licence was on file.
  const before = application.licence ?? { prdp_number: '', prdp_expiry: '' };
  const after = { ...before, ...licence };
  application.licence = after;
  // Number and date are reviewed with the card on which they stand.
  const card = application.documents.find(({ document_type }) => document_type === 'DRIVER_LICENCE');
  // Sending the same details again keeps an approval. A real change sets the card to UPLOADED and
  // clears its note.
  if (card && !isDeepStrictEqual(before, after)) Object.assign(card, unreviewed);
}

const Company = object({
  billing_company_name: text,
  billing_invoice_email: union([fields.email, blank]),
  billing_address: free,
  billing_cipc_code: free,
  billing_vat_number: free,
});

export function changeCompany(user: User, json: Record<string, unknown>) {
  const names = Object.keys(Company.entries);
  // Missing, null and blank all count as empty. If every field is, nothing is validated: all
  // become null and billing is marked as skipped. With just a VAT number the form isn't empty, and
  // fails for want of a company name.
  const empty = names.every((name) => !String(json[name] ?? '').trim());
  const sent = empty ? {} : read(Company, json, 'COMPANY_DETAILS_INVALID');
  const company = Object.fromEntries(
    names.map((name) => [name, (sent as Record<string, string>)[name]?.trim() || null]),
  );
  Object.assign(invoiceOf(user), company, { billing_skipped: empty });
}

const Issuer = object({
  issuer_type: picklist(['INDIVIDUAL', 'COMPANY']),
  issuer_legal_name: text,
  issuer_registered_address: text,
});

export function changeIssuer(user: User, json: Record<string, unknown>) {
  Object.assign(invoiceOf(user), read(Issuer, json, 'INVOICE_ISSUER_DETAILS_INVALID'));
}

function invoiceOf(user: User) {
  const application = onFile(user);
  // The copy matters: callers write into what they get, and would otherwise change plainInvoice
  // for every driver.
  application.invoice ??= { ...plainInvoice };
  return application.invoice;
}

/**
 * Digits stay text, so leading zeros survive. Leaving the account number out means sending an
 * empty string; without the key, the form is refused.
 */
const Payout = object({
  account_holder_name: text,
  bank_name: text,
  account_type: picklist(['CURRENT', 'SAVINGS', 'CHEQUE', 'BUSINESS']),
  branch_code: pipe(string(), regex(/^\d{6}$/)),
  bank_account_number: union([pipe(string(), regex(/^\d{5,20}$/)), literal('')]),
});

export function changePayout(user: User, json: Record<string, unknown>) {
  const { bank_account_number, ...account } = read(Payout, json, 'PAYOUT_DETAILS_INVALID');
  // Whoever leaves the number out keeps the one that was saved.
  const account_number = bank_account_number || accountOf(user)?.account_number;
  // Reached with an empty number when none was saved before.
  if (!account_number) throw new Refusal(400, 'PAYOUT_DETAILS_INVALID');
  enterAccount(user, { ...account, account_number });
}
