import { Txt } from '../../../ui/base/Txt';
import { shared } from '../../../ui/base/tokens';
import { IconTile } from '../../../ui/IconTile';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { Pill } from '../../../ui/Pill';
import { ChoiceFrame, type ChoiceHub, type ChoiceProps } from './ChoiceFrame';
import { ChoiceOverview } from './ChoiceOverview';
import { Card, Note } from './ConsentPage';

export function ChoiceView(hub: ChoiceHub) {
  const { data, page } = hub;
  if (!data) return <ChoiceFrame {...hub} />;
  const owns = data.role === 'OWNER';
  if (page === 'cards') return <Cards {...hub} />;
  if (owns && page === 'review') return <Review {...hub} data={data} />;
  if (owns && page === 'remove') return <Remove {...hub} />;
  return <ChoiceOverview {...hub} data={data} />;
}

const Back = ({ onPrevious }: ChoiceHub) => (
  <FundingButton secondary title="Back to payment choices" onPress={onPrevious} />
);

const Review = (hub: ChoiceProps) => (
  <ChoiceFrame
    {...hub}
    footer={
      <>
        <FundingButton
          title="Save wallet choice"
          busy={hub.change.busy}
          disabled={!hub.canSave || !hub.selected}
          final
          onPress={hub.onSave}
        />
        <Back {...hub} />
      </>
    }
  >
    <Txt as="heading" header>
      Review your wallet choice
    </Txt>
    <Card>
      <IconTile icon="wallet" size={44} />
      <Pill text="Choice only" />
      <Txt as="value">Your rider wallet</Txt>
      <Txt>{`Save this choice for ${hub.data.family_label}?`}</Txt>
    </Card>
    <Note text="This does not add funds, authorise a payment, grant members access to your wallet or enable Family billing." />
    {hub.selected || hub.change.busy || hub.change.pending ? null : (
      <Txt alert color={shared.bad.ink}>
        This wallet is no longer available. Go back and refresh your choices.
      </Txt>
    )}
  </ChoiceFrame>
);

const Remove = (hub: ChoiceHub) => (
  <ChoiceFrame
    {...hub}
    footer={
      <>
        <FundingButton
          danger
          title="Confirm removal"
          label="Confirm Family wallet choice removal"
          busy={hub.change.busy}
          disabled={!hub.canRemove}
          final
          onPress={hub.onRemove}
        />
        <FundingButton secondary title="Keep wallet choice" onPress={hub.onPrevious} />
      </>
    }
  >
    <IconTile icon="trash" size={64} color={shared.bad.ink} fill={shared.bad.fill} />
    <Txt as="heading" header>
      Remove this wallet choice?
    </Txt>
    <Txt>
      Only the saved Family choice is removed. Your personal wallet, balance, payment methods, trips and
      receipts are kept. No money moves.
    </Txt>
  </ChoiceFrame>
);

const Cards = (hub: ChoiceHub) => (
  <ChoiceFrame {...hub} footer={<Back {...hub} />}>
    <Txt as="heading" header>
      Card payments are not available yet
    </Txt>
    <Txt>
      You cannot add, share, charge or delete a payment card here. Do not enter a card number or security
      code. No card is linked to Family billing.
    </Txt>
  </ChoiceFrame>
);
