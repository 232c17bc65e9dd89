import type { ReactNode } from 'react';
import { View } from 'react-native';
import { rideTierLabel } from '../../trip/rideCatalogue';
import { passengers } from '../../trip/rideTexts';
import {
  badge,
  isPickup,
  type SharedJourney,
  type SharedStop,
  sharedPlace,
  signed,
  statusWords,
} from '../../trip/sharedJourney';
import { Txt } from '../../ui/base/Txt';
import { money } from '../../ui/formats/money';
import { Button, Card, Copy, ErrorNotice, Heading, styles } from '../../ui/kits/riderKit';
import { Pill } from '../../ui/Pill';
import { Page } from '../../ui/page/layout';
import type { useSharedJourney } from './useSharedJourney';

type Props = { ride: ReturnType<typeof useSharedJourney>; header?: ReactNode; onDone: () => void };

export function SharedJourneyView({ ride, header, onDone }: Props) {
  const { journey, busy, over, old } = ride;
  const { next_stop: next } = journey;
  return (
    <Page header={header}>
      <View style={[styles.row, { justifyContent: 'space-between' }]}>
        <View style={{ flexShrink: 1 }}>
          <Txt as="title" header>
            Shared ride
          </Txt>
          <Copy muted>Dynamic Ride Share route</Copy>
        </View>
        <Pill text={old ? 'ENDED' : badge(journey.journey_status)} />
      </View>
      <ErrorNotice message={ride.error} />
      {old ? null : (
        <Card>
          <Txt as="title">{`${journey.current_onboard_passengers ?? 0} onboard`}</Txt>
          <Copy>
            {`${journey.available_seats ?? 0} of ${journey.vehicle_passenger_capacity ?? 0} seats available · peak planned ${journey.peak_projected_onboard_passengers ?? 0}`}
          </Copy>
          <Copy muted>
            {`Route revision ${journey.route_revision ?? 1} · ${journey.total_member_count ?? journey.members.length} Riders`}
          </Copy>
        </Card>
      )}
      {next && !over ? (
        <Card>
          <Heading>Next stop</Heading>
          <Txt as="title">
            {`${next.stop_sequence}. ${isPickup(next) ? 'Pickup Rider' : 'Drop off Rider'}`}
          </Txt>
          <Copy>{next.address || 'Shared stop'}</Copy>
          <Copy muted>{`${people(next)} · ${status(next)}`}</Copy>
          <Button title={stepTitle(next)} disabled={busy} final onPress={ride.step} />
        </Card>
      ) : null}
      {over ? (
        <Ended ride={ride} onDone={onDone} />
      ) : (
        <Copy muted>You can’t go on? Write to VURO under Help: they can end this ride for everybody.</Copy>
      )}
      {old ? null : <Journey journey={journey} />}
      {ride.follows && !old ? (
        <Button title="Refresh shared ride" secondary disabled={ride.refreshing} onPress={ride.refresh} />
      ) : null}
    </Page>
  );
}

const Journey = ({ journey }: { journey: SharedJourney }) => (
  <>
    <Card>
      <Heading>Shared route</Heading>
      {journey.stops.map((stop) => (
        <View key={stop.id}>
          <Copy>{`${stop.stop_sequence}. ${sharedPlace(stop)}`}</Copy>
          <Copy muted>{`${status(stop)} · ${people(stop)}`}</Copy>
        </View>
      ))}
    </Card>
    <Card>
      <Heading>Riders</Heading>
      {journey.members.map((member, index) => (
        <View key={member.id ?? index}>
          <Copy>{`${rideTierLabel(member.requested_tier)} · ${passengers(member.passenger_count)}`}</Copy>
          <Copy muted>
            {`${statusWords(member.member_status)} · locked fare ${money(member.rider_total_cents)}`}
          </Copy>
        </View>
      ))}
    </Card>
  </>
);

function Ended({ ride, onDone }: Pick<Props, 'ride' | 'onDone'>) {
  const { journey, settlement, busy } = ride;
  const leave = <Button title="Back to duty" disabled={busy || !ride.mayLeave} final onPress={onDone} />;
  const lock = <Button title="Retry fare lock" secondary disabled={busy} onPress={ride.lock} />;
  if (ride.broken)
    return (
      <Card>
        <Heading>Shared ride ended</Heading>
        <Copy>This ride is over. Nobody waits for you any more, and there is nothing to collect.</Copy>
        {settlement === undefined ? lock : null}
        {leave}
      </Card>
    );
  return (
    <Card>
      <Heading>Shared journey completed</Heading>
      <Copy>
        {`All Riders are dropped off and all ${journey.vehicle_passenger_capacity ?? 0} seats are available.`}
      </Copy>
      {settlement ? (
        <>
          <Txt as="title">{money(settlement.locked_rider_total_cents)}</Txt>
          <Copy muted>
            {`${settlement.member_count ?? 0} locked Rider fare lines · no Driver wallet or bank payout posted here.`}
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

type Stop = Pick<SharedStop, 'stop_type' | 'stop_status' | 'passenger_delta'>;
const people = ({ passenger_delta }: Stop) => `${signed(passenger_delta)} passengers`;
const status = ({ stop_status }: Stop) => (stop_status ?? '').toLowerCase();

function stepTitle(stop: Stop): string {
  if (stop.stop_status === 'PENDING') return 'I’ve arrived';
  return isPickup(stop) ? 'Complete pickup' : 'Complete drop-off';
}
