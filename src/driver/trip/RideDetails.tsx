import type { ReactNode } from 'react';
import {
  choiceLabel,
  isActive,
  type Job,
  jobStatusLabel,
  canCancel as mayCancel,
} from '../../core/records/trip';
import { useClockValue } from '../../core/useClock';
import { TripMap } from '../../maps/TripMap';
import { openDirections } from '../../platform/links';
import { TerminationCard } from '../../trip/ending/TerminationCard';
import { PaymentStatusCard } from '../../trip/PaymentStatusCard';
import { paymentMethodLabel } from '../../trip/payment';
import { preferenceChanged } from '../../trip/rideTexts';
import { serviceTimeLabel } from '../../trip/schedule';
import { elapsedWait } from '../../trip/timing';
import { Txt } from '../../ui/base/Txt';
import { money } from '../../ui/formats/money';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { MapStage } from '../../ui/MapStage';
import { Pill } from '../../ui/Pill';
import { Page } from '../../ui/page/layout';
import { DriverRiderPhoto } from './DriverRiderPhoto';
import { DriverTripUpdatesWarning } from './DriverTripUpdatesWarning';
import { headsFor } from './driverSteps';
import { TrackingCard } from './TrackingCard';
import { type RideTrip, useEtaLabel } from './useRideTrip';

type Props = { ride: RideTrip; header: ReactNode; onBack: () => void };

/** A ride in a state for which neither role has a screen of its own: all that is known of it. */
export function RideDetails({ ride, header, onBack }: Props) {
  const { job, role, tracking, stops } = ride;
  const map = (height: number, bottomInset: number) => (
    <TripMap
      job={job}
      stops={stops}
      tracking={tracking}
      driverMode={role === 'driver'}
      fullBleed
      height={height}
      bottomInset={bottomInset}
    />
  );
  const content = <Details ride={ride} onBack={onBack} />;
  if (!isActive(job)) return <Page header={header}>{content}</Page>;
  return (
    <MapStage
      header={header}
      map={map}
      collapsedContent={
        <TrackingCard compact job={job} role={role} tracking={tracking} onSafety={ride.onSafety} />
      }
    >
      {content}
    </MapStage>
  );
}

function Details({ ride, onBack }: Pick<Props, 'ride' | 'onBack'>) {
  const { api, job, role, action, stale, blocked, trip, tracking, stops } = ride;
  const active = isActive(job);
  const driver = role === 'driver';
  const eta = useEtaLabel(ride);
  const cancelled = job.job_status === 'CANCELLED';
  const { lat, lng } = headsFor(ride);
  return (
    <>
      {driver && stale && active ? (
        <DriverTripUpdatesWarning
          lastUpdatedAt={trip.updatedAt}
          loading={action.busy}
          onRetry={() => void action.run(trip.refresh)}
        />
      ) : null}
      {active ? <TrackingCard job={job} role={role} tracking={tracking} onSafety={ride.onSafety} /> : null}
      <Button title="Back to my rides" secondary disabled={action.busy} onPress={onBack} />
      {active ? null : <TripMap job={job} stops={stops} tracking={tracking} driverMode={driver} />}
      {driver && active ? (
        <DriverRiderPhoto
          api={api}
          jobId={job.id}
          riderName={ride.riderName}
          etaLabel={eta}
          pickup={job.job_status !== 'IN_PROGRESS'}
        />
      ) : null}
      {driver && active && !stale && lat != null && lng != null ? (
        <Card>
          <Heading>Trip controls</Heading>
          <Copy>Use these controls only while safely stopped.</Copy>
          <Button
            title="Open navigation"
            secondary
            disabled={blocked}
            onPress={() => void action.run(() => openDirections({ lat, lng }))}
          />
        </Card>
      ) : null}
      <RideCard ride={ride} />
      {job.payment_method === 'CARD' ? (
        <PaymentStatusCard
          api={api}
          jobId={job.id}
          expectedAmount={cancelled ? job.cancellation_fee_cents : job.final_total_cents}
        />
      ) : null}
      <Card>
        <Heading>Conversation preference</Heading>
        <Pill text={choiceLabel(job.conversation_preference)} />
        {ride.conversationChanged ? <Copy>{preferenceChanged}</Copy> : null}
        <Copy>
          {conversation[job.conversation_preference ?? ''] ?? 'No conversation preference for this ride.'}
        </Copy>
      </Card>
      <Stops ride={ride} />
      <ErrorNotice message={action.error || trip.error} />
      {mayCancel(job) ? (
        <TerminationCard
          key={job.job_status}
          api={api}
          job={job}
          role={role}
          action={action}
          statusStale={stale}
          onDone={ride.onTerminated}
        />
      ) : null}
    </>
  );
}

const conversation: Partial<Record<string, string>> = {
  QUIET: 'Necessary pickup, trip and safety communication is always welcome.',
  HAPPY_TO_CHAT: 'Conversation is welcome when both people are comfortable.',
};

function RideCard({ ride: { job, action, trip, stale } }: { ride: RideTrip }) {
  const held = job.job_status === 'SEARCHING' && job.dispatch_paused;
  const [amount, meaning] = amountDue(job);
  return (
    <Card>
      <Pill text={job.booking_mode === 'SCHEDULED' ? 'SCHEDULED RIDE' : 'YOUR RIDE'} />
      <Heading>{isActive(job) ? 'Ride details' : jobStatusLabel(job)}</Heading>
      <Copy>{`Payment method: ${paymentMethodLabel(job.payment_method)}`}</Copy>
      <Copy>{`${job.pickup_address || 'Pickup'} → ${job.dropoff_address || 'Destination'}`}</Copy>
      {job.scheduled_pickup_at ? (
        <Copy>{`Pickup: ${serviceTimeLabel(job.scheduled_pickup_at)} SAST`}</Copy>
      ) : null}
      {held && job.dispatch_pause_reason !== 'SCHEDULED_WAIT' ? (
        <ErrorNotice message="Dispatch is paused. Please contact Vuro support before making another booking." />
      ) : null}
      <Txt as="display">{amount}</Txt>
      <Copy muted>{meaning}</Copy>
      {stale ? (
        <ErrorNotice message="Updates are interrupted. Refresh this ride before taking another action." />
      ) : null}
      <Button
        title="Refresh ride"
        secondary
        disabled={action.busy}
        onPress={() => void action.run(trip.refresh)}
      />
      <Txt as="caption" muted selectable>{`Ride ${job.id}`}</Txt>
    </Card>
  );
}

function amountDue(job: Job): [amount: string, meaning: string] {
  if (job.ending_disposition === 'REVIEW_PENDING')
    return ['Fare under review', 'No payment is due until Vuro resolves the review.'];
  const cancelled = job.job_status === 'CANCELLED';
  const final = job.final_total_cents;
  const amount = money(cancelled ? job.cancellation_fee_cents : (final ?? job.quoted_total_cents));
  if (job.ending_disposition === 'WAIVED') return [amount, 'Fare waived. No payment due.'];
  if (cancelled) return [amount, 'Cancellation fee'];
  return [amount, final == null ? 'Quoted fare; waiting and confirmed tolls may apply.' : 'Final fare'];
}

function Stops({ ride: { job, stops } }: { ride: RideTrip }) {
  const shown = stops.filter((stop) => stop.stop_status !== 'REMOVED');
  const waits = useClockValue((now) =>
    shown
      .map(({ stop_status, arrived_at }) =>
        stop_status === 'ARRIVED' && arrived_at
          ? ` · ${elapsedWait(arrived_at, job.ended_early_at, now) ?? 0} seconds waiting`
          : '',
      )
      .join('\n'),
  ).split('\n');
  if (shown.length === 0) return null;
  return (
    <Card>
      <Heading>Your stops</Heading>
      {shown.map((stop, at) => (
        <Copy key={stop.id}>
          {`${at + 1}. ${stop.address}\n${stop.stop_status.toLowerCase()}${waits[at]}`}
        </Copy>
      ))}
      <Copy muted>
        {`60 seconds free at each stop. Then ${money(job.stop_wait_per_minute_cents)} per minute, charged by the second.`}
      </Copy>
    </Card>
  );
}
