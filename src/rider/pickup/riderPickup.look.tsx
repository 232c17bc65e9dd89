import { View } from 'react-native';
import type { JobStatus } from '../../core/records/trip';
import { paystackTripView } from '../../trip/paystackTrip';
import { ago, ride } from '../../trip/sampleRide';
import { PlanScreen } from '../../ui/kits/PlanScreen';
import type { Looks } from '../../ui/look/Stage';
import { HelpContext } from '../../ui/page/PageBoundary';
import { pickupCopy } from './pickupRules';
import { FareCard, RideDetails } from './RideDetailsPage';
import { RiderPickupView, type RiderPickupViewProps } from './RiderPickupView';
import { RiderSafetyCancelled, SafetyReportPending } from './RiderSafetyCancelled';
import { BookingSecurity } from './RiderSecurityNotice';
import { ScheduledPickup } from './ScheduledRideCard';

const press = () => undefined;
const on: RiderPickupViewProps['on'] = {
  back: press,
  details: press,
  payment: press,
  safety: press,
  help: press,
  check: press,
  cancel: press,
  recenter: press,
  refresh: press,
  call: press,
  message: press,
  confirm: press,
  mismatch: press,
  generatePin: press,
  checkPin: press,
  rebook: press,
};
const noPin = { value: '', expiresAt: 0, issued: false, uncertain: false, notice: '' };
const driver = {
  name: 'Thandeka Mokoena',
  vehicle: { make: 'Toyota', model: 'Corolla Quest', colour: 'Silver', registration_number: 'JR 45 KL GP' },
};

function pickup(props: Partial<RiderPickupViewProps>) {
  const job = { ...ride, ...props.job };
  const { stale = false } = props;
  const view = (
    <RiderPickupView
      map={() => <View style={{ flex: 1, backgroundColor: '#DCE9DC' }} />}
      stops={[]}
      phase="assigned"
      retryable={props.phase === 'no-driver'}
      assigned
      arrival={false}
      stale={stale}
      busy={false}
      loading={false}
      head={pickupCopy(job, stale ? null : 360, { reconnecting: stale })}
      driver={driver}
      located
      eta="6 min"
      rating={{ score: 4.87, completedTrips: 1245 }}
      canCall
      confirmed={false}
      pin={noPin}
      error=""
      on={on}
      {...props}
      job={job}
    />
  );
  // Nobody has come near the rider yet.
  const alone = props.assigned === false && !props.left;
  return alone ? <HelpContext value={null}>{view}</HelpContext> : view;
}
const searching = { phase: 'searching', assigned: false, driver: null } as const;
const arrived = { phase: 'arrived', arrival: true, eta: 'At pickup' } as const;
const at = (job_status: JobStatus, more?: object) => ({ ...ride, job_status, ...more });
const waitingCard = paystackTripView({
  ok: true,
  environment: 'live',
  operation: { id: 'o1', state: 'CUSTOMER_ACTION_REQUIRED' },
});
const preference = { value: 'QUIET', changed: true, note: '', choose: press, save: async () => undefined };

export default {
  searching: pickup({ ...searching, job: at('SEARCHING') }),
  'searching, the driver gone': pickup({ ...searching, job: at('SEARCHING'), left: driver }),
  'searching, lost': pickup({
    ...searching,
    job: at('SEARCHING'),
    stale: true,
    error: 'Your connection was interrupted. Refresh before trying again.',
  }),
  scheduled: pickup({
    ...searching,
    phase: 'scheduled',
    job: at('SEARCHING', { booking_mode: 'SCHEDULED', scheduled_pickup_at: ago(-90_000) }),
  }),
  held: pickup({ ...searching, phase: 'held', job: at('SEARCHING', { dispatch_paused: true }) }),
  'waits for the Security Check': pickup({
    ...searching,
    phase: 'unverified',
    onlyAtNight: true,
    job: at('SEARCHING', {
      booking_mode: 'SCHEDULED',
      scheduled_pickup_at: ago(-90_000),
      dispatch_paused: true,
      dispatch_pause_reason: 'RIDER_SECURITY_VERIFICATION_REQUIRED',
    }),
  }),
  'card declined': pickup({
    ...searching,
    unpaid: true,
    job: at('SEARCHING'),
    head: pickupCopy(ride, null, { unpaid: true }),
  }),
  'nobody came': pickup({ ...searching, phase: 'no-driver', job: at('NO_DRIVER_FOUND') }),
  'on the way': pickup({}),
  'on the way, the driver wrote': pickup({ unread: 2 }),
  'on the way, lost': pickup({ stale: true, located: false, eta: 'Pickup ETA unavailable', canCall: false }),
  arrived: pickup({ ...arrived, job: at('DRIVER_ARRIVED') }),
  'arrived, with the card payment open': pickup({
    ...arrived,
    job: at('DRIVER_ARRIVED'),
    openCharge: waitingCard,
  }),
  'details checked': pickup({ ...arrived, job: at('DRIVER_ARRIVED'), confirmed: true }),
  pin: pickup({
    ...arrived,
    phase: 'pin',
    job: at('WAITING_FOR_VERIFICATION'),
    confirmed: true,
    pin: { ...noPin, value: '0427', expiresAt: Date.parse(ago(0)), issued: true },
  }),
  'pin, with the card payment open': pickup({
    ...arrived,
    phase: 'pin',
    job: at('WAITING_FOR_VERIFICATION'),
    confirmed: true,
    pin: { ...noPin, value: '0427', expiresAt: Date.parse(ago(0)), issued: true },
    openCharge: waitingCard,
  }),
  'pin unknown': pickup({
    ...arrived,
    phase: 'pin',
    job: at('WAITING_FOR_VERIFICATION'),
    confirmed: true,
    pin: {
      ...noPin,
      issued: true,
      uncertain: true,
      notice: 'The PIN result is not confirmed. Check pickup status before generating another PIN.',
    },
  }),
  details: (
    <PlanScreen title="Ride details" step="Your existing ride" backLabel="Back to trip" onBack={press}>
      <RideDetails
        job={ride}
        stops={[]}
        previous={false}
        preference={preference}
        busy={false}
        stale={false}
        loading={false}
        fare={<FareCard job={ride} quote={null} loading={false} error="" onRefresh={press} />}
        card={null}
        onSavePreference={press}
        onSafety={press}
        onHelp={press}
        onCancel={press}
        onRefresh={press}
      />
    </PlanScreen>
  ),
  'scheduled, to be checked': (
    <View style={{ padding: 16, gap: 16 }}>
      <ScheduledPickup
        pickupAt={ago(-90_000)}
        held={false}
        movable
        unsure
        busy={false}
        disabled={false}
        message="The connection stopped before the result was confirmed. Check the saved schedule before trying again."
        error="Your connection was interrupted. Refresh before trying again."
        onChange={press}
        onCheck={press}
      />
      <BookingSecurity required error="" loading={false} onCheck={press} onRefresh={press} />
    </View>
  ),
  'reported mismatch': (
    <RiderSafetyCancelled
      outcome={{ reference: 'VS-482913' }}
      driver={driver}
      busy={false}
      error=""
      onBack={press}
      onSupport={press}
      onFindAnother={press}
      onEmergency={press}
    />
  ),
  'report being checked': (
    <SafetyReportPending
      driver={driver}
      busy={false}
      loading={false}
      error=""
      onBack={press}
      onRetry={press}
      onEmergency={press}
    />
  ),
} satisfies Looks;
