import type { ReactNode } from 'react';
import type { ApiClient } from '../../core/apiClient';
import type { Job } from '../../core/records/trip';
import { ago, ride, untracked } from '../../trip/sampleRide';
import type { TripReceipt } from '../../trip/tripRecords';
import { SosButton } from '../../ui/kits/driverTripKit';
import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { HelpContext } from '../../ui/page/PageBoundary';
import { DriverCompletionView } from './DriverCompletionView';
import { DriverTerminalOutcomeView } from './DriverTerminalOutcomeView';
import { Collection } from './DriverTripCollectionSummary';

const nothing = () => undefined;
const completed: Job = {
  ...ride,
  job_status: 'COMPLETED',
  final_total_cents: 19_250,
  final_driver_earnings_cents: 15_400,
};

const helped = (page: ReactNode) => <HelpContext value={<SosButton onPress={nothing} />}>{page}</HelpContext>;
const paid = ({ id: job_id, ...job }: Job) => ({
  ...{
    ...job,
    job_id,
    currency: 'ZAR',
    status: job.ending_disposition === 'REVIEW_PENDING' ? 'REVIEW' : 'PAID',
    amount_cents: job.final_total_cents,
  },
  ...{ payment_confirmed: true, confirmed_at: ago(5), environment: 'LIVE', sandbox_only: false },
});
const outcome = (job: Job, more = {}) =>
  helped(
    <DriverTerminalOutcomeView
      api={{ request: async () => ({ ok: true, payment: paid(job) }) } as unknown as ApiClient}
      job={job}
      stops={[]}
      tracking={untracked}
      onBack={nothing}
      onHelp={nothing}
      onEarnings={nothing}
      {...more}
    />,
  );
const early: Job = { ...completed, job_status: 'ENDED_EARLY', ended_early_at: ago(60) };
const reviewed: Job = {
  ...early,
  ending_disposition: 'REVIEW_PENDING',
  final_total_cents: null,
  final_driver_earnings_cents: null,
};
const broken = { ending: { reason_code: 'VEHICLE_ISSUE' } };
const collection = { payment: null, loading: false, failed: false, onRefresh: nothing };

const receipt = (of: Pick<TripReceipt, 'fare' | 'earnings'> & Partial<TripReceipt>) =>
  helped(
    <DriverCompletionView
      receipt={{ service: 'SEND', method: 'CASH', jobId: ride.id, ...of }}
      onBack={nothing}
      onEarnings={nothing}
    />,
  );

export default {
  completed: outcome({ ...completed, completed_at: ago(60) }, { riderName: 'Lerato' }),
  'completed, unsettled': outcome({
    ...completed,
    final_total_cents: null,
    final_driver_earnings_cents: null,
  }),
  review: outcome(reviewed, broken),
  'review, by card': outcome({ ...reviewed, payment_method: 'CARD' }, broken),
  'ended early': outcome(early),
  'ended early, by PayShap': outcome({ ...early, payment_method: 'PAYSHAP_DIRECT' }),
  'ended early, by card': outcome(
    { ...early, payment_method: 'CARD' },
    { stops: [{ id: 's1', position: 1, stop_status: 'PENDING', address: 'Zone 7, Meadowlands' }] },
  ),
  'ended early, waived': outcome({
    ...early,
    ending_disposition: 'WAIVED',
    final_total_cents: 0,
    final_driver_earnings_cents: 0,
  }),
  cancelled: outcome({
    ...ride,
    job_status: 'CANCELLED',
    cancellation_fee_cents: 2500,
    final_driver_earnings_cents: 2000,
  }),
  released: outcome(ride, { release: 'released' }),
  'taken away': outcome({ ...ride, payment_method: 'CARD' }, { release: 'taken' }),
  'courier receipt': receipt({
    fare: 0,
    earnings: 0,
    outcome: 'BREAKDOWN_RETURNED',
    cashConfirmed: false,
  }),
  'paid parcel': receipt({
    fare: 9050,
    earnings: 7400,
    outcome: 'DELIVERED',
    cashConfirmed: true,
  }),
  'unpaid parcel': receipt({
    fare: 9050,
    earnings: 7400,
    outcome: 'DELIVERED',
    unpaidCents: 9050,
    unpaidEarnings: 7400,
  }),
  'collect by card': (
    <Page>
      <Collection {...collection} job={{ ...completed, payment_method: 'CARD' }} failed />
    </Page>
  ),
  'collect by PayShap': (
    <Page>
      <Collection {...collection} job={{ ...completed, payment_method: 'PAYSHAP_DIRECT' }} loading />
    </Page>
  ),
} satisfies Looks;
