import { useState } from 'react';
import * as v from 'valibot';
import { readAnswer } from '../../core/answers';
import type { ApiClient } from '../../core/apiClient';
import { type PaystackTrip, retryNeeded, retryPaystackTrip } from '../../trip/paystackTrip';
import { InSight } from '../../ui/InSight';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { RiderAddPaystackCard } from '../cards/RiderAddPaystackCard';
import { CardChargeForm } from './CardChargeForm';
import { PAYSTACK_TRIP_CONSENT_VERSION } from './ridePayment';
import { type CardCharge, useCardCharge } from './useCardCharge';

type Props = {
  api: ApiClient;
  jobId: string;
  status: PaystackTrip | undefined;
  /** Reads the charge and the ride anew; gives nothing when that failed. */
  onChanged: () => Promise<unknown>;
};

/** The charge of a ride failed: with a card and a new consent the same ride looks for a driver again. */
export function RiderPaystackRecoveryCard({ api, jobId, status, onChanged }: Props) {
  const [adding, setAdding] = useState(false);
  const needed = retryNeeded(status);
  const live = status?.environment === 'live';
  const charge = useCardCharge({
    api,
    due: needed && live ? `${jobId} ${status.operation?.id}` : null,
    termsVersion: PAYSTACK_TRIP_CONSENT_VERSION,
    uncertain:
      'The retry result is uncertain. Refresh this ride before trying again; do not create another retry yet.',
    refresh: onChanged,
    async send(consent) {
      const accepted = v.looseObject({
        ok: v.literal(true),
        environment: v.literal('live'),
        booking: v.looseObject({
          card_id: v.literal(consent.payment_card_id),
          status: v.literal('READY'),
        }),
      });
      readAnswer(
        accepted,
        await retryPaystackTrip(api, jobId, 'live', consent),
        () => new Error('The retry response needs review.'),
      );
      return 'Retry accepted. Vuro will look for a driver again. No charge is sent until a driver accepts.';
    },
  });
  if (!needed) return null;
  return (
    <>
      <InSight>
        <RetryPayment charge={charge} historical={!live} onAddCard={() => setAdding(true)} />
      </InSight>
      <RiderAddPaystackCard
        api={api}
        visible={adding}
        onClose={() => setAdding(false)}
        onChanged={() => {
          setAdding(false);
          charge.onCardAdded();
        }}
      />
    </>
  );
}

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
        disabled={!charge.consent}
        onPress={charge.onPay}
      />
    )}
  </Card>
);
