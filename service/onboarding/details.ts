/*
 * Checks what drivers type about their licence, vehicle and payout, and stores it on their
 * application. Each save function reads and checks its input before it writes, so input refused
 * here leaves the stored application as it was. Changes to something already reviewed set it back
 * to unreviewed and call reopen, while saving the same values again leaves a decision standing.
 */
import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import {
  boolean,
  integer,
  maxValue,
  minValue,
  nullable,
  number,
  object,
  picklist,
  pipe,
  regex,
  string,
  unknown,
} from 'valibot';
import { now } from '../core/clock.ts';
import { read } from '../core/read.ts';
import { Refusal } from '../core/refusal.ts';
import * as fields from '../fields.ts';
import type { User } from '../world.ts';
import { applicationOf, type Document, type Review, reopen, unreviewed } from './application.ts';
import { readDetails } from './documents.ts';
import { accountOf, enterAccount } from './payoutAccounts.ts';

// What drivers type in their application, beside the documents.

const text = fields.shortText;

/** What was reviewed and says something else now has to be looked at again. */
function change<Sent extends Review>(driver: User, sent: Sent, values: Partial<Sent>) {
  // The record is changed in place, so a copy has to be taken first or there would be nothing to
  // compare with. A shallow one is enough, because values replaces whole fields.
  const before = { ...sent };
  Object.assign(sent, values);
  if (isDeepStrictEqual(before, sent)) return;
  Object.assign(sent, unreviewed);
  reopen(driver);
}

/**
 * The new details replace the old ones as a whole and aren't merged. They are read before change
 * runs, so a refusal leaves the document untouched.
 */
export const changeDocument = (driver: User, document: Document, json: Record<string, unknown>) =>
  change(driver, document, { details: readDetails(document.document_type, json) });

const Licence = object({
  driver_licence_number: text,
  driver_licence_expiry: fields.expiry,
  prdp_number: text,
  prdp_expiry: fields.expiry,
});

export function saveLicence(driver: User, json: Record<string, unknown>) {
  const application = applicationOf(driver);
  const licence = read(Licence, json, 'LICENCE_DETAILS_INVALID');
  // This has to be worked out before the new licence is stored. A first entry isn't a correction,
  // so a card that was sent earlier keeps its status.
  const corrected = application.licence !== null && !isDeepStrictEqual(application.licence, licence);
  application.licence = licence;
  // Number and dates are reviewed with the card on which they stand.
  const card = application.documents.find(({ document_type }) => document_type === 'DRIVER_LICENCE');
  if (!card || !corrected) return;
  Object.assign(card, unreviewed);
  reopen(driver);
}

/** The oldest vehicles that are taken, by the kind of rides that they do. */
export const yearRules = [
  { category: 'Economy', years: 15 },
  { category: 'Comfort', years: 10 },
  { category: 'Premium', years: 6 },
];
/**
 * The widest limit, 15 years, decides whether a vehicle is taken at all. One of 12 years passes,
 * though it is past the limits for Comfort and Premium.
 */
export const mostYears = Math.max(...yearRules.map(({ years }) => years));

/**
 * The range of model_year isn't here because it depends on the current year; saveVehicle checks
 * it.
 */
const Vehicle = object({
  make: text,
  model: text,
  model_year: pipe(number(), integer()),
  passenger_seats: pipe(number(), integer(), minValue(1), maxValue(12)),
  colour: text,
  registration_plate: text,
  vehicle_style: text,
});

export function saveVehicle(driver: User, json: Record<string, unknown>) {
  const {
    passenger_seats: passenger_capacity,
    registration_plate: registration_number,
    ...vehicle
  } = read(Vehicle, json, 'VEHICLE_DETAILS_INVALID');
  // The year is taken in UTC. In 2025, model years 2010 to 2026 pass, while 2009 and 2027 are
  // refused.
  const year = new Date(now()).getUTCFullYear();
  if (vehicle.model_year < year - mostYears || vehicle.model_year > year + 1)
    throw new Refusal(400, 'VEHICLE_YEAR_NOT_ELIGIBLE');
  const entered = { ...vehicle, passenger_capacity, registration_number };
  const application = applicationOf(driver);
  // A vehicle entered before keeps its id and loses its review only if a value differs. A new one
  // gets an id and starts unreviewed.
  if (application.vehicle) change(driver, application.vehicle, entered);
  else application.vehicle = { id: randomUUID(), ...entered, ...unreviewed };
  return { vehicle: application.vehicle };
}

/**
 * Accepts null but not a missing key, so the caller has to send each of these fields.
 */
const optional = nullable(text);
const Billing = object({
  billing_skipped: boolean(),
  billing_company_name: optional,
  billing_address: optional,
  billing_cipc_code: optional,
  billing_vat_number: optional,
});
const Issuer = object({
  issuer_type: picklist(['INDIVIDUAL', 'COMPANY']),
  issuer_legal_name: text,
  issuer_registered_address: text,
});
/**
 * Account and branch numbers are text, which keeps leading zeros. The account type passes
 * unchecked here so that savePayout can refuse it with a code of its own.
 */
const Account = object({
  bank_name: text,
  account_recipient_name: text,
  bank_account_number: nullable(pipe(string(), regex(/^\d{5,20}$/))),
  universal_branch_code: pipe(string(), regex(/^\d{6}$/)),
  account_type: unknown(),
});

export function savePayout(driver: User, json: Record<string, unknown>) {
  const application = applicationOf(driver);
  const issuer = read(Issuer, json, 'INVOICE_ISSUER_REQUIRED_FIELDS_MISSING');
  // The search covers this driver's own documents only. A proof that still waits for review is
  // enough; a rejected one, or an id that isn't found, is refused.
  const proof = application.documents.find(({ id }) => id === json.proof_of_address_document_id);
  if (proof?.document_type !== 'PROOF_OF_RESIDENCE' || proof.status === 'REJECTED')
    throw new Refusal(400, 'VALID_PROOF_OF_ADDRESS_REQUIRED');
  const billing = read(Billing, json);
  const email = read(nullable(fields.email), json.billing_invoice_email, 'INVALID_BILLING_EMAIL');
  const { account_recipient_name, bank_account_number, universal_branch_code, ...account } = read(
    Account,
    json,
    'PAYOUT_ACCOUNT_DETAILS_INVALID',
  );
  // Whoever leaves the number out keeps the one that was saved.
  const account_number = bank_account_number ?? accountOf(driver)?.account_number;
  // Reached with nothing when null was sent and no earlier account has a number, so a first
  // account needs one.
  if (!account_number) throw new Refusal(400, 'PAYOUT_ACCOUNT_DETAILS_INVALID');
  const types = picklist(['CURRENT', 'CHEQUE', 'SAVINGS', 'BUSINESS']);
  const account_type = read(types, account.account_type, 'INVALID_PAYOUT_ACCOUNT_TYPE');

  application.invoice = { ...billing, billing_invoice_email: email, ...issuer };
  enterAccount(driver, {
    bank_name: account.bank_name,
    account_holder_name: account_recipient_name,
    account_number,
    branch_code: universal_branch_code,
    account_type,
  });
}
