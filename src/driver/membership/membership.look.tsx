import { ToneProvider } from '../../ui/base/Txt';
import { tones } from '../../ui/base/tokens';
import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { AddCardView } from './cards/AddCardView';
import type { PaymentCards } from './cards/paymentCards';
import { SavedCardsView } from './cards/SavedCardsView';
import type { DriverCardSetup } from './cards/useDriverCardSetup';
import { HistoryView } from './history/HistoryView';
import type { HistoryPage } from './history/paymentHistory';
import { TransactionView } from './history/TransactionView';
import { MembershipView } from './MembershipView';
import { membershipState } from './membershipState';
import { type PlanProps, PlanView } from './PlanView';
import type { PaidMembership } from './paymentRecords';
import { newWish } from './planSteps';

const press = () => undefined;
const page = (view: React.ReactNode) => (
  <ToneProvider value={tones.driver}>
    <Page>{view}</Page>
  </ToneProvider>
);

const commission = { active_plan: 'COMMISSION', selected_plan: 'COMMISSION' };
const member = {
  active_plan: 'MONTHLY_MEMBERSHIP',
  payment_status: 'PAID',
  membership_start_date: '2099-01-01',
  current_period_start: '2099-01-01',
  current_period_end: '2099-01-31',
  next_payment_date: '2099-01-31',
  last_payment_date: '2099-01-01',
  billing_method: 'Visa •••• 4242',
};
const plan = (more: Partial<PlanProps>) =>
  page(
    <PlanView
      step="overview"
      billing={commission}
      choice={null}
      loading={false}
      billingFailed={false}
      choiceFailed={false}
      wish={newWish()}
      note=""
      error=""
      busy={false}
      onRetryBilling={press}
      onRetryChoice={press}
      onRefresh={press}
      backTitle="Back to Membership & Payments"
      onBack={press}
      onGo={press}
      onChooseMembership={press}
      onWish={press}
      onSave={press}
      onKeepCommission={press}
      section={null}
      {...more}
    />,
  );

const record: PaidMembership = {
  ok: true,
  membership_status: 'ACTIVE',
  paid_period_start: '2099-01-01',
  paid_period_end: '2099-01-31',
  automatic_billing: false,
  payment_card_brand: 'Visa',
  payment_card_last4: '4242',
  capabilities: { update_auto_billing: true, cancel_paid: true },
};
const quiet = { busy: false, error: '', success: '' };
const managed = (more: Partial<PaidMembership>, pending: 'cancel' | null = null) =>
  page(
    <MembershipView
      state={membershipState({ ...record, ...more }, member, null)}
      loading={false}
      failed={false}
      setting={quiet}
      decision={quiet}
      pending={pending}
      onRetry={press}
      onSwitch={press}
      onAsk={press}
      onDecide={press}
      onGo={press}
    />,
  );

const setup: DriverCardSetup = {
  loading: false,
  availability: { setup_available: true } as DriverCardSetup['availability'],
  operation: null,
  agreed: true,
  uncertain: false,
  outcome: null,
  note: '',
  busy: false,
  error: '',
  onAgree: press,
  onStart: press,
  onResume: press,
  onCheck: press,
  onRefresh: press,
};
const adding = (more: Partial<DriverCardSetup>) =>
  page(
    <AddCardView
      {...setup}
      {...more}
      choice={{ start_date: '2099-01-01', automatic_billing: true }}
      backTitle="Back to Membership Selection"
      onBack={press}
      onCards={press}
    />,
  );

const cards: PaymentCards = {
  ok: true,
  cards: [
    { id: '1', brand: 'Visa', last4: '4242', is_default: true, expiry_month: 3, expiry_year: 2030 },
    { id: '2', brand: 'Mastercard', last4: '1115', used_for_automatic_billing: true },
    { id: '3', brand: 'Visa', last4: '9038', expiry_month: 2, expiry_year: 2024 },
  ],
  capabilities: { set_default: true, edit_card: true, remove_card: true, hosted_card_setup: true },
};
const saved = (answer: PaymentCards | null, options = false) =>
  page(
    <SavedCardsView
      answer={answer}
      loading={false}
      failed={false}
      busy={false}
      error=""
      success=""
      options={(options && answer?.cards[2]) || null}
      removing={null}
      onRetry={press}
      onAdd={press}
      onOptions={press}
      onDefault={press}
      onRemoving={press}
      onRemove={press}
    />,
  );

const transaction = {
  id: 1,
  type: 'MEMBERSHIP',
  description: 'Vuro Monthly Membership',
  amount_cents: 50_000,
  status: 'SUCCESS',
  created_at: '2099-01-01T08:00:00Z',
  reference: 'VURO-7F3A91C2D4',
  payment_method: 'Visa •••• 4242',
  receipt_url: 'https://api.vuro.example/receipts/1',
};
const failed = { ...transaction, id: 2, status: 'UNSUCCESSFUL', failure_reason: 'DECLINED' };
const history = (transactions: HistoryPage['transactions']) =>
  page(
    <HistoryView
      billing={member}
      filter={{ type: 'ALL', range: 'LAST_3', days: null }}
      page={{ ok: true, transactions }}
      transactions={transactions}
      loading={false}
      failed={false}
      loadingMore={false}
      error=""
      onRetry={press}
      onFilter={press}
      onMore={transactions.length ? press : undefined}
      onOpen={press}
    />,
  );

export default {
  'plan commission': plan({ choice: { start_date: '2099-01-01' } }),
  'plan member': plan({ billing: member }),
  'plan compared': plan({ step: 'compare' }),
  'plan begins later': plan({ step: 'configure', wish: { ...newWish(), mode: 'future', automatic: true } }),
  'plan reviewed': plan({ step: 'reviewMembership' }),
  'plan unknown': plan({ billing: undefined, billingFailed: true, choiceFailed: true }),
  'managed active': managed({}),
  'managed ending': managed({ cancellation_effective_at: '2099-01-31', capabilities: { reactivate: true } }),
  'managed ending for good': managed({ cancellation_effective_at: '2099-01-31', capabilities: {} }),
  'managed asked': managed({}, 'cancel'),
  'card first': adding({ agreed: false }),
  'card agreed': adding({}),
  'card open': adding({
    operation: { id: 'a', state: 'CUSTOMER_ACTION_REQUIRED' },
    error: 'The connection was interrupted.',
  }),
  'card added': adding({ outcome: 'saved', note: 'Card Added Successfully.' }),
  'cards saved': saved(cards),
  'cards none': saved({ ...cards, cards: [] }),
  'cards options': saved(cards, true),
  history: history([transaction, failed]),
  'history empty': history([]),
  'history detail': page(
    <TransactionView
      transaction={failed}
      checking={false}
      error=""
      onBack={press}
      onReceipt={press}
      onCheck={press}
      onCards={press}
    />,
  ),
} satisfies Looks;
