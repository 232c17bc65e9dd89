import { FundingButton } from '../../ui/kits/FundingButton';
import { WalletSheet } from '../../ui/kits/WalletSheet';
import type { Looks } from '../../ui/look/Stage';
import { RiderWalletHomeView, type WalletHomeProps } from './RiderWalletHomeView';
import { WalletMonthPicker } from './WalletMonthPicker';
import { unavailableWallet, type WalletMonth, type WalletSnapshot, walletPending } from './walletSnapshot';

const press = () => undefined;
const january: WalletMonth = {
  month: '2027-01',
  currency: 'ZAR',
  openingCents: 12_000,
  addedCents: 105_000,
  spentCents: 84_350,
  refundCents: 4_500,
  adjustmentCents: -1_000,
  movementCount: 9,
};
const entry = (id: string, entry_type: string, amount_cents: number, description = '') => ({
  id,
  entry_type,
  description,
  amount_cents,
  created_at: `2027-01-0${id}T16:05:00Z`,
});
const full: WalletSnapshot = {
  balance: { state: 'ready', data: { currency: 'ZAR', balanceCents: 136_150 } },
  month: { state: 'ready', data: january },
  cards: {
    state: 'ready',
    data: [
      { id: 'a', brand: 'VISA', last4: '4242', isDefault: true },
      { id: 'b', brand: 'MASTERCARD', last4: '4444', isDefault: false },
      { id: 'c', brand: 'AMEX', last4: '0005', isDefault: false },
      { id: 'd', brand: 'OTHER', last4: '1117', isDefault: false, expired: true },
    ],
  },
  autoRefill: { state: 'ready', data: { enabled: true } },
  recent: {
    state: 'ready',
    data: [
      entry('4', 'CARD_SETUP_CREDIT', 500),
      entry('3', 'RIDER_CANCELLATION_FEE', -2_500),
      entry('2', 'FINAL_FARE_DECREASE', 1_240),
      entry('1', 'TOP_UP', 100_000, 'Top-up from Visa ending 4242'),
    ],
  },
};
/** What the service gives today. */
const today: WalletSnapshot = {
  ...full,
  month: { state: 'unavailable' },
  autoRefill: { state: 'unavailable' },
};

const home = (snapshot: WalletSnapshot, more: Partial<WalletHomeProps> = {}) => (
  <RiderWalletHomeView
    snapshot={snapshot}
    pulled={false}
    onPull={() => undefined}
    month="2027-01"
    currentMonth="2027-01"
    refreshing={false}
    canRefresh
    canFund={false}
    profileState="unavailable"
    onMoveMonth={press}
    onMonthPicker={press}
    onAction={press}
    onRetry={press}
    onActivity={press}
    {...more}
  />
);

export default {
  home: home(today),
  'home in full': home(full, {
    canFund: true,
    currentMonth: '2027-02',
    profileState: 'ready',
    rideProfile: { kind: 'BUSINESS', name: 'Mokoena Architects' },
  }),
  'home loading': home(walletPending(unavailableWallet(), '2027-01'), { refreshing: true }),
  'home failed': home({
    ...today,
    balance: { state: 'error' },
    cards: { state: 'error' },
    recent: { state: 'error' },
  }),
  'home empty': home({
    ...today,
    balance: { state: 'ready', data: { currency: 'ZAR', balanceCents: 0 } },
    cards: { state: 'ready', data: [] },
    recent: { state: 'ready', data: [] },
  }),
  'choose month': (
    <WalletSheet
      open
      title="Choose month"
      onClose={press}
      foot={<FundingButton title="Cancel" secondary onPress={press} />}
    >
      <WalletMonthPicker month="2027-01" currentMonth="2027-05" onChoose={press} />
    </WalletSheet>
  ),
} satisfies Looks;
