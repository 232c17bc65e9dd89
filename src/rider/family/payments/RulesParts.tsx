import { View } from 'react-native';
import { Txt } from '../../../ui/base/Txt';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { Held } from '../hold';
import { payers } from './approvalTexts';
import { Card, type ConsentView, FamilyHead, Note } from './ConsentPage';
import type { ShortfallPolicy } from './intents';
import type { RulesDraft, RulesPage } from './rulesConsent';
import type { FamilyRules } from './spendingRules';

export type RulesHub = ConsentView & {
  data: FamilyRules | null;
  page: RulesPage;
  below: RulesPage | undefined;
  draft: RulesDraft;
  canEdit: boolean;
  canSave: boolean;
  canClear: boolean;
  onOpen: (page: RulesPage) => void;
  onDraft: (draft: Partial<RulesDraft>) => void;
  onSave: () => void;
  onClear: () => void;
  onWallet: () => void;
};
type Details = NonNullable<FamilyRules['owner_details']>;

export type PageProps = RulesHub & { data: FamilyRules; details: Details };

export const Head = ({ data }: { data: FamilyRules }) => (
  <FamilyHead
    icon="users"
    family={data.family_label}
    pill="Not active for rides"
    text="Save the rules you want to review for Family-funded rides. A new spending agreement will be required before payments can start."
  />
);

export const Foot = ({ page, change, onRefresh }: RulesHub) => (
  <>
    <Note
      when={page !== 'review'}
      text="Family-funded bookings and wallet spending remain unavailable. These saved rules cannot become payment authority automatically."
    />
    <FundingButton secondary title="Refresh spending rules" disabled={change.busy} onPress={onRefresh} />
  </>
);

/** Why rules can't be saved for now, and that they can be cleared all the same. */
export const Paused = ({ data }: PageProps) => (
  <>
    <Note
      when={!data.feature_enabled}
      text="Saving new rules is paused. You can still clear saved rules and check an existing request."
    />
    <Note
      when={!data.email_verified}
      text="Verify your account email before saving rules. Clearing saved rules remains available."
    />
  </>
);

/** What stands in the way of new rules, on every page of them. */
export const Obstacles = (hub: PageProps) => (
  <>
    <Held
      hold={hub.blocked}
      text="Finish the pending Family or wallet-choice change before saving new rules."
    />
    <Paused {...hub} />
    {hub.details.wallet_available ? null : (
      <Card title="Choose an available wallet first">
        <Txt>
          An active ZAR rider wallet must be saved as your Family payment choice. No wallet is created by this
          screen.
        </Txt>
        <FundingButton
          secondary
          title="Review Family wallet choice"
          disabled={!hub.free}
          onPress={hub.onWallet}
        />
      </Card>
    )}
    <Note
      when={hub.details.state === 'REVIEW_REQUIRED'}
      text="Your Family members or wallet choice changed. Review the current information before saving again. Removed members do not carry over when they rejoin."
    />
  </>
);

export const plans: Readonly<Record<ShortfallPolicy, string>> = {
  OWNER_FULL:
    'Plan for the owner to cover the final fare, including any waiting, tolls or additional charges.',
  TRAVELLER_OVERAGE:
    'Plan for the Family wallet to cover the reserved amount, with the traveller responsible for any additional fare.',
};

/** Who may ride on the family's money, and who pays what a ride costs more. */
export function Chosen({ rules, members }: { rules: RulesDraft; members: Details['members'] }) {
  const { include_owner, member_ids, shortfall_policy: policy } = rules;
  const names = member_ids.map(
    (id) => members.find((member) => member.id === id)?.label ?? 'Unavailable member',
  );
  return (
    <>
      <View>
        <Txt muted>Selected travellers</Txt>
        {[...(include_owner ? ['You (owner)'] : []), ...names].map((name, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two may have the same name
          <Txt key={at}>{`• ${name}`}</Txt>
        ))}
      </View>
      <View>
        <Txt as="value">{policy ? payers[policy] : 'Not selected'}</Txt>
        <Txt as="small" muted>
          {policy ? plans[policy] : 'Choose who would be responsible for fare increases.'}
        </Txt>
      </View>
    </>
  );
}
