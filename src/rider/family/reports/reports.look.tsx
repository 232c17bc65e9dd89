import { View } from 'react-native';
import type { Looks } from '../../../ui/look/Stage';
import { FamilyFrame } from '../FamilyFrame';
import { ownFamily } from '../members/sampleFamily';
import { BillView } from './BillView';
import { EnquiryForm } from './EnquiryForm';
import type { FamilyBill } from './familyBill';
import { type FamilyReviewEntry, familyReviewEntry } from './paymentEnquiry';
import { ReportView, wayToBill } from './ReportView';
import { jobId, nobodyCame, reserved, rider, settled } from './sampleWallet';
import type { OpenReport, Trip } from './useReports';
import { WalletPaymentView } from './WalletPaymentView';
import type { WalletPayment } from './walletRecord';

const act = () => undefined;
const trip: Trip = {
  job_id: jobId,
  traveller_id: rider,
  traveller_label: 'Lebo',
  pickup: 'Church Square · Pretoria Central',
  destination: 'University of Pretoria · Hatfield',
  category: 'ECONOMY',
  status: 'COMPLETED',
  trip_at: '2027-03-01T10:00:00Z',
  fare_cents: 8500,
  disposition: null,
};
const member = {
  traveller_id: rider,
  traveller_label: 'Lebo',
  trip_count: 2,
  known_count: 1,
  unknown_count: 1,
};
const march = {
  owner: 'u1',
  familyId: ownFamily.id,
  familyLabel: ownFamily.label,
  role: 'OWNER',
  month: '2027-03',
  serverTime: '2027-03-05T10:00:00Z',
  enabled: true,
  offset: 0,
  nextOffset: null,
  tripCount: 2,
  knownCount: 1,
  unknownCount: 1,
  fareCents: 8500,
  trips: [
    trip,
    { ...trip, job_id: 'c', traveller_id: 'u1', fare_cents: null, disposition: 'REVIEW_PENDING' },
  ],
  members: [{ ...member, fare_cents: 8500 }],
} satisfies OpenReport['report'];

const page = (children: React.ReactNode, footer?: React.ReactNode) => (
  <FamilyFrame title="Monitor Ride History" backLabel="Back" onBack={act} footer={footer}>
    {children}
  </FamilyFrame>
);
function report(change: Partial<OpenReport> = {}) {
  const view: OpenReport = {
    ...{ owner: 'u1', report: march, state: 'ready', tab: 'history', trip: undefined, tripId: '' },
    ...{ billOpen: false, latest: '2027-03', onTab: act, onTrip: act, onBillOpen: act, onMonth: act },
    ...{ onPage: act, onRefresh: act },
    ...change,
  };
  return page(<ReportView {...view} />, wayToBill(view));
}
const none = { tripCount: 0, knownCount: 0, unknownCount: 0, fareCents: 0, trips: [], members: [] };
const wallet = (payment: WalletPayment | null) =>
  page(<WalletPaymentView state="ready" record={{ owner: rider, jobId, payment }} onRefresh={act} />);

const cash: FamilyBill = {
  status: 'CASH_DIRECT',
  reason: 'DIRECT_SETTLEMENT_RECORDED',
  job_status: 'COMPLETED',
  amount_cents: 8500,
  payment_method: 'CASH',
  posted_at: '2027-03-01T10:00:00Z',
  breakdown: {
    transport_cents: 8000,
    booking_fee_cents: 500,
    tolls_cents: 0,
    priority_cents: 0,
    waiting_included_cents: 200,
    stop_wait_included_cents: 0,
  },
  family_label: ownFamily.label,
  server_time: '2027-03-05T10:00:00Z',
};
const bill = (given: FamilyBill) =>
  page(<BillView state="ready" bill={given} jobId={jobId} onRefresh={act} />);

const entry = familyReviewEntry({ owner: rider, jobId, payment: settled }) as FamilyReviewEntry;
const enquiry = (reviewing: boolean) => (
  <View style={{ flex: 1, backgroundColor: 'white' }}>
    <EnquiryForm
      {...{ entry, reviewing, busy: false, unavailable: !reviewing, refreshing: false, running: false }}
      question={reviewing ? 'Why was more taken than the estimate?' : ''}
      onQuestion={act}
      onRefresh={act}
      onCases={act}
      onGeneralHelp={act}
    />
  </View>
);

export default {
  history: report(),
  'no trips': report({ report: { ...march, ...none } }),
  spending: report({ tab: 'spending' }),
  trip: report({ trip }),
  'own trip': report({ trip, owner: rider }),
  settled: wallet(settled),
  reserved: wallet(reserved),
  'nobody came': wallet(nobodyCame),
  'another payment': wallet(null),
  'wallet out of reach': page(<WalletPaymentView state="error" record={null} onRefresh={act} />),
  'cash bill': bill(cash),
  'bill under review': bill({
    ...cash,
    ...{ status: 'REVIEW_REQUIRED', reason: 'FARE_REVIEW', amount_cents: null, payment_method: null },
    ...{ posted_at: null, breakdown: null },
  }),
  enquiry: enquiry(false),
  'enquiry review': enquiry(true),
} satisfies Looks;
