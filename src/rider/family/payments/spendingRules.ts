import * as v from 'valibot';
import { areUnique, revision } from '../../../core/answers';
import { lowerUuid } from '../familyBooking';
import { label } from '../familyOptions';
import { aboutFamily, consentReader, counted } from './consents';
import { consentTexts } from './consentTexts';
import { intentChanges, intentsOf, travel } from './intents';

const contract = 'VURO_FAMILY_RULES_1';
const failure = 'FAMILY_RULES_RESPONSE_INVALID';
const terms_version = v.literal('VURO_FAMILY_SPENDING_RULES_1');

/** Rules are kept for later: they pay for nothing. */
const withoutAuthority = {
  rules_only: v.literal(true),
  spending_authority: v.literal('NONE'),
  funded_booking_integrated: v.literal(false),
  live_collection_integrated: v.literal(false),
};

export const ruleIntents = intentsOf({
  ...{ family_revision: counted, choice_revision: counted, ...travel, terms_version },
});

const { wallet_id, ...chosen } = travel;
const savedRules = v.pipe(
  v.object({ ...chosen, unavailable_member_count: revision, terms_version }),
  v.check(({ member_ids, unavailable_member_count }) => member_ids.length + unavailable_member_count <= 4),
);
const details = v.pipe(
  v.object({
    revision,
    family_revision: counted,
    choice_revision: revision,
    wallet_available: v.boolean(),
    wallet_id: v.nullable(wallet_id),
    state: v.picklist(['NOT_SAVED', 'SAVED', 'REVIEW_REQUIRED']),
    /** Who could be chosen: all that have joined. */
    members: v.pipe(
      v.array(v.object({ id: lowerUuid, label })),
      v.maxLength(4),
      v.check((members) => areUnique(members.map(({ id }) => id))),
    ),
    saved_rules: v.nullable(savedRules),
  }),
  v.check((it) => it.wallet_available === (it.wallet_id !== null)),
  v.check(({ state, saved_rules: saved, ...it }) => {
    if (!saved) return state === 'NOT_SAVED';
    const known = saved.member_ids.every((id) => it.members.some((member) => member.id === id));
    if (state === 'NOT_SAVED' || it.revision === 0 || !known) return false;
    const holds =
      it.wallet_available &&
      saved.unavailable_member_count === 0 &&
      (saved.include_owner || saved.member_ids.length > 0);
    return state === 'REVIEW_REQUIRED' || holds;
  }),
);

const rules = (owner: string, familyId: string) =>
  v.pipe(
    v.object({
      ...aboutFamily(contract, owner, familyId),
      ...withoutAuthority,
      email_verified: v.boolean(),
      owner_details: v.nullable(details),
    }),
    v.check(({ role, feature_enabled, email_verified, settings_available }) => {
      return settings_available === (feature_enabled && email_verified && role === 'OWNER');
    }),
    v.check(({ role, owner_details }) => (role === 'OWNER') === (owner_details !== null)),
  );
/** Whose rides a family's money would be for, and who pays what one costs more. */
export type FamilyRules = v.InferOutput<ReturnType<typeof rules>>;
export const readFamilyRules = consentReader('spending-rules', failure, rules);

export const ruleChanges = intentChanges({
  name: 'family.spending-rules',
  contract,
  paths: {
    send: '/v1/me/family/spending-rules/commands',
    lookUp: '/v1/me/family/spending-rules/requests',
  },
  failure,
  intents: ruleIntents,
  claims: withoutAuthority,
  done: { SAVE: 'SAVED', CLEAR: 'CLEARED' },
  outcomes: {
    SAVED: 'Spending rules saved. Family-funded rides are not enabled.',
    CLEARED: 'Saved spending rules cleared. Your wallet and existing rides are kept.',
    NO_CHANGE: 'No change was needed. Current rules are shown.',
    REVISION_CHANGED: 'The saved rules changed. Review the latest information before saving.',
    CONTEXT_CHANGED: 'Your Family or wallet choice changed. Review the current information before saving.',
    WALLET_UNAVAILABLE: 'Your saved wallet is unavailable. Review your Family payment choice.',
    MEMBER_UNAVAILABLE: 'A selected member is no longer available. Review the current member list.',
    NOT_AVAILABLE: 'Saving these rules is unavailable right now. Current settings are shown.',
  },
  texts: consentTexts.rules,
});
