import { retryNeeded } from '../../trip/paystackTrip';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { InSight } from '../../ui/page/InSight';
import { CardChargeForm } from './CardChargeForm';
import type { CardCharge } from './useCardCharge';
import type { CardRide } from './useCardRide';

type Props = { ride: Pick<CardRide, 'card' | 'charge'>; onAddCard: () => void };

/** After a declined card: the rider agrees to pay again, and the same ride looks for a driver once more. */
export const RiderPaystackRecoveryCard = ({ ride: { card, charge }, onAddCard }: Props) =>
  retryNeeded(card.data) ? (
    <InSight>
      <RetryPayment charge={charge} historical={card.data?.environment !== 'live'} onAddCard={onAddCard} />
    </InSight>
  ) : null;

type ViewProps = { charge: CardCharge; historical: boolean; onAddCard: () => void };
export const RetryPayment = ({ charge, historical, onAddCard }: ViewProps) => (
  <Card>
    <Heading>Retry card payment</Heading>
    <Copy>
      Paystack confirmed the previous charge failed. Your driver was released. Choose a saved card and give
      fresh consent to resume this same ride.
    </Copy>
    {historical ? (
      <Copy muted>
        This is a historical TEST payment record. New TEST retries are not mixed with LIVE saved cards.
      </Copy>
    ) : (
      <CardChargeForm
        charge={charge}
        spoken="Retry with"
        consent="I authorise one new fare charge only after a driver accepts this retry."
        terms="Fresh consent:"
        onAddCard={onAddCard}
      />
    )}
    <ErrorNotice
      message={
        charge.error ||
        (charge.cardsFailed &&
          'Saved live cards could not be refreshed. Add or restore an active saved card before retrying.') ||
        ''
      }
    />
    {charge.result ? <Copy>{charge.result}</Copy> : null}
    {historical ? null : charge.unread && !charge.busy ? (
      <Button title="Refresh this ride" onPress={charge.onReadAgain} />
    ) : (
      <Button
        title={charge.busy ? 'Retrying…' : 'Retry this ride'}
        busy={charge.busy}
        disabled={!charge.busy && !charge.consent}
        final
        onPress={charge.onPay}
      />
    )}
  </Card>
);
