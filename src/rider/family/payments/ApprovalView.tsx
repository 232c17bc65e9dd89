import { View } from 'react-native';
import { Txt } from '../../../ui/base/Txt';
import { shared, space, tones } from '../../../ui/base/tokens';
import { CheckBox } from '../../../ui/Check';
import { Icon } from '../../../ui/Icon';
import { IconTile } from '../../../ui/IconTile';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { Held } from '../hold';
import { ApprovalSummary } from './ApprovalSummary';
import type { ApprovalConsent } from './approvalConsents';
import type { Approval } from './approvals';
import { type ApprovalPage, payers } from './approvalTexts';
import { Card, ConsentPage, type ConsentView, Note } from './ConsentPage';

export type ApprovalHub = ConsentView & {
  consent: ApprovalConsent;
  data: Approval | null;
  page: ApprovalPage;
  below: ApprovalPage | undefined;
  canApprove: boolean;
  canRevoke: boolean;
  onOpen: (page: ApprovalPage) => void;
  onApprove: () => void;
  onRevoke: () => void;
  /** Leads to what the owner has to agree to first. */
  onGround: () => void;
};

/** One of the owner's two approvals: that the wallet may set fares aside, or pay them. Members read what it means. */
export function ApprovalView(hub: ApprovalHub) {
  const { data, page } = hub;
  if (data && page === 'terms') return <Terms {...hub} />;
  if (data?.role === 'OWNER' && page === 'review') return <Review {...hub} data={data} />;
  if (data?.role === 'OWNER' && page === 'revoke') return <Revoke {...hub} data={data} />;
  return <ApprovalSummary {...hub} />;
}

const Family = ({ data }: { data: Approval }) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: space.s }}>
    <Icon name="wallet" size={20} color={tones.menu.accent} />
    <Txt muted style={{ flexShrink: 1 }}>
      {data.family_label}
    </Txt>
  </View>
);

function Review(hub: ApprovalHub & { data: Approval }) {
  const { consent, data, canApprove } = hub;
  const { texts } = consent;
  const review = data.owner_details?.review;
  const travellers = [
    ...(review?.include_owner ? ['You · Family owner'] : []),
    ...(review?.members ?? []).map(({ label }) => label),
  ];
  return (
    <ConsentPage
      consent={consent}
      view={hub}
      footer={
        <>
          <FundingButton
            title={texts.review.button}
            busy={hub.change.busy}
            disabled={!canApprove || !hub.agreed}
            final
            onPress={hub.onApprove}
          />
          <FundingButton secondary title={texts.buttons.back} onPress={hub.onPrevious} />
        </>
      }
    >
      <Family data={data} />
      <Held hold={hub.blocked} text={texts.blocked} />
      <View style={{ gap: space.xs }}>
        <Txt as="heading" header>
          {texts.review.title}
        </Txt>
        <Txt muted>{texts.review.text}</Txt>
      </View>
      {review ? (
        <>
          <Card title="Selected travellers">
            {travellers.map((name, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: two may have the same name
              <View key={at} style={{ flexDirection: 'row', alignItems: 'center', gap: space.s }}>
                <Icon name="user" size={20} color={tones.menu.muted} />
                <Txt style={{ flexShrink: 1 }}>{name}</Txt>
              </View>
            ))}
          </Card>
          <Card title="Your rider wallet">
            {texts.review.wallet.map((text) => (
              <Txt key={text}>{text}</Txt>
            ))}
            <Txt as="small" muted>
              {`Saved fare-increase plan: ${payers[review.shortfall_policy]}. ${texts.review.plan}`}
            </Txt>
          </Card>
        </>
      ) : (
        <Note text={texts.review.gone} />
      )}
      <Note text={texts.review.note} />
      <CheckBox
        label={texts.review.agree}
        spoken={texts.review.spoken}
        value={hub.agreed}
        disabled={!canApprove}
        onChange={hub.onAgree}
      />
    </ConsentPage>
  );
}

function Revoke(hub: ApprovalHub & { data: Approval }) {
  const { revoke } = hub.consent.texts;
  return (
    <ConsentPage
      consent={hub.consent}
      view={hub}
      footer={
        <>
          <FundingButton
            danger
            title="Confirm stop"
            busy={hub.change.busy}
            disabled={!hub.canRevoke}
            final
            onPress={hub.onRevoke}
          />
          <FundingButton secondary title={revoke.keep} onPress={hub.onPrevious} />
        </>
      }
    >
      <Family data={hub.data} />
      <IconTile icon="lock" size={64} color={shared.bad.ink} fill={shared.bad.fill} />
      <Txt as="heading" header>
        {revoke.title}
      </Txt>
      <Txt>{revoke.text}</Txt>
      <Note text={revoke.note} />
    </ConsentPage>
  );
}

function Terms(hub: ApprovalHub) {
  const { terms, buttons } = hub.consent.texts;
  return (
    <ConsentPage
      consent={hub.consent}
      view={hub}
      footer={<FundingButton secondary title={buttons.back} onPress={hub.onPrevious} />}
    >
      <Txt as="heading" header>
        {terms.title}
      </Txt>
      <Card title={terms.heading}>
        {terms.paragraphs.map((text) => (
          <Txt key={text}>{text}</Txt>
        ))}
      </Card>
    </ConsentPage>
  );
}
