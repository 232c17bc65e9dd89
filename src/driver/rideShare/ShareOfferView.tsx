import { collectionInstructions } from '../../trip/payment';
import { Txt } from '../../ui/base/Txt';
import { DriverAction } from '../../ui/kits/driverKit';
import { Button, Card, Copy, ErrorNotice } from '../../ui/kits/riderKit';
import { Pill } from '../../ui/Pill';
import { Foot } from '../../ui/page/Foot';
import { Page } from '../../ui/page/layout';
import { TopBar } from '../../ui/page/TopBar';
import { CashFirst } from '../trip/CashFirst';
import { pickupLine, type ShareOffer, tiersLabel } from './shareOffer';

type Props = {
  offer: ShareOffer;
  error: string;
  /** What is still to be collected in cash for the last trip, in cents. */
  cash?: number;
  /** Which answer is on its way. */
  answering: 'accept' | 'decline' | undefined;
  disabled: boolean;
  onClose: () => void;
  onAccept: () => void;
  onDecline: () => void;
};

export const ShareOfferView = ({
  offer,
  error,
  cash = 0,
  answering,
  disabled,
  onClose,
  ...answer
}: Props) => (
  <Page
    header={
      <TopBar
        title="Shared ride request"
        detail="Ride Share · multiple Riders"
        backLabel="Close"
        final
        onBack={onClose}
      />
    }
  >
    <CashFirst cents={cash} />
    <Card>
      <Pill text="RIDE SHARE" />
      <Txt as="title">{`${offer.required_passenger_capacity ?? 0} seats required`}</Txt>
      <Copy>{tiersLabel(offer)}</Copy>
      <Copy>{pickupLine(offer)}</Copy>
      <Copy muted>
        Accepting reserves your approved vehicle for this shared group. It does not create a solo job.
      </Copy>
      <Copy>{collectionInstructions('RIDE_SHARE', 'driver')}</Copy>
    </Card>
    <Foot>
      <ErrorNotice message={error} />
      <Button
        title={answering === 'accept' ? 'Accepting…' : 'Accept shared ride'}
        disabled={disabled}
        final
        onPress={answer.onAccept}
      />
      <DriverAction
        title={answering === 'decline' ? 'Declining…' : 'Decline'}
        secondary
        disabled={disabled}
        final
        onPress={answer.onDecline}
      />
    </Foot>
  </Page>
);
