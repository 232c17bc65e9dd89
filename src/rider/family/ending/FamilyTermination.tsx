import { View } from 'react-native';
import { EndingFrame, type EndingWords } from '../../../trip/ending/EndingFrame';
import { Row } from '../../../ui/base/Row';
import { Txt } from '../../../ui/base/Txt';
import { shared, space } from '../../../ui/base/tokens';
import { money } from '../../../ui/formats/money';
import { Icon } from '../../../ui/Icon';
import { Copy, Heading } from '../../../ui/kits/riderKit';
import type { EndingReview, FamilyCancellation, FamilyEnding } from './endingReview';
import type { FamilyEndingView } from './useFamilyEnding';

const cancelling: EndingWords & { details: string; again: string } = {
  closed: 'Need to cancel?',
  start: 'Cancel ride',
  heading: 'Cancel this Family ride?',
  instruction: 'Choose a reason, then review the current fee and your Family reservation before confirming.',
  details: 'Cancellation reason details',
  review: 'Review cancellation',
  again: 'Refresh cancellation review',
  confirm: 'Confirm cancellation',
};
const ending: typeof cancelling = {
  closed: 'Need to finish early?',
  start: 'End ride early',
  heading: 'Finish this Family ride here?',
  instruction:
    'Stop somewhere safe, then choose a reason. The recorded journey goes to fare review when you confirm.',
  details: 'Early-ending reason details',
  review: 'Review recorded journey',
  again: 'Refresh recorded journey',
  confirm: 'Confirm early ending',
};

/** How a rider ends a ride that a family's wallet pays for. */
export function FamilyTermination({ review, expired, ...view }: FamilyEndingView) {
  const say = view.early ? ending : cancelling;
  return (
    <View testID={view.early ? 'family-early-ending' : 'family-cancellation'}>
      <EndingFrame
        {...view}
        say={review ? { ...say, review: say.again } : say}
        spoken={say.details}
        fresh={review !== null && !expired}
        canConfirm={!expired}
      >
        {review ? <Review review={review} expired={expired} /> : null}
      </EndingFrame>
    </View>
  );
}

const Review = ({ review, expired }: { review: EndingReview; expired: boolean }) =>
  review.ending ? (
    <Ending ending={review.ending} expired={expired} />
  ) : (
    <Cancellation cancellation={review.cancellation} expired={expired} />
  );

const Title = ({ text }: { text: string }) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: space.s }}>
    <Icon name="wallet" />
    <Heading>{text}</Heading>
  </View>
);

const outcomes = {
  RETURN_ALL:
    'No cancellation fee applies. The full reservation returns to the original owner’s rider wallet after confirmation.',
  SETTLE_RESERVED:
    'The fee uses the existing reserved funds. The unused amount returns to the original owner’s rider wallet after confirmation. No cash is due for a confirmed settled fee.',
  REVIEW_REQUIRED:
    'Confirming cancels the ride and sends the charge for review. Funds stay held. No cancellation payment, unused-funds return, extra debit or cash fallback is confirmed.',
};

function Cancellation({ cancellation: it, expired }: { cancellation: FamilyCancellation; expired: boolean }) {
  const open = it.disposition === 'REVIEW_REQUIRED';
  return (
    <>
      <Title text="Family reservation" />
      <View>
        <Row title="Reserved estimate" value={money(it.reserved_cents)} />
        <Row title="Cancellation fee" value={money(it.cancellation_fee_cents)} last={open} />
        {open ? null : (
          <Row title="Return to the owner’s rider wallet" value={money(it.returned_cents)} last />
        )}
      </View>
      {open ? <Heading>Reservation needs review</Heading> : null}
      <Copy>{outcomes[it.disposition]}</Copy>
      <Copy muted>
        This is a review, not a receipt. The backend checks the fee and funding again when you confirm. A
        wallet return is not a bank transfer or card refund.
      </Copy>
      {expired ? (
        <Txt alert color={shared.bad.ink}>
          Review expired. Refresh before confirming.
        </Txt>
      ) : null}
    </>
  );
}

function Ending({
  ending: { reserved_cents, recorded_cents },
  expired,
}: {
  ending: FamilyEnding;
  expired: boolean;
}) {
  const known = reserved_cents !== null;
  return (
    <>
      <Title text="Review before ending" />
      <View>
        <Row title="Reserved estimate" value={known ? money(reserved_cents) : 'Needs checking'} />
        <Row
          title="Recorded journey fare"
          value={recorded_cents === null ? 'Needs review' : money(recorded_cents)}
          last
        />
      </View>
      <Heading>{known ? 'Fare review required' : 'Family payment needs checking'}</Heading>
      <Copy>
        {known
          ? 'Confirming ends the ride. Family funds stay held while the fare is reviewed. This amount is not an approved charge or payment receipt. Do not pay cash or make another payment while it is checked.'
          : 'Confirming ends the ride and sends the fare for review. The original reservation could not be confirmed. No fare payment or wallet return is confirmed. Do not make another payment while this is checked.'}
      </Copy>
      <Copy muted>
        {known
          ? 'An approved fare can use only the authorised reserved amount. A waived fare returns the full reservation to the original owner’s rider wallet. Approval and timing are not guaranteed.'
          : 'Support must check the original payment record before confirming any charge or wallet return.'}
      </Copy>
      <Copy muted>
        {expired
          ? 'This review expired. Refresh the recorded journey before confirming.'
          : 'This review lasts up to 30 seconds. Reviewing or closing it does not end the ride.'}
      </Copy>
    </>
  );
}
