import type { ShortfallPolicy } from './intents';
import { type FamilyRules, readFamilyRules, ruleChanges, ruleIntents } from './spendingRules';
import type { Consent } from './useConsent';

export type RulesPage = 'summary' | 'edit' | 'review' | 'remove';

/** Whom the owner chose, and who is to pay what a ride costs more. */
export type RulesDraft = {
  include_owner: boolean;
  member_ids: readonly string[];
  shortfall_policy: ShortfallPolicy | null;
};
export const draftOf = ({ owner_details }: FamilyRules): RulesDraft => {
  const saved = owner_details?.saved_rules;
  return saved ?? { include_owner: false, member_ids: [], shortfall_policy: null };
};

/** What saving this draft asks for; null while it can't be saved. */
export function rulesIntent({ owner_details: details }: FamilyRules, draft: RulesDraft) {
  const known = draft.member_ids.every((id) => details?.members.some((member) => member.id === id));
  return details && known
    ? ruleIntents.give({
        ...{ ...details, ...draft, member_ids: [...draft.member_ids].sort() },
        expected_revision: details.revision,
        terms_version: 'VURO_FAMILY_SPENDING_RULES_1',
      })
    : null;
}

export const rulesConsent: Consent<FamilyRules, Parameters<typeof ruleChanges.body>[0], RulesPage> = {
  kind: ruleChanges,
  read: readFamilyRules,
  host: 'Family payments',
  unavailable: [403, 404, 503],
  groundsOf: ({ owner_details: details }) => [
    ...[details?.revision, details?.family_revision, details?.choice_revision],
    ...[details?.wallet_id, details?.members.map(({ id }) => id)],
  ],
  // Whatever else is in doubt, saved rules can be cleared.
  may: (action, { settings_available, owner_details }, blocked) =>
    action === 'CLEAR' ? Boolean(owner_details?.saved_rules) : !blocked && settings_available,
  mayRepeat: ({ action }, data) =>
    action === 'CLEAR' || (data?.feature_enabled === true && data.email_verified),
  pages: {
    summary: { title: 'Family spending rules', name: 'saved rules' },
    edit: { title: 'Choose spending rules', name: 'edit rules' },
    review: { title: 'Review spending rules' },
    remove: { title: 'Clear saved rules?' },
  },
  texts: {
    loading: 'Checking current Family, wallet choice and rules…',
    error: {
      title: 'Spending rules couldn’t be refreshed',
      text: 'Reconnect and try again. No editable rules are shown until current access is confirmed.',
      button: 'Retry spending rules',
    },
    unavailable: {
      title: 'Spending rules are unavailable here',
      text: 'Family access may have changed, or this service may not be available yet.',
      button: 'Retry spending rules',
    },
    changed: 'Your Family, wallet choice or rules changed. Review the current information before saving.',
    elsewhere: 'A saved rules request for another Family is kept under its original reference.',
  },
};
