import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ApiClient } from '../../core/apiClient';
import { canCancel, choiceLabel, type Job, type Stop } from '../../core/records/trip';
import { usePolling } from '../../core/usePolling';
import { paymentMethodLabel } from '../../trip/payment';
import { Txt } from '../../ui/base/Txt';
import { space } from '../../ui/base/tokens';
import { money } from '../../ui/formats/money';
import { PickupButton } from '../../ui/kits/pickupKit';
import { PlanCard } from '../../ui/kits/planKit';
import { Button, Choices, ErrorNotice } from '../../ui/kits/riderKit';
import { Spot, type SpotWish } from '../../ui/page/InSight';
import { FareSummary } from '../payments/ReviewSummaries';
import { RideCard } from '../payments/RideCard';
import { type RiderEstimate, readEstimate } from '../payments/riderEstimate';
import type { CardRide } from '../payments/useCardRide';
import { MatchingRideSummary } from './MatchingRideSummary';
import { PickupRoute } from './PickupRoute';
import { pickupFareQuote, pickupHasDriver } from './pickupRules';
import { RiderSecurityNotice } from './RiderSecurityNotice';
import { ScheduledRideCard } from './ScheduledRideCard';
import type { RidePreference } from './useRidePreference';

type Props = {
  api: ApiClient;
  job: Job;
  stops: readonly Stop[];
  previous: boolean;
  preference: RidePreference;
  /** What is known of the card payment, for a ride that is paid by card. */
  cardRide: CardRide;
  toPayment: SpotWish;
  /** An action runs. */
  busy: boolean;
  stale: boolean;
  loading: boolean;
  /** The card on which rider and driver agree on another stop. */
  stopRequest?: ReactNode;
  /** A stop was just asked for or agreed: its card comes first. */
  stopIsNews?: boolean;
  onSavePreference: () => void;
  onSafety: () => void;
  onHelp: () => void;
  /** Shows where the rider's Security Check stands. */
  onCheck: () => void;
  onCancel: () => void;
  onRefresh: () => void;
  /** Reads the ride again after a change. */
  onChanged: () => Promise<unknown>;
};

/** All that is known of a ride that hasn't begun. */
export const RideDetailsPage = ({ api, ...details }: Props) => (
  <RideDetails
    {...details}
    fare={<BookedFare key={details.job.quote_id} api={api} job={details.job} />}
    card={
      details.job.payment_method === 'CARD' ? (
        <Spot {...details.toPayment}>
          <View style={styles.card}>
            <RideCard api={api} job={details.job} ride={details.cardRide} />
          </View>
        </Spot>
      ) : null
    }
    waiting={details.job.job_status === 'SEARCHING' ? <Waiting {...details} api={api} /> : null}
  />
);

const Waiting = ({
  api,
  job,
  busy,
  stale,
  onCheck,
  onChanged,
}: Pick<Props, 'api' | 'job' | 'busy' | 'stale' | 'onCheck' | 'onChanged'>) => (
  <>
    {job.booking_mode === 'SCHEDULED' ? (
      <ScheduledRideCard api={api} job={job} disabled={busy || stale} onChanged={onChanged} />
    ) : null}
    <RiderSecurityNotice api={api} job={job} onCheck={onCheck} />
  </>
);

type ViewProps = Omit<Props, 'api' | 'onChanged' | 'cardRide' | 'toPayment' | 'onCheck'> &
  Record<'fare' | 'card', ReactNode> & { waiting?: ReactNode };
export function RideDetails({ job, stops, preference, busy, stale, fare, card, ...props }: ViewProps) {
  const blocked = busy || stale;
  return (
    <>
      {props.stopIsNews ? props.stopRequest : null}
      <MatchingRideSummary job={job} previous={props.previous} />
      <PlanCard>
        <Heading text="Trip locations" />
        <PickupRoute job={job} stops={stops} />
      </PlanCard>
      {fare}
      <PlanCard>
        <Heading text="Payment method" />
        <Txt>{job.payment_method === 'CASH' ? 'Cash' : paymentMethodLabel(job.payment_method)}</Txt>
        <Txt as="small" muted>
          The trip estimate does not confirm that a payment was collected.
        </Txt>
      </PlanCard>
      {card}
      {props.waiting}
      <PlanCard>
        <Heading text="Conversation preference" />
        <Txt>{choiceLabel(job.conversation_preference)}</Txt>
        <Choices value={preference.value} disabled={blocked} onChange={preference.choose} />
        <Button
          secondary
          title="Save preference"
          disabled={blocked || !preference.changed}
          onPress={props.onSavePreference}
        />
        {preference.note ? <Txt live>{preference.note}</Txt> : null}
      </PlanCard>
      {props.stopIsNews ? null : props.stopRequest}
      <PickupButton title="Trip safety" icon="shield" onPress={props.onSafety} />
      {canCancel(job) ? (
        <PickupButton
          danger
          title={pickupHasDriver(job) ? 'Cancel ride' : 'Cancel request'}
          disabled={blocked}
          onPress={props.onCancel}
        />
      ) : null}
      <Txt as="small" muted selectable>
        {`Ride reference: ${job.id}`}
      </Txt>
      <PickupButton title="Refresh trip" disabled={busy || props.loading} onPress={props.onRefresh} />
      <PickupButton title="Get help" onPress={props.onHelp} />
    </>
  );
}

const Heading = ({ text }: { text: string }) => (
  <Txt as="heading" header>
    {text}
  </Txt>
);

function BookedFare({ api, job }: Pick<Props, 'job'> & { api: ApiClient }) {
  const { quote_id: id } = job;
  const poll = usePolling(
    async () => (id ? readEstimate((await api.request(`/v1/quotes/${encodeURIComponent(id)}`)).quote) : null),
    JSON.stringify([job.id, id, job.quoted_total_cents]),
    60_000,
  );
  return (
    <FareCard
      job={job}
      quote={pickupFareQuote(poll.data, job)}
      loading={poll.loading}
      error={poll.error}
      onRefresh={() => void poll.refresh()}
    />
  );
}

type FareProps = {
  job: Job;
  quote: RiderEstimate | null;
  loading: boolean;
  error: string;
  onRefresh: () => void;
};
/** What the fare is made of, or at least its total. */
export const FareCard = ({ job, quote, loading, error, onRefresh }: FareProps) =>
  quote ? (
    <FareSummary quote={quote} queue={job.queue_mode === 'PRIORITY' ? 'PRIORITY' : 'STANDARD'} />
  ) : (
    <PlanCard>
      <Heading text="Estimated fare" />
      <Txt as="display" style={styles.total}>
        {money(job.quoted_total_cents)}
      </Txt>
      <Txt as="small" muted>
        {loading
          ? 'Loading your booked fare breakdown…'
          : 'The current itemised breakdown is unavailable. This is the stored trip estimate; waiting and confirmed tolls may change the final fare.'}
      </Txt>
      <ErrorNotice message={error} />
      <PickupButton title="Refresh fare details" disabled={loading} onPress={onRefresh} />
    </PlanCard>
  );

const styles = StyleSheet.create({ total: { fontWeight: '600' }, card: { gap: space.l } });
