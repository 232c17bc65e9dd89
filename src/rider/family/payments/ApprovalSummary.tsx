import { Txt } from '../../../ui/base/Txt';
import { walletMoney } from '../../../ui/formats/money';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { Pill } from '../../../ui/Pill';
import { Held } from '../hold';
import type { ApprovalHub } from './ApprovalView';
import type { Approval, ApprovalState } from './approvals';
import { Card, ConsentPage, FamilyHead, Note } from './ConsentPage';
import type { Reservations } from './reservations';

const moods: Readonly<Record<ApprovalState, 'good' | 'warn' | 'info'>> = {
  APPROVED: 'good',
  REVIEW_REQUIRED: 'warn',
  NOT_APPROVED: 'info',
  REVOKED: 'info',
  OWNER_MANAGED: 'info',
};

/** How the approval stands, and what the owner can do about it. */
export function ApprovalSummary(hub: ApprovalHub) {
  const { consent, data, change, canRevoke } = hub;
  const { texts } = consent;
  const { buttons } = texts;
  if (!data) return <ConsentPage consent={consent} view={hub} />;
  const { approval_status: status, owner_details: details } = data;
  const state = texts.states[status];
  const stops = status === 'APPROVED' || status === 'REVIEW_REQUIRED';
  return (
    <ConsentPage
      consent={consent}
      view={hub}
      footer={
        details && status !== 'APPROVED' ? (
          <FundingButton
            title={buttons.review}
            disabled={!hub.canApprove}
            onPress={() => hub.onOpen('review')}
          />
        ) : null
      }
    >
      <FamilyHead icon="wallet" family={data.family_label} pill="Billing unavailable" text={texts.intro} />
      <Held hold={hub.blocked} text={texts.blocked} />
      <Note when={data.role !== 'OWNER'} text={texts.member} />
      <Card title={texts.title}>
        <Pill mood={moods[status]} text={state.label} />
        <Txt>{state.text}</Txt>
      </Card>
      <Limits data={data} />
      {details ? (
        <>
          <Note when={!data.feature_enabled} text={texts.paused} />
          <Note when={!data.family_active} text={texts.inactive} />
          <Note when={!details.review && data.family_active} text={texts.missing} />
          {stops ? (
            <FundingButton
              danger
              title={buttons.stop}
              disabled={!canRevoke}
              onPress={() => hub.onOpen('revoke')}
            />
          ) : null}
          <FundingButton
            secondary
            title={texts.ground}
            disabled={!hub.free || (isReservations(data) && !data.family_active)}
            onPress={hub.onGround}
          />
        </>
      ) : null}
      <Note text={texts.closing} />
      <FundingButton secondary title={buttons.terms} onPress={() => hub.onOpen('terms')} />
      <FundingButton secondary title={buttons.refresh} disabled={change.busy} onPress={hub.onRefresh} />
    </ConsentPage>
  );
}

const isReservations = (data: Approval): data is Reservations =>
  data.contract === 'VURO_FAMILY_RESERVATIONS_1';

/** What is set aside now. Where the approval is for paying fares: that no more than this may be used. */
function Limits({ data }: { data: Approval }) {
  if (!isReservations(data))
    return (
      <Card title="Only reserved funds">
        <Txt>
          A future confirmed fare may use up to that trip’s reserved estimate. Reserving funds is not payment
          success.
        </Txt>
        <Txt>
          This permission does not authorise extra wallet debits, top-ups, card charges, debt or a switch to
          cash. Any excess needs a separate review.
        </Txt>
      </Card>
    );
  if (!data.owner_details) return null;
  const { reserved_cents, reserved_count: count, available_cents } = data.owner_details;
  return (
    <Card title="Your reserved funds">
      <Txt as="title">{walletMoney(reserved_cents)}</Txt>
      <Txt muted>
        {count
          ? `${count} reservation${count === 1 ? '' : 's'} still held. Reserved funds are not a payment receipt.`
          : 'No funds are reserved for this Family.'}
      </Txt>
      {available_cents === null ? null : (
        <Txt>{`Available wallet balance: ${walletMoney(available_cents)}`}</Txt>
      )}
    </Card>
  );
}
