import { Box } from '../../ui/base/Box';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { walletMoney } from '../../ui/formats/money';
import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletPage } from '../../ui/kits/WalletPage';
import { walletColours } from '../../ui/kits/walletKit';
import { CardRow } from '../cards/CardChoice';
import type { FundingCard, FundingRequest } from './funding';

type Props = {
  request: FundingRequest;
  card: FundingCard;
  busy: boolean;
  canConfirm: boolean;
  error: string;
  onConfirm: () => void;
  onBack: () => void;
};

/** The last look at a top-up before the card is charged. */
export function FundingReview({ request, card, busy, canConfirm, error, onConfirm, onBack }: Props) {
  const amount = walletMoney(request.amountCents);
  return (
    <WalletPage
      title="Review top-up"
      backLabel="Back to amount"
      onBack={onBack}
      news={error}
      footer={
        <>
          <FundingButton
            title={`Confirm ${amount}`}
            busy={busy}
            disabled={!canConfirm && !busy}
            final
            onPress={onConfirm}
          />
          <FundingButton title="Back to amount" secondary disabled={busy} onPress={onBack} />
        </>
      }
    >
      <Notice mood="bad" text={error} />
      <Txt muted center>
        Add to your wallet
      </Txt>
      <Txt as="display" center grow={1.2} style={{ fontSize: 40, lineHeight: 48 }}>
        {amount}
      </Txt>
      <Box border={walletColours.line} pad={0} style={{ paddingHorizontal: 14 }}>
        <CardRow card={card} last />
      </Box>
      <Txt>{`Your selected card will be charged ${amount} when you confirm.`}</Txt>
      <Txt muted>Your wallet balance updates after payment and the wallet entry are confirmed.</Txt>
    </WalletPage>
  );
}
