import { View } from 'react-native';
import { Txt } from '../../../ui/base/Txt';
import { space } from '../../../ui/base/tokens';
import { CheckBox } from '../../../ui/Check';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { Pill } from '../../../ui/Pill';
import { Card, ConsentPage, Note } from './ConsentPage';
import { RulesEditor } from './RulesEditor';
import { Chosen, Foot, Head, Obstacles, type PageProps, Paused, type RulesHub } from './RulesParts';
import { rulesConsent } from './rulesConsent';

export function RulesView(hub: RulesHub) {
  const { data, page } = hub;
  if (!data) return <ConsentPage consent={rulesConsent} view={hub} way={<Leave {...hub} />} />;
  const { owner_details: details } = data;
  if (!details)
    return (
      <ConsentPage consent={rulesConsent} view={hub}>
        <Head data={data} />
        <Note text="Only the owner can manage these rules. Their wallet choice, other members and saved payment rules are private. Family-funded rides are not available yet." />
        <Foot {...hub} />
      </ConsentPage>
    );
  const Page = { summary: Summary, edit: RulesEditor, review: Review, remove: Remove }[page];
  return <Page {...hub} data={data} details={details} />;
}

const Leave = ({ onClose }: RulesHub) => (
  <FundingButton secondary title="Back to Family payments" onPress={onClose} />
);

function Summary(hub: PageProps) {
  const { data, details, canEdit, canClear, onOpen } = hub;
  const { saved_rules: saved, wallet_available, state, members } = details;
  const gone = saved?.unavailable_member_count ?? 0;
  return (
    <ConsentPage
      consent={rulesConsent}
      view={hub}
      footer={
        <FundingButton
          title={saved ? 'Edit spending rules' : 'Choose spending rules'}
          disabled={!canEdit || !wallet_available}
          onPress={() => onOpen('edit')}
        />
      }
    >
      <Head data={data} />
      <Obstacles {...hub} />
      <Txt as="heading" header>
        Saved rules
      </Txt>
      {saved ? (
        <Card>
          <Txt as="value">{state === 'SAVED' ? 'Rules saved for later review' : 'Rules need review'}</Txt>
          <Txt>{`Wallet: ${wallet_available ? 'Your saved rider wallet' : 'Saved choice unavailable'}`}</Txt>
          <Chosen rules={saved} members={members} />
          {gone ? (
            <Txt
              muted
            >{`${gone} previously selected member${gone === 1 ? ' is' : 's are'} no longer available.`}</Txt>
          ) : null}
        </Card>
      ) : (
        <Card>
          <Txt as="value">No spending rules saved</Txt>
          <Txt muted>
            Choose travellers and who should cover fare increases. Neither payment responsibility nor
            membership is selected for you.
          </Txt>
        </Card>
      )}
      {saved ? (
        <FundingButton
          danger
          title="Clear saved rules"
          disabled={!canClear}
          onPress={() => onOpen('remove')}
        />
      ) : null}
      <Foot {...hub} />
    </ConsentPage>
  );
}

const Review = (hub: PageProps) => (
  <ConsentPage
    consent={rulesConsent}
    view={hub}
    footer={
      <>
        <FundingButton
          title="Save reviewed rules"
          busy={hub.change.busy}
          disabled={!hub.canSave || !hub.agreed}
          final
          onPress={hub.onSave}
        />
        <FundingButton secondary title="Back to edit rules" onPress={hub.onPrevious} />
      </>
    }
  >
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s }}>
      <Txt as="value" style={{ flexShrink: 1 }}>
        {hub.data.family_label}
      </Txt>
      <Pill text="Not active for rides" />
    </View>
    <Obstacles {...hub} />
    <Card title="Review before saving">
      <Txt>Your saved rider wallet</Txt>
      <Chosen rules={hub.draft} members={hub.details.members} />
    </Card>
    <Note text="Saving does not reserve or move funds, start a ride or authorise payments. You will review a new spending agreement before Family billing is enabled." />
    <CheckBox
      label="I understand these are saved rules for later review. Family-funded rides are not enabled."
      spoken="Acknowledge these rules do not enable Family payments"
      value={hub.agreed}
      disabled={!hub.canEdit}
      onChange={hub.onAgree}
    />
    <Foot {...hub} />
  </ConsentPage>
);

const Remove = (hub: PageProps) => (
  <ConsentPage
    consent={rulesConsent}
    view={hub}
    footer={
      <>
        <FundingButton
          danger
          title="Confirm clear rules"
          busy={hub.change.busy}
          disabled={!hub.canClear}
          final
          onPress={hub.onClear}
        />
        <FundingButton secondary title="Keep saved rules" onPress={hub.onPrevious} />
      </>
    }
  >
    <Txt as="heading" header>
      Clear these saved rules?
    </Txt>
    <Txt>
      Your Family spending selections will be cleared. Your personal wallet, balance and existing rides stay
      as they are.
    </Txt>
    <Paused {...hub} />
    <Foot {...hub} />
  </ConsentPage>
);
