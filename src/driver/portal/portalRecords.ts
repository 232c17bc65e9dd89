import * as v from 'valibot';
import { listOf, number, readAnswer, text } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';

export const accountSchema = v.looseObject({
  user_email: text,
  profile: v.fallback(
    v.looseObject({
      first_name: text,
      middle_names: text,
      last_name: text,
      display_name: text,
      phone_e164: text,
    }),
    {},
  ),
  /** The approved photo, now in use. */
  profile_photo_url: text,
  profile_image_status: text,
  /** Dates are YYYY-MM-DD, here and below. */
  driver: v.fallback(
    v.looseObject({
      driver_status: text,
      driver_licence_number: text,
      driver_licence_expiry: text,
      prdp_expiry: text,
    }),
    {},
  ),
  compliance: v.fallback(v.looseObject({ overall_review_status: text }), {}),
  documents: listOf(
    v.looseObject({
      id: text,
      document_type: text,
      document_status: text,
      mime_type: text,
      expires_at: text,
    }),
  ),
  vehicles: listOf(
    v.looseObject({
      id: text,
      make: text,
      model: text,
      model_year: number,
      registration_number: text,
      passenger_capacity: number,
      vehicle_status: text,
    }),
  ),
  invoice_profile: v.fallback(
    v.looseObject({
      billing_company_name: text,
      billing_invoice_email: text,
      billing_address: text,
      billing_cipc_code: text,
      billing_vat_number: text,
      /** INDIVIDUAL or COMPANY */
      issuer_type: text,
      issuer_legal_name: text,
      issuer_registered_address: text,
    }),
    {},
  ),
  /** Without the account's full number, which only a password brings. */
  payout_account: v.fallback(
    v.nullish(
      v.looseObject({
        account_holder_name: text,
        bank_name: text,
        /** CURRENT, SAVINGS, CHEQUE or BUSINESS */
        account_type: text,
        branch_code: text,
        account_number_last4: text,
        /** The account that gets the money until this one is approved; absent once it is. */
        paid_meanwhile_last4: text,
      }),
    ),
    null,
  ),
});

/** What the company knows of a driver. Any field may be missing. */
export type PortalAccount = v.InferOutput<typeof accountSchema>;

export const readPortalAccount = async (api: ApiClient): Promise<PortalAccount> =>
  readAnswer(accountSchema, await api.request('/v1/driver/portal/account'));

const any = v.optional(v.unknown());
export const checklistSchema = v.looseObject({
  items: listOf(v.looseObject({ code: text, required: any, complete: any, detail: text })),
  onboarding: v.fallback(
    v.looseObject({ progress_percent: any, overall_review_status: text, can_go_online: any }),
    {},
  ),
});

/** What is asked of a driver, and how much of it is done. */
export type OnboardingChecklist = v.InferOutput<typeof checklistSchema>;

export const readOnboardingChecklist = async (api: ApiClient): Promise<OnboardingChecklist> =>
  readAnswer(checklistSchema, await api.request('/v1/driver/onboarding'));
