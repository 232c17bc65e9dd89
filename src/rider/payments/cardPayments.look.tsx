import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { Looks } from '../../ui/look/Stage';
import type { WalletCard } from '../cards/savedCards';
import type { PaystackFinal } from './paystackFinal';
import type { PaystackRefund } from './paystackRefund';
import { FinalPayment } from './RiderPaystackFinalCard';
import { RetryPayment } from './RiderPaystackRecoveryCard';
import { Refund } from './RiderPaystackRefundCard';
import type { CardCharge } from './useCardCharge';

const press = () => undefined;
const card = (id: string, brand: WalletCard['brand'], last4: string) => ({
  id,
  brand,
  last4,
  isDefault: false,
});
const cards = [card('a', 'VISA', '4081'), card('b', 'MASTERCARD', '5100')];
const charge: CardCharge = {
  cards,
  chosen: cards[0],
  consent: true,
  busy: false,
  unread: false,
  error: '',
  cardsFailed: false,
  result: '',
  termsVersion: 'VURO_TRIP_CHARGE_ON_ACCEPT_1',
  onChoose: press,
  onConsent: press,
  onPay: press,
  onReadAgain: press,
  onCardAdded: press,
};
const framed = (view: ReactNode) => <View style={{ padding: 16 }}>{view}</View>;

const retry = (change: Partial<CardCharge> = {}, historical = false) =>
  framed(<RetryPayment charge={{ ...charge, ...change }} historical={historical} onAddCard={press} />);

const settled = (status: string, more = {}): PaystackFinal => ({
  ok: true,
  environment: 'live',
  settlement: { status, adjustment_due_cents: 1250, wallet_credit_cents: 840 },
  ...more,
});
const final = (record: PaystackFinal | undefined, change: Partial<CardCharge> = {}) =>
  framed(
    <FinalPayment
      record={record}
      loading={!record}
      charge={{ ...charge, termsVersion: 'VURO_TRIP_FARE_ADJUSTMENT_1', ...change }}
      busy={false}
      error=""
      result=""
      onAddCard={press}
      onCheck={press}
      onRefresh={press}
    />,
  );

const refund = (state: string): PaystackRefund => ({
  ok: true,
  environment: 'live',
  refund: { state, cancellation_fee_cents: 2500, refund_amount_cents: 6350, create_attempts: 1 },
});
const back = (record: PaystackRefund) =>
  framed(
    <Refund
      record={record}
      loading={false}
      busy={false}
      error=""
      result=""
      onCheck={press}
      onRefresh={press}
    />,
  );

export default {
  'retry first': retry({ consent: false }),
  'retry ready': retry(),
  'retry without cards': retry({ cards: [], chosen: undefined, consent: false }),
  'retry uncertain': retry({
    unread: true,
    error:
      'The retry result is uncertain. Refresh this ride before trying again; do not create another retry yet.',
  }),
  'final loading': final(undefined),
  'final first': final(settled('ADJUSTMENT_REQUIRED'), { consent: false }),
  'final due': final(settled('ADJUSTMENT_REQUIRED')),
  'final pending': final(settled('ADJUSTMENT_PENDING')),
  'final credited': final(settled('WALLET_CREDITED')),
  'refund pending': back(refund('PENDING')),
  'refund processed': back(refund('PROCESSED')),
} satisfies Looks;
