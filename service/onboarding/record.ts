/*
 * Works out what the app shows of an application, anew at each call and without storing anything
 * here. stateOf reads the application, has checklistOf sum up its papers, reduces the whole to
 * five yes-or-no answers and lets nextStep pick one screen from them. A status is passed upwards
 * by its worst case, from single documents to an item and from the items to compliance. isComplete
 * judges the finished result of stateOf rather than the application, so a change to the shape of
 * that result reaches it too.
 */
import { cities } from '../cities.ts';
import type { Driver, User } from '../world.ts';
import { type Application, applicationOf, type Document, type Review } from './application.ts';
import { documentRecord, isIdentity } from './documents.ts';
import { type DocumentType, kinds, photoViews, type Scope } from './kinds.ts';
import { newAccountOf } from './payoutAccounts.ts';
import { secondsLeft } from './safety.ts';
import { cards } from './training.ts';

type Status = Review['status'] | 'MISSING';

/** What a list of documents comes to: the status that asks most of the driver. */
const together = (statuses: Status[]): Status =>
  (['REJECTED', 'MISSING', 'UPLOADED'] as const).find((status) => statuses.includes(status)) ?? 'APPROVED';

/**
 * With no documents `shown` is undefined and the item is MISSING; that case must be caught first,
 * because together returns APPROVED for an empty list. A rejected document is shown before the
 * others, so that the note belongs to the status: from APPROVED and REJECTED come the status
 * REJECTED and the second document with its note.
 */
function item(documents: Document[], { required = true } = {}) {
  const statuses = documents.map(({ status }) => status);
  const shown = documents.find(({ status }) => status === 'REJECTED') ?? documents[0];
  return {
    status: shown ? together(statuses) : ('MISSING' as const),
    required,
    review_note: shown?.review_note ?? null,
    document: shown ? documentRecord(shown) : null,
  };
}

function checklistOf({ documents, licence, vehicle }: Application) {
  const of = (type: DocumentType) => documents.filter(({ document_type }) => document_type === type);
  // The scanned card alone is not enough: while the licence details are not entered, MISSING is
  // mixed into its status. An UPLOADED card then counts as MISSING, but a REJECTED one stays
  // REJECTED, which ranks higher in together.
  const card = item(of('DRIVER_LICENCE'));
  const views = Object.fromEntries(
    photoViews.map((view) => {
      // Each view gets an entry even without a photo, so one absent view makes the whole set
      // MISSING unless another was rejected.
      const photo = of('VEHICLE_PHOTOS').find(({ details }) => details.photo_view === view);
      return [view, { status: photo?.status ?? 'MISSING', review_note: photo?.review_note ?? null }] as const;
    }),
  );
  return {
    identity_document: item(documents.filter(isIdentity)),
    driver_licence_prdp: licence ? card : { ...card, status: together([card.status, 'MISSING']) },
    background_check: item(of('CRIMINAL_SCREENING')),
    vehicle_specifications: {
      status: vehicle?.status ?? ('MISSING' as const),
      required: true,
      review_note: vehicle?.review_note ?? null,
    },
    vehicle_photos: {
      status: together(Object.values(views).map(({ status }) => status)),
      required: true,
      views,
    },
    operating_licence_or_receipt: item(of('OPERATING_LICENCE'), { required: false }),
    vehicle_safety_roadworthy: item(of('DEKRA_REPORT')),
    commercial_ehailing_insurance: item(of('INSURANCE'), { required: false }),
  };
}

/**
 * Waiting for review is enough here, so a driver can go on to the next step before anybody has
 * looked at the papers.
 */
const isSent = (status: Status) => status === 'UPLOADED' || status === 'APPROVED';

/** The whole application as the app reads it, with what the service concludes from it. */
export function stateOf(user: User, driver: Driver) {
  const application = applicationOf(user);
  const { documents, invoice, safety, submitted, rejected, selfieNote } = application;
  const payout = newAccountOf(user)?.account ?? application.payout;
  const active = driver.status === 'ACTIVE';
  const checklist = checklistOf(application);
  const address = documents.find(({ document_type }) => document_type === 'PROOF_OF_RESIDENCE');
  // Optional items can't hold up compliance, whatever their status. The proof of address has no
  // entry of its own in the checklist, so it is asked for under payout. For the briefing a
  // comparison of numbers will do, because readCard refuses to skip a card: 5 read of five means
  // that all were.
  const done = {
    selfie: user.photo !== null && !selfieNote,
    compliance: Object.values(checklist).every(({ required, status }) => !required || isSent(status)),
    payout: Boolean(invoice && payout && address && isSent(address.status)),
    briefing: safety.read === cards.length,
    assessment: safety.passed,
  };
  const scoped = (scope: Scope) =>
    documents.filter(({ document_type }) => kinds[document_type].scope === scope).map(documentRecord);
  // An ACTIVE driver counts as complete in every computed flag, even if the application has gaps.
  // The checklist is not overridden and still shows them.
  return {
    driver: {
      driver_status: driver.status,
      onboarding_status: driver.status !== 'PENDING' ? 'APPROVED' : rejected ? 'REJECTED' : 'PENDING',
      onboarding_review_note: application.refusal ?? null,
      ...application.licence,
    },
    profile: {
      first_name: user.firstName,
      middle_names: user.middleNames,
      last_name: user.lastName,
      display_name: user.displayName,
      date_of_birth: driver.dateOfBirth,
    },
    onboarding_profile: {
      primary_operating_city_label: cities[driver.cityCode],
      selfie_review_note: selfieNote,
    },
    computed: {
      next_step: active ? 'REVIEW_STATUS' : nextStep(done, submitted, rejected),
      compliance_complete: active || done.compliance,
      payout_complete: active || done.payout,
      briefing_complete: active || done.briefing,
      assessment_complete: active || done.assessment,
      application_submitted: active || submitted,
    },
    safety: {
      review_required_card: safety.review?.card ?? null,
      review_remaining_seconds: secondsLeft(safety),
      briefing_card_index: safety.read,
    },
    checklist,
    vehicle: application.vehicle,
    documents: scoped('DRIVER_DOCUMENT'),
    vehicle_documents: scoped('VEHICLE_DOCUMENT'),
    invoice_profile: invoice,
    payout_account: payout && payoutRecord(payout),
  };
}

/**
 * The full account number is taken out before the rest is spread, so it can't slip into the
 * answer; 1234567890 leaves only 7890.
 */
export const payoutRecord = ({ account_number, ...account }: NonNullable<Application['payout']>) => ({
  ...account,
  account_number_last4: account_number.slice(-4),
});

type Done = Record<'selfie' | 'compliance' | 'payout' | 'briefing' | 'assessment', boolean>;

/**
 * The order of the checks decides, as the first open point wins. Somebody without a selfie and
 * without a payout account is sent to ACCOUNT_DETAILS, and sees PAYOUT_AND_INVOICING only after
 * selfie and compliance are done.
 */
function nextStep(done: Done, submitted: boolean, rejected: boolean): string {
  // Whoever was declined first learns that, and why.
  if (rejected) return 'REVIEW_STATUS';
  if (!done.selfie) return 'ACCOUNT_DETAILS';
  // The review itself leads to a document that was sent back, but for the proof of address.
  if (!done.compliance && !submitted) return 'COMPLIANCE';
  // Asked before `submitted`, so that a proof of address sent back during the review still leads
  // the driver here.
  if (!done.payout) return 'PAYOUT_AND_INVOICING';
  if (submitted) return 'REVIEW_STATUS';
  if (!done.briefing) return 'SAFETY_BRIEFING';
  return done.assessment ? 'APPLICATION_SUMMARY' : 'SAFETY_ASSESSMENT';
}

/**
 * The selfie note is checked by itself because `computed` has no flag for it. Being active doesn't
 * override it either.
 */
export const isComplete = ({ computed, onboarding_profile }: ReturnType<typeof stateOf>) =>
  !onboarding_profile.selfie_review_note &&
  computed.compliance_complete &&
  computed.payout_complete &&
  computed.briefing_complete &&
  computed.assessment_complete;
