import type { ReactNode } from 'react';
import { View } from 'react-native';
import { collectionInstructions } from '../../trip/payment';
import { rideTierLabel } from '../../trip/rideCatalogue';
import { passengers } from '../../trip/rideTexts';
import {
  badge,
  boarding,
  isPickup,
  type SharedJourney,
  type SharedStop,
  sharedPlace,
  statusWords,
} from '../../trip/sharedJourney';
import { Notice } from '../../ui/base/Notice';
import { Txt } from '../../ui/base/Txt';
import { money } from '../../ui/formats/money';
import { TripButton } from '../../ui/kits/driverTripKit';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { Pill } from '../../ui/Pill';
import { Foot } from '../../ui/page/Foot';
import { InSight } from '../../ui/page/InSight';
import { Page } from '../../ui/page/layout';
import type { useSharedJourney } from './useSharedJourney';

type Props = {
  ride: ReturnType<typeof useSharedJourney>;
  header?: ReactNode;
  onHelp: () => void;
  onDone: () => void;
};

export function SharedJourneyView({ ride, header, onHelp, onDone }: Props) {
  const { journey, over, old } = ride;
  const { next_stop: next } = journey;
  return (
    <Page header={header}>
      {ride.error ? (
        <InSight key={ride.error}>
          <ErrorNotice message={ride.error} />
        </InSight>
      ) : null}
      {over ? <Ended ride={ride} onDone={onDone} /> : null}
      {next && !over ? <NextStop ride={ride} next={next} /> : null}
      {over ? null : (
        <Card>
          <Copy>{helpLine(journey)}</Copy>
          <TripButton title="Write to VURO" icon="message" onPress={onHelp} />
        </Card>
      )}
      {old ? null : <Journey journey={journey} locked={!over || Boolean(ride.settlement)} />}
      {ride.follows && !old ? (
        <Button title="Refresh shared ride" secondary disabled={ride.refreshing} onPress={ride.refresh} />
      ) : null}
    </Page>
  );
}

/** What VURO can do for a driver for whom the ride doesn't go on. */
function helpLine({ next_stop: next, members }: SharedJourney): string {
  const several = members.filter(({ member_status }) => member_status !== 'DROPPED_OFF').length > 1;
  return next && isPickup(next) && next.stop_status !== 'PENDING'
    ? `Nobody comes? Don’t complete the pickup. VURO can ${several ? 'take this rider out, and you go on with the others' : 'end this ride'}.`
    : `You can’t go on? VURO can ${several ? 'take one rider out of this ride, or end it for everybody' : 'end this ride'}.`;
}

type NextProps = Pick<Props, 'ride'> & { next: NonNullable<SharedJourney['next_stop']> };
/** Where to drive now. At the stop itself, the way there gives its place to what is done there. */
function NextStop({ ride, next }: NextProps) {
  const there = next.stop_status !== 'PENDING';
  const pickup = isPickup(next);
  return (
    <>
      <Card>
        <Copy muted>Next stop</Copy>
        <Txt as="title" header>
          {next.address || 'Shared stop'}
        </Txt>
        <Copy>
          {`${next.stop_sequence}. ${pickup ? 'Pickup Rider' : 'Drop off Rider'} · ${boarding(next)}`}
        </Copy>
        <Notice icon="info" text={noCash} />
      </Card>
      <Foot>
        {ride.navigate ? (
          <TripButton
            primary={!there}
            title="Open Maps"
            label="Open directions in Maps"
            icon="navigation"
            onPress={ride.navigate}
          />
        ) : null}
        <TripButton
          primary={there || !ride.navigate}
          title={there ? (pickup ? 'Complete pickup' : 'Complete drop-off') : 'I’ve arrived'}
          disabled={ride.busy}
          final
          onPress={ride.step}
        />
      </Foot>
    </>
  );
}

const noCash = collectionInstructions('RIDE_SHARE', 'driver');

type JourneyProps = {
  journey: SharedJourney;
  /** False while the page says that the fares still have to be locked. */
  locked: boolean;
};
const Journey = ({ journey, locked }: JourneyProps) => (
  <>
    <Card>
      <Heading>Shared route</Heading>
      {journey.stops.map((stop) => (
        <View key={stop.id}>
          <Copy>{`${stop.stop_sequence}. ${sharedPlace(stop)}`}</Copy>
          <Copy muted>{`${status(stop)} · ${boarding(stop)}`}</Copy>
        </View>
      ))}
    </Card>
    <Card>
      <Heading>Riders</Heading>
      {journey.members.map((member, index) => (
        <View key={member.id ?? index}>
          <Copy>{`${rideTierLabel(member.requested_tier)} · ${passengers(member.passenger_count)}`}</Copy>
          <Copy muted>
            {locked
              ? `${statusWords(member.member_status)} · locked fare ${money(member.rider_total_cents)}`
              : statusWords(member.member_status)}
          </Copy>
        </View>
      ))}
    </Card>
    <Card>
      <Heading>Shared ride</Heading>
      <Pill text={badge(journey.journey_status)} />
      <Copy muted>Dynamic Ride Share route</Copy>
      <Copy>{`${journey.current_onboard_passengers ?? 0} onboard`}</Copy>
      <Copy muted>
        {`${journey.available_seats ?? 0} of ${journey.vehicle_passenger_capacity ?? 0} seats available · peak planned ${journey.peak_projected_onboard_passengers ?? 0}`}
      </Copy>
      <Copy muted>{`Route revision ${journey.route_revision ?? 1} · ${riders(journey)}`}</Copy>
    </Card>
  </>
);

function riders({ total_member_count, members }: SharedJourney): string {
  const count = total_member_count ?? members.length;
  return count === 1 ? '1 Rider' : `${count} Riders`;
}

function Ended({ ride, onDone }: Pick<Props, 'ride' | 'onDone'>) {
  const { journey, settlement, busy } = ride;
  const { mayLeave } = ride;
  const back = (
    <Button title="Back to duty" secondary={!mayLeave} disabled={busy || !mayLeave} final onPress={onDone} />
  );
  const retry = <Button title="Retry fare lock" secondary={mayLeave} disabled={busy} onPress={ride.lock} />;
  const leave = mayLeave ? <Foot>{back}</Foot> : back;
  const lock = mayLeave ? retry : <Foot>{retry}</Foot>;
  if (ride.broken)
    return (
      <Card>
        <Txt as="title" header>
          Shared ride ended
        </Txt>
        <Copy>This ride is over. Nobody waits for you any more, and there is nothing to collect.</Copy>
        {settlement === undefined ? lock : null}
        {leave}
      </Card>
    );
  return (
    <Card>
      <Txt as="title" header>
        Shared journey completed
      </Txt>
      <Notice icon="info" text={noCash} />
      <Copy>
        {`All Riders are dropped off and all ${journey.vehicle_passenger_capacity ?? 0} seats are available.`}
      </Copy>
      {settlement ? (
        <>
          <Copy muted>
            {`Their fares are recorded: ${money(settlement.locked_rider_total_cents)} in all. Payment of shared rides is handled separately.`}
          </Copy>
          <Copy muted>
            {settlement.member_count === 1
              ? '1 locked Rider fare line · no Driver wallet or bank payout posted here.'
              : `${settlement.member_count ?? 0} locked Rider fare lines · no Driver wallet or bank payout posted here.`}
          </Copy>
        </>
      ) : (
        <>
          <Copy muted>The immutable Rider fare snapshot still needs to be locked.</Copy>
          {lock}
        </>
      )}
      {leave}
    </Card>
  );
}

const status = ({ stop_status }: Pick<SharedStop, 'stop_status'>) => (stop_status ?? '').toLowerCase();
