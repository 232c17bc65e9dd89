import type { ReactNode, Ref } from 'react';
import { View } from 'react-native';
import { canCancel, type Job, type Stop } from '../../core/records/trip';
import { AssignedDriverCard, type DriverRating, type DriverVehicle } from '../../trip/AssignedDriverCard';
import { RequestEnded } from '../../trip/RequestEnded';
import { serviceTimeLabel } from '../../trip/schedule';
import type { RouteRequest } from '../../trip/useRouteRequest';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { wholePlate } from '../../ui/formats/plate';
import { southAfrican } from '../../ui/formats/times';
import {
  ButtonPair,
  pickupViewStyles as colours,
  PickupButton,
  SearchHeadline,
} from '../../ui/kits/pickupKit';
import { PlanProblem } from '../../ui/kits/planKit';
import { ArrivalSafetyCard } from './ArrivalSafetyCard';
import { CarCard } from './CarCard';
import { FailedEnding } from './FailedEnding';
import { MatchingRideSummary } from './MatchingRideSummary';
import type { MetDriver } from './metDriver';
import { PickupPinCard } from './PickupPinCard';
import { PickupRoute } from './PickupRoute';
import type { PickupPhase } from './pickupRules';
import { RiderPickupStage, type RiderPickupStageProps, type StageHandle } from './RiderPickupStage';
import type { RidePin } from './useRidePin';

export type RiderPickupViewProps = {
  stage?: Ref<StageHandle>;
  map: RiderPickupStageProps['map'];
  job: Job;
  stops: readonly Stop[];
  phase: PickupPhase;
  /** Nobody came, and the ride may be asked for again. */
  retryable: boolean;
  /** The card was declined, and no driver is looked for until the rider agrees to pay again. */
  unpaid?: boolean;
  /** By day this ride would need no Security Check. */
  onlyAtNight?: boolean;
  /** The card payment that hasn't gone through yet; the ride can't start before it. */
  openCharge?: { title: string; detail: string } | null;
  assigned: boolean;
  arrival: boolean;
  /** What is shown may be out of date. */
  stale: boolean;
  /** An action runs. */
  busy: boolean;
  /** The report of a wrong driver or car is on its way. */
  reporting?: boolean;
  /** Why that report failed. */
  reportFailure?: string;
  /** A change of the route, such as another stop: the driver may be waiting for the rider's answer. */
  request?: Pick<RouteRequest, 'asked' | 'change' | 'ended' | 'agreed' | 'onEndRead'>;
  /** The ride is being read anew. */
  loading: boolean;
  head: { title: string; subtitle: string };
  driver: { name?: string | null; vehicle?: DriverVehicle | null } | null;
  /** The driver who was coming, and no longer is. */
  left?: MetDriver | null;
  located: boolean;
  eta: string;
  rating?: DriverRating;
  canCall: boolean;
  /** How many of the driver's messages the rider hasn't read. */
  unread?: number;
  confirmed: boolean;
  /** Why it isn't known who comes in which car, or whether the rider has checked them. */
  checkError?: string;
  pin: Pick<RidePin, 'value' | 'expiresAt' | 'issued' | 'uncertain' | 'notice'>;
  /** Why the rider's last action failed. */
  failure?: string;
  /** Why the ride couldn't be read anew. */
  error: string;
  /** What became of the family's money that was set aside, when no driver came. */
  record?: ReactNode;
  on: {
    back: () => void;
    details: () => void;
    /** Shows the card payment among the details. */
    payment: () => void;
    safety: () => void;
    help: () => void;
    /** Shows where the rider's Security Check stands. */
    check: () => void;
    cancel: () => void;
    recenter: () => void;
    refresh: () => void;
    call: () => void;
    message: () => void;
    confirm: () => void;
    mismatch: () => void;
    generatePin: () => void;
    checkPin: () => void;
    /** Missing where nothing can be booked. */
    rebook?: (mode: 'retry' | 'change') => void;
  };
};

/** What the rider sees from the request until the ride starts. */
export function RiderPickupView({ stage, map, ...props }: RiderPickupViewProps) {
  const { head, assigned, arrival, on } = props;
  const title = arrival ? 'Your driver has arrived' : isOnTop(props) ? head.title : undefined;
  return (
    <RiderPickupStage
      ref={stage}
      title={title}
      subtitle={subtitleOf(props)}
      timely={props.phase === 'assigned' && !props.stale}
      assigned={assigned}
      opensFor={props.request?.asked ? props.request.change?.id : arrival && 'arrival'}
      scheduled={props.job.booking_mode === 'SCHEDULED'}
      onBack={on.back}
      onDetails={on.details}
      onSafety={on.safety}
      onRecenter={on.recenter}
      map={map}
      compact={<Summary {...props} />}
      footer={<Footer {...props} />}
      lead={<Lead {...props} />}
    >
      <Rest {...props} />
    </RiderPickupStage>
  );
}

type Props = Omit<RiderPickupViewProps, 'stage' | 'map'>;

/** What the rider reads first stands above the map, and not in the panel. */
const isOnTop = ({ assigned, stale, unpaid }: Props) => assigned || stale || unpaid;

const unreadMessages = (count: number) => (count === 1 ? '1 unread message' : `${count} unread messages`);

function subtitleOf({ stale, openCharge, arrival, pin, head }: Props): string {
  if (openCharge && arrival && !stale) return 'The ride can start once your card payment is confirmed.';
  return pin.value ? 'Share your PIN only when you are ready to start.' : head.subtitle;
}

const Summary = (props: Props) =>
  props.assigned ? (
    <View>
      <Txt as="value" color={colours.ink}>
        {props.driver?.name || 'Your assigned driver'}
      </Txt>
      <Txt color={colours.ink}>
        {`${wholePlate(props.driver?.vehicle?.registration_number) || 'Plate unavailable'} · ${props.eta}`}
      </Txt>
      {/* The button that carries the number is out of sight then. */}
      {props.unread ? <Txt color={colours.ink}>{unreadMessages(props.unread)}</Txt> : null}
    </View>
  ) : (
    <MatchingRideSummary job={props.job} previous={props.retryable} />
  );

/** The car is there, and nobody may get in before they have looked at it. */
const unchecked = ({ arrival, confirmed }: Props) => arrival && !confirmed;

/** What has come up, and then the check of the car, or else the ride. */
function Lead(props: Props) {
  const { job, stale, busy, head, on } = props;
  return (
    <>
      <FailedEnding job={job} onHelp={on.help} />
      {isOnTop(props) ? null : <SearchHeadline {...head} />}
      {stale ? (
        <Notice
          mood="bad"
          text="Connection interrupted. The last confirmed ride is kept here. Refresh before taking another action."
        >
          <PickupButton title="Refresh trip" disabled={busy || props.loading} onPress={on.refresh} />
        </Notice>
      ) : null}
      {props.request ? <RequestEnded request={props.request} /> : null}
      {props.request?.asked ? (
        <Notice text="Your driver requested a change">
          <PickupButton title="Review stop request" disabled={busy} onPress={on.details} />
        </Notice>
      ) : null}
      {unchecked(props) ? <Check {...props} /> : <Ride {...props} />}
    </>
  );
}

/** What the ride still waits for, and then who drives, in which car, and how to reach them. */
function Ride(props: Props) {
  const { job, phase, assigned, driver, on } = props;
  return (
    <>
      {props.openCharge ? (
        <Notice text={`${props.openCharge.title}. ${props.openCharge.detail}`}>
          {assigned && isSettled(props) ? null : (
            <PickupButton title="View card payment" onPress={on.payment} />
          )}
        </Notice>
      ) : null}
      {phase === 'unverified' ? (
        <Notice
          text={`Night pickups, and rides beyond your tenth, need an approved identity.${props.onlyAtNight ? ' You can also move this ride to the daytime, in its details.' : ''}`}
        />
      ) : null}
      {assigned ? (
        <AssignedDriverCard
          name={driver?.name}
          vehicle={driver?.vehicle}
          rating={props.rating}
          tier={job.vehicle_tier_code}
          eta={props.eta}
          fare={job.quoted_total_cents}
          canCall={props.canCall}
          onCall={on.call}
          onMessage={on.message}
          unread={props.unread}
        />
      ) : (
        <MatchingRideSummary job={job} previous={props.retryable} />
      )}
    </>
  );
}

const Check = ({ confirmed, busy, reporting = false, reportFailure, driver, checkError, on }: Props) => (
  <ArrivalSafetyCard
    confirmed={confirmed}
    busy={busy}
    reporting={reporting}
    vehicle={driver?.vehicle}
    failure={reportFailure}
    error={checkError}
    onConfirm={on.confirm}
    onMismatch={on.mismatch}
  />
);

function Rest(props: Props) {
  const { job, stops, phase, assigned, arrival, busy, on } = props;
  return (
    <>
      {unchecked(props) ? <Ride {...props} /> : null}
      <CarCard left driver={props.left ?? null} />
      {assigned && !props.located ? (
        <Txt as="small" color={colours.muted}>
          Live driver position or arrival estimate is unavailable. Your booking remains saved.
        </Txt>
      ) : null}
      <Pin {...props} />
      <PickupRoute job={job} stops={stops} compact={!assigned} pickupOnly={assigned} onPress={on.details} />
      {/* Once the car is checked, the PIN comes first, and its button is far from the one that cancels the ride. */}
      {arrival && props.confirmed ? <Check {...props} /> : null}
      {job.booking_mode === 'SCHEDULED' && job.scheduled_pickup_at ? (
        <Notice text={`Scheduled pickup: ${serviceTimeLabel(job.scheduled_pickup_at)} SAST.`}>
          <PickupButton title="View schedule and ride details" disabled={busy} onPress={on.details} />
        </Notice>
      ) : null}
      {phase === 'held' ? (
        <Notice
          mood="bad"
          text="This hold cannot be released by editing or retrying the booking. Contact support for review."
        >
          <PickupButton title="Get help" onPress={on.help} />
        </Notice>
      ) : null}
      {props.retryable ? (
        <Txt as="small" color={colours.ink}>
          Retry keeps the same request and returns you to fresh ride estimates. Change request returns you to
          edit the route. Nothing is sent until you reach Review and tap Confirm Order.
        </Txt>
      ) : null}
      {props.record}
      {phase === 'no-driver' && !props.record ? <PickupButton title="Get help" onPress={on.help} /> : null}
      <PlanProblem error={props.failure ?? ''} standing={props.error} />
    </>
  );
}

const clock = southAfrican({ hour: '2-digit', minute: '2-digit', second: '2-digit', hourCycle: 'h23' });

function Pin({ job, arrival, confirmed, stale, busy, pin, openCharge, on }: Props) {
  const verified = Boolean(job.start_pin_verified_at);
  if (!arrival || !confirmed || !(pin.value || verified || pin.notice)) return null;
  return (
    <PickupPinCard
      pin={pin.value}
      expires={pin.value && clock.format(pin.expiresAt)}
      verified={verified}
      unpaid={Boolean(openCharge)}
      notice={verified ? '' : pin.notice}
      busy={busy}
      disabled={busy || stale}
      issued={pin.issued}
      onGenerate={on.generatePin}
      onRefresh={pin.uncertain ? on.checkPin : undefined}
      actionInFooter={!pin.value}
    />
  );
}

/** The rider has nothing left to do for the ride's start but to pay and to read out the PIN. */
const isSettled = ({ job, arrival, pin }: Props) =>
  !arrival || Boolean(job.start_pin_verified_at) || Boolean(pin.value);

function Footer(props: Props) {
  const { job, phase, assigned, stale, busy, confirmed, pin, on } = props;
  if (phase === 'no-driver' && !props.retryable)
    return <PickupButton primary title="Check existing request" disabled={busy} onPress={on.refresh} />;
  if (phase === 'no-driver') {
    const disabled = busy || stale || !on.rebook;
    return (
      <ButtonPair>
        <PickupButton title="Change request" disabled={disabled} onPress={() => on.rebook?.('change')} />
        <PickupButton
          primary
          title={busy ? 'Preparing…' : 'Retry request'}
          disabled={disabled}
          onPress={() => on.rebook?.('retry')}
        />
      </ButtonPair>
    );
  }
  if (!assigned) {
    const cancel = (
      <PickupButton title="Cancel request" disabled={busy || stale || !canCancel(job)} onPress={on.cancel} />
    );
    const next =
      phase === 'unverified' ? (
        <PickupButton primary title="Open Security Check" onPress={on.check} />
      ) : props.unpaid ? (
        <PickupButton primary title="Retry card payment" disabled={busy} onPress={on.details} />
      ) : null;
    return next ? (
      <ButtonPair>
        {cancel}
        {next}
      </ButtonPair>
    ) : (
      cancel
    );
  }
  const settled = isSettled(props);
  const next = settled ? (
    props.openCharge ? (
      <PickupButton primary title="View card payment" disabled={busy} onPress={on.payment} />
    ) : null
  ) : !confirmed ? null : pin.uncertain ? (
    <PickupButton primary title="Check pickup status" disabled={busy} onPress={on.checkPin} />
  ) : (
    <PickupButton
      primary
      title={
        busy && !props.reporting ? 'Getting your PIN…' : pin.issued ? 'Generate a new PIN' : 'Reveal trip PIN'
      }
      disabled={busy || stale}
      onPress={on.generatePin}
    />
  );
  const details = (
    <PickupButton primary={settled && !next} title="View details" disabled={busy} onPress={on.details} />
  );
  return next ? (
    <ButtonPair>
      {details}
      {next}
    </ButtonPair>
  ) : (
    details
  );
}
