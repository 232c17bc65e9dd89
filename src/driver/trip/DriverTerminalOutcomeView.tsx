import type { ApiClient } from '../../core/apiClient';
import { type Job, nextStop, type Stop } from '../../core/records/trip';
import { TripMap } from '../../maps/TripMap';
import type { TripTracking } from '../../maps/tripTracking';
import { paidBefore, paymentMethodLabel } from '../../trip/payment';
import { timeOfDay } from '../../trip/timing';
import type { JobEnding } from '../../trip/tripRecords';
import { Txt } from '../../ui/base/Txt';
import { money } from '../../ui/formats/money';
import { timeZA } from '../../ui/formats/times';
import {
  inkOnTint,
  LinkRow,
  RouteTimeline,
  SectionHeading,
  TripInfoRow,
  TripSection,
} from '../../ui/kits/driverTripKit';
import { useShort } from '../../ui/useShort';
import { DriverTripCollectionSummary } from './DriverTripCollectionSummary';
import { AmountCard, OutcomePage, QuietBox } from './OutcomePage';
import {
  collectionText,
  type Outcome,
  outcomeTexts,
  type Release,
  rideOutcome,
  settledInCar,
} from './outcome';

type Props = {
  api: ApiClient;
  job: Job;
  stops: readonly Stop[];
  tracking: TripTracking;
  riderName?: string | null;
  /** How the ride ended early. */
  ending?: JobEnding | null;
  /** The driver gave the ride up or lost it before it began, whatever became of it since. */
  release?: Release;
  onBack: () => void;
  onHelp?: () => void;
  onEarnings?: () => void;
};

/** The end of a ride, as its driver sees it. */
export function DriverTerminalOutcomeView(props: Props) {
  const { api, job, stops, tracking, ending } = props;
  const outcome = rideOutcome(job, props.release);
  const { label, value, note, ...page } = outcomeTexts(job, outcome);
  const completed = outcome === 'completed';
  const early = outcome === 'review' || outcome === 'endedEarly';
  const rider = props.riderName && `Ride with ${props.riderName}`;
  const end = job.completed_at && `Ended at ${timeZA(job.completed_at)}`;
  // The next ride may be over before the cash of this one is collected.
  const which = [rider, end].filter(Boolean).join(' · ');
  const name = which ? (
    <Txt as="value" center>
      {which}
    </Txt>
  ) : null;
  // The largest text leaves no room for both at once.
  const amountFirst = useShort(300);
  return (
    <OutcomePage
      {...page}
      reference={job.id}
      onBack={props.onBack}
      map={
        <TripMap
          job={job}
          stops={stops}
          tracking={tracking}
          driverMode
          lightDriverTrip
          fullBleed
          height={150}
          bottomInset={22}
        />
      }
    >
      {amountFirst ? null : name}
      {/* The rider may still sit in the car. */}
      {settledInCar(job, outcome, ending) || (early && paidBefore(job)) ? (
        <DriverTripCollectionSummary api={api} job={job} />
      ) : early || outcome === 'cancelled' ? (
        <TripSection>
          <Txt as="title">Collect nothing now</Txt>
          <Txt>If anything is due for this ride, it is paid to Vuro, not to you.</Txt>
        </TripSection>
      ) : null}
      {amountFirst ? name : null}
      <AmountCard label={label} value={value} note={note} good={completed} />
      <SectionHeading title="Route" />
      <RouteTimeline pickup={job.pickup_address} destination={job.dropoff_address} />
      {early ? (
        <QuietBox>
          <TripInfoRow
            icon="info"
            label="Reason"
            value={ending?.reason_code?.replaceAll('_', ' ').toLowerCase() || 'Reason recorded by Vuro'}
          />
          <TripInfoRow
            icon="clock"
            label="Ended at"
            value={timeOfDay(job.ended_early_at) || 'Not available'}
          />
          {nextStop(stops) ? (
            <Txt as="small" color={inkOnTint}>
              Remaining stops were not marked as visited.
            </Txt>
          ) : null}
        </QuietBox>
      ) : null}
      <SectionHeading title="Payment details" />
      <Payment job={job} outcome={outcome} ending={ending} />
      {outcome === 'released' ? (
        <Txt as="small">Cancelling your assignment does not cancel the rider’s booking.</Txt>
      ) : null}
      {completed && props.onEarnings ? (
        <LinkRow icon="chartBars" label="View earnings breakdown" onPress={props.onEarnings} />
      ) : null}
      {props.onHelp ? (
        <LinkRow
          icon="help"
          label={outcome === 'review' ? 'Get support about review' : 'Get help'}
          onPress={props.onHelp}
        />
      ) : null}
    </OutcomePage>
  );
}

const amountNames: Partial<Record<Outcome, string>> = {
  completed: 'Final rider fare',
  cancelled: 'Cancellation fee',
};

type PaymentProps = Pick<Props, 'job' | 'ending'> & { outcome: Outcome };
function Payment({ job, outcome, ending }: PaymentProps) {
  const amount = outcome === 'cancelled' ? job.cancellation_fee_cents : job.final_total_cents;
  const confirmed = (cents: typeof amount) => (cents == null ? 'Not confirmed' : money(cents));
  return (
    <QuietBox>
      <TripInfoRow icon="money" label={amountNames[outcome] ?? 'Final fare'} value={confirmed(amount)} />
      <TripInfoRow icon="paymentCard" label="Payment method" value={paymentMethodLabel(job.payment_method)} />
      {outcome === 'completed' || (outcome === 'cancelled' && amount) ? (
        <TripInfoRow
          icon="money"
          label="Driver earnings"
          value={confirmed(job.final_driver_earnings_cents)}
        />
      ) : null}
      {outcome === 'completed' ? null : (
        <TripInfoRow icon="info" label="Payment status" value={collectionText(job, outcome, ending)} />
      )}
    </QuietBox>
  );
}
