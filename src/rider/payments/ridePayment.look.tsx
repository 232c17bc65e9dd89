import { View } from 'react-native';
import type { Looks } from '../../ui/look/Stage';
import type { WalletCard } from '../cards/savedCards';
import { RidePaymentChoice } from './RidePaymentChoice';
import { RidePaymentPage } from './RidePaymentPage';
import { cardRidePayment, cashRidePayment } from './ridePayment';

const press = () => undefined;
const card = (id: string, brand: WalletCard['brand'], last4: string): WalletCard => ({
  id,
  brand,
  last4,
  isDefault: false,
});
const visa = card('a', 'VISA', '4081');
const cards = [visa, card('b', 'MASTERCARD', '5100'), card('c', 'AMEX', '0005')];
const saved = { cards, known: true, failed: false, loading: false };
const none = { ...saved, cards: [] };
const byCard = cardRidePayment(visa);

const section = (props: Partial<Parameters<typeof RidePaymentChoice>[0]>) => (
  <View style={{ padding: 16 }}>
    <RidePaymentChoice
      saved={saved}
      cardAvailable
      value={cashRidePayment()}
      onChange={press}
      onOpen={press}
      {...props}
    />
  </View>
);
const page = (props: Partial<Parameters<typeof RidePaymentPage>[0]>) => (
  <RidePaymentPage
    saved={saved}
    balance={123_450}
    cardAvailable
    value={cashRidePayment()}
    onChange={press}
    estimatedDropoff="14:05"
    help={null}
    onHelp={press}
    onOpen={press}
    onClose={press}
    {...props}
  />
);

export default {
  'section cash': section({}),
  'section card': section({ value: { ...byCard, accepted: true } }),
  'section no cards': section({ saved: none }),
  'section not offered': section({ cardAvailable: false }),
  'section failed': section({ saved: { ...none, failed: true } }),
  'page card': page({ value: byCard, help: 0 }),
  'page new': page({ saved: none, balance: undefined, cardAvailable: false, estimatedDropoff: null }),
} satisfies Looks;
