import type { ReactNode } from 'react';
import { View } from 'react-native';
import { choiceLabel, type Job, type Stop, shownStops } from '../../core/records/trip';
import { useClockValue } from '../../core/useClock';
import { closedChat } from '../../trip/chat/chatTexts';
import { type JourneyPaymentView, journeyDate, journeyFare } from '../../trip/journey';
import { collectionInstructions, paidBefore, paymentMethodLabel } from '../../trip/payment';
import { serviceTimeLabel } from '../../trip/schedule';
import { elapsedWait } from '../../trip/timing';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { money } from '../../ui/formats/money';
import { PickupButton } from '../../ui/kits/pickupKit';
import { Choices, ErrorNotice } from '../../ui/kits/riderKit';
import { PickupRoute } from '../pickup/PickupRoute';
import type { RidePreference } from '../pickup/useRidePreference';
import { journeyColours as colours } from './journeyKit';

// The pages that lie over a ride, each from what it shows and what it can do.

const Heading = ({ text }: { text: string }) => (
  <Txt as="heading" header color={colours.ink}>
    {text}
  </Txt>
);
const Muted = ({ text }: { text: string }) => (
  <Txt as="small" color={colours.muted}>
    {text}
  </Txt>
);

type CallProps = { canCall: boolean; onCall: () => void };
const CallDriver = ({ canCall, onCall, primary }: CallProps & { primary?: boolean }) => (
  <PickupButton title="Call driver" icon="phone" primary={primary} disabled={!canCall} onPress={onCall} />
);

type ShareProps = { busy: boolean; note: string; onSummary: () => void; onLocation: () => void };
export const SharePage = ({ busy, note, onSummary, onLocation }: ShareProps) => (
  <>
    <Heading text="Share trip status" />
    <Notice text="Live trip links and remote sharing controls are not connected yet." />
    <Txt>
      A location snapshot or ride summary can be shared using your phone. It does not update after you send
      it.
    </Txt>
    <PickupButton primary title="Share ride summary" disabled={busy} onPress={onSummary} />
    <PickupButton title="Share current location snapshot" disabled={busy} onPress={onLocation} />
    {note ? <Txt live>{note}</Txt> : null}
  </>
);

type SafeStopProps = CallProps & { canEnd: boolean; onKeepRiding: () => void; onEnding: () => void };
export const SafeStopPage = ({ canEnd, onKeepRiding, onEnding, ...call }: SafeStopProps) => (
  <>
    <Heading text="Arrange a safe stop" />
    <Notice text="In-app safe-stop requests are not connected yet. No request has been sent to your driver." />
    <Txt>
      Call your driver to arrange a suitable, well-lit public stopping place. This screen does not end the
      trip.
    </Txt>
    <CallDriver primary {...call} />
    <PickupButton title="Keep riding" onPress={onKeepRiding} />
    <Muted text="Once safely stopped, the existing early-ending process can review and record the fare." />
    <PickupButton title="Review ending once safely stopped" disabled={!canEnd} onPress={onEnding} />
  </>
);

export const EndingPage = ({ children }: { children: ReactNode }) => (
  <>
    <Notice text="Only confirm once safely stopped. Confirm early ending ends the trip; it is not a message asking the driver to stop." />
    {children}
  </>
);

export const MessagePage = ({ onHelp, ...call }: CallProps & { onHelp: () => void }) => (
  <>
    <Notice text={closedChat} />
    <CallDriver {...call} />
    <PickupButton title="Get help" onPress={onHelp} />
  </>
);

/** What is said of a fare in cash names the amount and who gets it. */
const toldWithFare = (method: Job['payment_method']) => method === 'CASH';

type PaymentProps = {
  /** How the rider pays the driver; null where nothing is handed over. */
  method: Job['payment_method'];
  payment: JourneyPaymentView;
  error: string;
  busy: boolean;
  onRefresh: () => void;
  onHelp: () => void;
};
export const PaymentPage = ({ method, payment, error, busy, onRefresh, onHelp }: PaymentProps) => (
  <>
    <Heading text={payment.title} />
    <Txt>{payment.detail}</Txt>
    {payment.sandbox ? <Notice text="SANDBOX · no live payment" /> : null}
    {method && !toldWithFare(method) ? <Muted text={collectionInstructions(method, 'rider')} /> : null}
    <ErrorNotice message={error} />
    <PickupButton title="Refresh payment status" disabled={busy} onPress={onRefresh} />
    <PickupButton title="Get help" onPress={onHelp} />
  </>
);

type DetailsProps = {
  job: Job;
  stops: readonly Stop[];
  riding: boolean;
  /** Driver and rider parted without a payment. */
  parted: boolean;
  payment: JourneyPaymentView;
  preference: RidePreference;
  /** An action runs. */
  busy: boolean;
  stale: boolean;
  loading: boolean;
  onPayment: () => void;
  onSavePreference: () => void;
  onSafety: () => void;
  onRefresh: () => void;
  onHelp: () => void;
};
export function DetailsPage({ job, stops, riding, parted, payment, ...props }: DetailsProps) {
  const { busy, stale, loading, ...on } = props;
  return (
    <>
      <PickupRoute job={job} stops={stops} />
      <Txt>{journeyDate(job.started_at || job.created_at)}</Txt>
      {job.scheduled_pickup_at ? (
        <Txt>{`Scheduled pickup: ${serviceTimeLabel(job.scheduled_pickup_at)} SAST`}</Txt>
      ) : null}
      <Section title={riding ? 'Current estimate' : 'Final fare'}>
        <Txt as="title">{fareText(job, riding)}</Txt>
        {riding ? (
          <Muted text="Waiting and confirmed tolls may change the final fare." />
        ) : underReview(job) ? null : (
          <Muted text={payment.detail} />
        )}
      </Section>
      <Section title="Payment method">
        <Txt>{paymentMethodLabel(job.payment_method)}</Txt>
        {parted || (!riding && toldWithFare(job.payment_method)) ? null : (
          <Muted text={collectionInstructions(job.payment_method, 'rider')} />
        )}
        <PickupButton title="View payment status" onPress={on.onPayment} />
      </Section>
      <Preference job={job} riding={riding} blocked={busy || stale} {...on} />
      <Stops job={job} stops={shownStops(stops)} />
      <PickupButton title="Trip safety" icon="shield" onPress={on.onSafety} />
      <PickupButton title="Refresh trip" disabled={busy || loading} onPress={on.onRefresh} />
      <PickupButton title="Get help" onPress={on.onHelp} />
      <Txt as="small" selectable color={colours.muted}>
        {`Ride reference: ${job.id}`}
      </Txt>
    </>
  );
}

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={{ gap: 8 }}>
    <Heading text={title} />
    {children}
  </View>
);

/** Nothing was paid yet, and nobody knows what will be due. */
const underReview = (job: Job) => job.ending_disposition === 'REVIEW_PENDING' && !paidBefore(job);

function fareText(job: Job, riding: boolean): string {
  if (underReview(job)) return 'Fare under review. No payment due.';
  if (job.ending_disposition === 'REVIEW_PENDING') return 'Fare under review.';
  if (riding) return money(job.quoted_total_cents);
  const fare = journeyFare(job);
  return fare === null ? 'Final fare unavailable' : money(fare);
}

type PreferenceProps = Pick<DetailsProps, 'job' | 'riding' | 'preference' | 'onSavePreference'> & {
  blocked: boolean;
};
const Preference = ({ job, riding, preference, blocked, onSavePreference }: PreferenceProps) => (
  <Section title="Conversation preference">
    <Txt>{choiceLabel(job.conversation_preference)}</Txt>
    {riding ? (
      <>
        <Choices value={preference.value} disabled={blocked} onChange={preference.choose} />
        <PickupButton
          title="Save preference"
          disabled={blocked || !preference.changed}
          onPress={onSavePreference}
        />
        {preference.note ? <Txt live>{preference.note}</Txt> : null}
      </>
    ) : null}
  </Section>
);

function Stops({ job, stops }: { job: Job; stops: readonly Stop[] }) {
  const rate = job.stop_wait_per_minute_cents;
  if (stops.length === 0) return null;
  return (
    <Section title="Your stops">
      {stops.map((stop, at) => (
        <View key={stop.id}>
          <Txt>{`${at + 1}. ${stop.address}`}</Txt>
          <StopStatus stop={stop} until={job.ended_early_at} />
        </View>
      ))}
      <Muted
        text={`60 seconds free at each stop. Then ${
          Number.isSafeInteger(rate)
            ? `${money(rate)} per minute, charged by the second.`
            : 'check the recorded stop-wait rate with support.'
        }`}
      />
    </Section>
  );
}

function StopStatus({ stop, until }: { stop: Stop; until: string | null | undefined }) {
  const waited = useClockValue((now) =>
    stop.stop_status === 'ARRIVED' ? (elapsedWait(stop.arrived_at, until, now) ?? null) : null,
  );
  return (
    <Muted
      text={`${stop.stop_status.toLowerCase()}${waited === null ? '' : ` · ${waited} seconds waiting`}`}
    />
  );
}
