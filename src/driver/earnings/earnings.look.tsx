import type { Looks } from '../../ui/look/Stage';
import { HomeHeader } from '../../ui/page/headers';
import { EarningsView } from './EarningsView';
import type { DriverEarnings, DriverPayouts } from './earningsRecords';
import { createEarningsPages, type EarningsState, type EarningsViewProps } from './earningsState';

const press = () => undefined;
const first = createEarningsPages({ request: async () => ({}) }).get();
const read = { loading: false, error: '' };
const credit = {
  id: '1',
  kind: 'TRIP',
  amount_cents: 6032,
  posted_at: '2026-03-01T10:00:00Z',
  description: 'To Menlyn Park, Atterbury Road',
  job_id: 'j1',
};
const tip = { ...credit, id: '2', kind: 'TIP', amount_cents: 2000, description: 'Tip from your rider' };
const earnings: DriverEarnings = {
  totals: {
    total_credited_cents: 123_032,
    trip_fares_cents: 91_400,
    service_fees_cents: 17_868,
    booking_fees_cents: 2500,
    net_trip_earnings_cents: 71_032,
    verified_tips_cents: 2000,
    verified_bonuses_cents: 50_000,
    verified_adjustments_cents: 0,
  },
  items: [credit, tip, { ...credit, id: '3', kind: 'BONUS', amount_cents: 50_000, description: null }],
  completed_settled_trips: 12,
  tips_live_verified: true,
};
const nothing: DriverEarnings = {
  totals: { total_credited_cents: 0, net_trip_earnings_cents: 0, verified_tips_cents: 0 },
  items: [],
  completed_settled_trips: 0,
};
const payout = {
  id: 'p1',
  amount_cents: 84_250,
  requested_at: '2026-03-01T10:00:00Z',
  payout_status: 'PROCESSING',
  account_last4: '7890',
  reference: 'VURO-1A2B3C4D',
};
const payouts: DriverPayouts = {
  available_balance_verified: true,
  available_for_payout_cents: 12_400,
  processing_cents: 84_250,
  pending_clearance_cents: 0,
  accounts: [{ is_default: true, account_number_last4: '7890' }],
  payouts: [payout, { ...payout, id: 'p2', payout_status: 'PAID' }],
};
/** Most riders paid in cash, and the fees in it are more than one trip by card brought. */
const heldBack = { earned_beyond_cash_cents: 6032, cash_fees_cents: 123_080 };
const look = (state: Partial<EarningsState>, more: Partial<EarningsViewProps> = {}) => (
  <EarningsView
    header={<HomeHeader role="driver" onProfile={press} />}
    state={{ ...first, ...state }}
    change={press}
    earnings={{ ...read, data: earnings }}
    payouts={{ ...read, data: payouts }}
    onBack={press}
    onDates={press}
    onPayoutDates={press}
    onRetryEarnings={press}
    onRetryPayouts={press}
    onOpenTrip={press}
    onOpenPayout={press}
    {...more}
  />
);
const range = { from: '2026-03-01', to: '2026-03-31' };
const failed = { loading: false, error: 'x', data: undefined };

export default {
  overview: look({}),
  'overview, nothing': look({}, { earnings: { ...read, data: nothing } }),
  'overview, loading': look({}, { earnings: { loading: true, error: '', data: undefined } }),
  'overview, failed': look({}, { earnings: failed }),
  history: look({ tab: 'history', dates: { period: 'custom', range } }),
  'history, nothing': look({ tab: 'history', kind: 'ADJUSTMENT' }),
  breakdown: look({ page: 'breakdown' }),
  credit: look({ page: 'credit', credit: { ...tip, included_in_trip_settlement: true } }),
  payouts: look({ tab: 'payouts' }),
  'payouts, held back': look(
    { tab: 'payouts' },
    { payouts: { ...read, data: { ...payouts, available_for_payout_cents: 0, ...heldBack } } },
  ),
  'payouts, failed link': look({
    tab: 'payouts',
    message: 'Couldn’t load the payout. Open payout history to try again.',
  }),
  'payout history': look({ page: 'payoutHistory', payouts: { status: 'All', range } }),
  'payout history, none': look(
    { page: 'payoutHistory' },
    { payouts: { ...read, data: { ...payouts, payouts: [] } } },
  ),
  payout: look({ page: 'payoutDetail', payout, links: ['1', '2'] }),
  'payout of nothing': look({
    page: 'payoutDetail',
    payout: { ...payout, amount_cents: 0, payout_status: 'PAID', ...heldBack },
  }),
} satisfies Looks;
