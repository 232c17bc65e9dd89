/*
 * Defines the owner's fare permission: how it is read, given and revoked, and how a single trip is
 * checked against it. fareIntents lists the grounds, and both the reader and the changes use it,
 * so what is shown for review and what is sent follow the same rules. The trip review is a
 * separate read with a schema of its own.
 */
import * as v from 'valibot';
import { revision } from '../../../core/answers';
import type { ApiClient } from '../../../core/apiClient';
import { type FundingScope, readForTrip, tripAnswer } from '../familyOptions';
import { approvalAnswer } from './approvals';
import { consentReader, counted, movesNothing } from './consents';
import { consentTexts } from './consentTexts';
import { intentChanges, intentsOf, travel } from './intents';

/**
 * Serves as the contract of the answers and as the terms version inside the intent. Changing it
 * therefore changes what is accepted from the server and also which saved changes still pass.
 */
const farePermissionTerms = 'VURO_FAMILY_FARE_PERMISSION_1';
const travellerFareTerms = 'VURO_FAMILY_TRAVELLER_FARE_1';
const failure = 'FAMILY_FARE_RESPONSE_INVALID';
/**
 * Shared by the intent and the trip review, so an answer that claims wider coverage, such as ALL,
 * fails in both places.
 */
const coverage = v.literal('RESERVED_AMOUNT_ONLY');

/**
 * Taken from travel so that its limits hold here too: at most four members, with ids in rising
 * order and no duplicates.
 */
const { wallet_id, include_owner, member_ids, shortfall_policy } = travel;
/** Money that was set aside for a ride may pay for it, and never more than that. */
export const fareIntents = intentsOf({
  ...{ reservation_revision: counted, family_revision: counted, rule_revision: counted },
  ...{ choice_revision: counted, wallet_id, include_owner, member_ids, shortfall_policy, coverage },
  terms_version: v.literal(farePermissionTerms),
});

export const readFarePermission = consentReader('fare-permission', failure, (owner, familyId) =>
  approvalAnswer(farePermissionTerms, fareIntents, owner, familyId),
);

/**
 * The order of done matters. intentChanges takes its first key as the action that gives and its
 * second as the one that takes back, so swapping them would make APPROVE demand the empty intent.
 */
export const fareChanges = intentChanges({
  name: 'family.fare-permission',
  contract: farePermissionTerms,
  paths: {
    send: '/v1/me/family/fare-permissions/commands',
    lookUp: '/v1/me/family/fare-permissions/requests',
  },
  failure,
  intents: fareIntents,
  claims: movesNothing,
  done: { APPROVE: 'APPROVED', REVOKE: 'REVOKED' },
  outcomes: {
    APPROVED: 'Fare permission saved. No money moved; Family wallet booking remains unavailable.',
    REVOKED: 'Permission stopped for new bookings. Existing trip authority is kept.',
    NO_CHANGE: 'No change was needed. Current fare permission is shown.',
    REVISION_CHANGED: 'Your fare permission changed. Review the current information again.',
    CONTEXT_CHANGED: 'Your Family, wallet, rules or reservation approval changed. Review them again.',
    NOT_AVAILABLE: 'New fare permission is unavailable right now. Current information is shown.',
  },
  texts: consentTexts.fare,
});

/**
 * An available permission must have a revision of at least 1 and a maximum equal to the fare: for
 * 8450 cents, both 9000 and 8000 are refused. An unavailable one must have null for both.
 * quote_active is not tied to either case.
 */
const tripReview = v.pipe(
  v.object({
    ...tripAnswer,
    contract: v.literal(farePermissionTerms),
    quote_active: v.boolean(),
    permission_available: v.boolean(),
    permission_revision: v.nullable(counted),
    maximum_cents: v.nullable(revision),
    coverage,
    owner_terms: v.literal(farePermissionTerms),
    traveller_terms: v.literal(travellerFareTerms),
    reservation_made: v.literal(false),
    creation_enabled: v.literal(false),
    settlement_integrated: v.literal(false),
    live_collection_integrated: v.literal(false),
  }),
  v.check(({ permission_available, permission_revision, maximum_cents, amount_cents }) =>
    permission_available
      ? permission_revision !== null && maximum_cents === amount_cents
      : permission_revision === null && maximum_cents === null,
  ),
);
/** Whether the owner lets reserved money pay for exactly this trip. */
export type TripFareReview = v.InferOutput<typeof tripReview>;

/**
 * Passes the same failure code as the other fare reads, so callers meet one error for an invalid
 * answer.
 */
export const readTripFareReview = (
  api: Pick<ApiClient, 'request' | 'epoch' | 'session'>,
  owner: string,
  scope: FundingScope,
) => readForTrip(api, owner, scope, { path: 'fare-permission-review', schema: tripReview, failure });
