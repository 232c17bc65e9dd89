import { View } from 'react-native';
import { Txt } from '../../../ui/base/Txt';
import { CheckBox, Radio } from '../../../ui/Check';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { MenuGroup } from '../../../ui/kits/riderMenuKit';
import { payers } from './approvalTexts';
import { ConsentPage } from './ConsentPage';
import { Foot, Obstacles, type PageProps, plans } from './RulesParts';
import { rulesConsent } from './rulesConsent';

/** Nobody is chosen unless the owner chooses them. */
export function RulesEditor(hub: PageProps) {
  const { details, draft, canEdit, onDraft } = hub;
  const { include_owner, member_ids, shortfall_policy } = draft;
  const choose = (id: string, isIn: boolean) =>
    onDraft({
      member_ids: isIn ? [...member_ids, id].sort() : member_ids.filter((other) => other !== id),
    });
  return (
    <ConsentPage
      consent={rulesConsent}
      view={hub}
      footer={
        <>
          <FundingButton
            title="Review spending rules"
            disabled={!hub.canSave}
            onPress={() => hub.onOpen('review')}
          />
          <FundingButton secondary title="Back to saved rules" onPress={hub.onPrevious} />
        </>
      }
    >
      <Obstacles {...hub} />
      <Txt as="heading" header>
        Who should be included?
      </Txt>
      <MenuGroup>
        <CheckBox
          label="You (owner)"
          spoken="Include You (owner) in Family spending rules"
          value={include_owner}
          disabled={!canEdit}
          onChange={(value) => onDraft({ include_owner: value })}
        />
        {details.members.map(({ id, label }) => (
          <CheckBox
            key={id}
            label={label}
            spoken={`Include ${label} in Family spending rules`}
            value={member_ids.includes(id)}
            disabled={!canEdit}
            onChange={(value) => choose(id, value)}
          />
        ))}
      </MenuGroup>
      {details.members.length ? null : (
        <Txt>No accepted members yet. Invitations do not grant spending access.</Txt>
      )}
      <Txt as="small" muted>
        Only selected, currently accepted members are included in these rules. New members are not added
        automatically.
      </Txt>
      <Txt as="heading" header>
        If the final fare increases
      </Txt>
      <MenuGroup>
        <View role="radiogroup" aria-label="If the final fare increases">
          {(['OWNER_FULL', 'TRAVELLER_OVERAGE'] as const).map((policy) => (
            <Radio
              key={policy}
              label={payers[policy]}
              detail={plans[policy]}
              value={policy === shortfall_policy}
              disabled={!canEdit}
              onChange={() => onDraft({ shortfall_policy: policy })}
            />
          ))}
        </View>
      </MenuGroup>
      <Txt as="small" muted>
        The final fare may include waiting, tolls and other applicable charges. This choice is saved for
        future review; it does not create debt or authorise charges today.
      </Txt>
      <Foot {...hub} />
    </ConsentPage>
  );
}
