import * as v from 'valibot';
import { flag, listOf, measure, number, text } from '../../core/answers';
import type { Answer } from '../../core/apiClient';

/** A sub-record that may be missing; an odd one counts as missing. */
export const part = <S extends v.ObjectEntries>(entries: S) =>
  v.fallback(v.nullish(v.looseObject(entries)), undefined);

/** Some answers send the number as text. Without one it is 0. */
const count = v.fallback(
  v.optional(v.pipe(v.union([v.number(), v.string()]), v.transform(Number), measure), 0),
  0,
);

const savedDocument = {
  status: text,
  id: text,
  document_type: text,
  file_name: text,
  mime_type: text,
  review_note: text,
  provider: text,
  provider_reference: text,
  submission_label: text,
  inspection_type: text,
  issued_at: text,
  document_group_id: text,
};

/** Some answers give a photo's status alone, others with what the reviewer wrote. */
const photoView = v.pipe(
  v.union([v.string(), v.looseObject({ status: text, review_note: text })]),
  v.transform((view) => (typeof view === 'string' ? { status: view, review_note: undefined } : view)),
);

const item = v.looseObject({
  status: text,
  required: flag,
  review_note: text,
  document: part(savedDocument),
  views: v.fallback(v.nullish(v.record(v.string(), v.fallback(v.nullish(photoView), undefined))), undefined),
});

export const stateEntries = {
  driver: part({
    driver_status: text,
    onboarding_status: text,
    onboarding_review_note: text,
    driver_licence_number: text,
    driver_licence_expiry: text,
    prdp_number: text,
    prdp_expiry: text,
  }),
  profile: part({
    first_name: text,
    middle_names: text,
    last_name: text,
    display_name: text,
    date_of_birth: text,
  }),
  onboarding_profile: part({ primary_operating_city_label: text, selfie_review_note: text }),
  computed: part({
    next_step: text,
    compliance_complete: flag,
    payout_complete: flag,
    application_submitted: flag,
  }),
  safety: part({
    review_required_card: count,
    review_remaining_seconds: count,
    briefing_card_index: count,
  }),
  checklist: v.fallback(v.nullish(v.record(v.string(), v.fallback(v.nullish(item), undefined))), undefined),
  vehicle: part({
    id: text,
    make: text,
    model: text,
    model_year: number,
    passenger_capacity: number,
    colour: text,
    registration_number: text,
    vehicle_style: text,
  }),
  vehicle_documents: listOf(v.looseObject(savedDocument)),
  documents: listOf(v.looseObject(savedDocument)),
  invoice_profile: part({
    billing_skipped: flag,
    billing_company_name: text,
    billing_invoice_email: text,
    billing_address: text,
    billing_cipc_code: text,
    billing_vat_number: text,
    issuer_type: text,
    issuer_legal_name: text,
    issuer_registered_address: text,
  }),
  payout_account: part({
    id: text,
    bank_name: text,
    account_holder_name: text,
    account_number_last4: text,
    branch_code: text,
    account_type: text,
  }),
};
const schema = v.looseObject(stateEntries);

/** A driver's application. Everything in it may be missing. */
export type OnboardingState = Partial<v.InferOutput<typeof schema>>;
export type SavedDocument = NonNullable<ChecklistItem['document']>;
export type ChecklistItem = v.InferOutput<typeof item>;

export const onboardingState = (answer: Answer): OnboardingState => v.parse(schema, answer);

export const isActiveDriver = ({ driver }: OnboardingState): boolean =>
  driver?.driver_status?.toUpperCase() === 'ACTIVE';
