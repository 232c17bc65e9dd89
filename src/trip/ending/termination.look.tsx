import type { Looks } from '../../ui/look/Stage';
import { Page } from '../../ui/page/layout';
import { ride } from '../sampleRide';
import { DriverTripTerminationView } from './DriverTripTerminationView';
import { RiderTermination } from './RiderTermination';
import { terminationReasons } from './reasons';
import type { TerminationPreview } from './termination';
import type { TerminationView } from './useTermination';

const nothing = () => undefined;
const view = ({ early = false, ...changes }: Partial<TerminationView>): TerminationView => ({
  job: ride,
  early,
  open: true,
  reason: '',
  note: '',
  preview: null,
  expired: false,
  canConfirm: true,
  reviewing: false,
  blocked: false,
  ready: true,
  reasons: terminationReasons(early, 'rider'),
  onOpen: nothing,
  onReason: nothing,
  onNote: nothing,
  onReview: nothing,
  onReviewOnly: nothing,
  onConfirm: nothing,
  onBackToReasons: nothing,
  onKeep: nothing,
  ...changes,
});
const rider = (changes: Partial<TerminationView>) => (
  <Page>
    <RiderTermination {...view(changes)} />
  </Page>
);
const driver = (changes: Partial<TerminationView>) => (
  <Page>
    <DriverTripTerminationView
      {...view({ reasons: terminationReasons(changes.early === true, 'driver'), ...changes })}
    />
  </Page>
);
const ending = (disposition: string): TerminationPreview => ({
  until: 0,
  ending: {
    id: 'p1',
    disposition,
    fare: {
      final_total_cents: 12_300,
      distance_meters: 1234,
      booking_fee_cents: 1500,
      priority_surcharge_cents: 0,
      waiting_fee_cents: 250,
      stop_wait_fee_cents: 0,
      actual_tolls_cents: 0,
    },
  },
});
const fee: TerminationPreview = { cancellation: { can_cancel: true, cancellation_fee_cents: 2500 } };

export default {
  'rider, closed': rider({ open: false }),
  'rider, needs details': rider({ reason: 'OTHER', ready: false }),
  'rider, fee': rider({ reason: 'CHANGE_OF_PLANS', preview: fee }),
  'rider, ends early': rider({ early: true, reason: 'RIDER_REQUEST', preview: ending('CALCULATED') }),
  'rider, preview expired': rider({
    early: true,
    reason: 'SAFETY_CONCERN',
    preview: ending('REVIEW_PENDING'),
    expired: true,
    canConfirm: false,
  }),
  'driver, closed': driver({ early: true, open: false }),
  'driver, reason': driver({ reason: 'VEHICLE_ISSUE' }),
  'driver, ends early': driver({ early: true, preview: ending('CALCULATED') }),
  'driver, review': driver({ early: true, preview: ending('REVIEW_PENDING') }),
  'driver, stale': driver({ preview: fee, blocked: true }),
} satisfies Looks;
