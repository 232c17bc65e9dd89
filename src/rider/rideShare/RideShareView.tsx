import { use } from 'react';
import { View } from 'react-native';
import { useClockValue } from '../../core/useClock';
import { AssignedDriverCard } from '../../trip/AssignedDriverCard';
import { EmergencyButton } from '../../trip/EmergencyButton';
import { collectionInstructions } from '../../trip/payment';
import { rideTierLabel } from '../../trip/rideCatalogue';
import { passengers } from '../../trip/rideTexts';
import { safetyRide } from '../../trip/safetyRide';
import { badge, boarding, type SharedJourney, sharedPlace, statusWords } from '../../trip/sharedJourney';
import { Notice } from '../../ui/base/Notice';
import { money } from '../../ui/formats/money';
import { timeZA } from '../../ui/formats/times';
import { Button, Card, Copy, ErrorNotice, Heading } from '../../ui/kits/riderKit';
import { Pill } from '../../ui/Pill';
import { Page } from '../../ui/page/layout';
import { HelpContext } from '../../ui/page/PageBoundary';
import { TopBar } from '../../ui/page/TopBar';
import type { RideShareStored } from './rideSharePending';
import { endLine, isAtDoor, matchingLine, type RideShareRequest } from './rideShareRequest';
import type { useRideShare } from './useRideShare';

type Props = {
  ride: Omit<ReturnType<typeof useRideShare>, 'trip'>;
  record: RideShareStored;
  owner: string | undefined;
  onBack: () => void;
  onHelp: () => void;
};

export function RideShareView({ ride, record, owner, onBack, onHelp }: Props) {
  const { data, busy, over } = ride;
  const { request, settlement } = data ?? {};
  const { journey, group } = (!over && data) || {};
  const ended = journey?.journey_status === 'COMPLETED';
  const own = journey?.members.find((member) => member.rider_user_id === owner);
  const there = !ended && own?.member_status === 'DROPPED_OFF';
  // A rider whose shared ride was ended on the way may stand at the roadside, and the last one still sits in the car as
  // the driver completes it: they need the way to help.
  const met = journey ?? data?.group?.reserved_driver_user_id;
  // After a restart on a bad line, the app knows that a ride runs before this page does, and gives it a help button.
  const help = use(HelpContext);
  return (
    <Page
      header={
        <TopBar
          title="Ride Share"
          disabled={busy}
          onBack={onBack}
          right={
            met ? (
              <EmergencyButton onPress={() => safetyRide.set(request?.id ?? journey?.id ?? null)} />
            ) : (
              help
            )
          }
        />
      }
    >
      {journey ? null : <Copy muted>Shared matching · 30% matched-fare discount</Copy>}
      <ErrorNotice message={ride.error} />

      {record.requestId || over ? null : ride.sending ? (
        <Card>
          <Heading>Requesting your ride…</Heading>
          <Copy muted>Please wait while VURO checks this request.</Copy>
        </Card>
      ) : (
        <Card>
          <Heading>Recovering your request</Heading>
          <Copy muted>
            Your Ride Share request was saved before sending. VURO is checking its result before another
            booking can start.
          </Copy>
          <Button title="Retry recovery" disabled={busy || ride.recovering} onPress={ride.recover} />
        </Card>
      )}
      {over ? (
        <Card>
          <Heading>Choose what happens next</Heading>
          {data && !settlement ? <Copy>{endLine(data)}</Copy> : null}
          <Copy muted>No discounted solo ride is created automatically.</Copy>
          <Button title="Retry Ride Share" disabled={busy} onPress={ride.retry} />
          <Button title="Convert to Solo" secondary disabled={busy} final onPress={ride.convert} />
          <Button title="Done" secondary disabled={busy} final onPress={ride.done} />
        </Card>
      ) : null}
      {journey && !there && data?.driver ? (
        <Card>
          {isAtDoor(data, owner) ? (
            <Notice mood="good" text="Your driver has arrived. Check driver and plate before you get in." />
          ) : null}
          <AssignedDriverCard
            mode="receipt"
            name={data.driver.name}
            vehicle={data.driver.vehicle}
            tier={request?.vehicle_tier_code}
          />
        </Card>
      ) : null}
      {there ? (
        <Card>
          <Heading>You have arrived</Heading>
          <Copy>The ride goes on with the others. Your fare is locked after the last drop-off.</Copy>
          <Copy>{noCash}</Copy>
        </Card>
      ) : null}
      {settlement ? <Fare settlement={settlement} owner={owner} /> : null}
      {ended && !settlement ? (
        <Card>
          <Heading>Locking your final Ride Share fare</Heading>
          <Copy>
            Your shared journey is complete. VURO confirms the immutable fare snapshot by itself, and you can
            go on.
          </Copy>
          <Copy>{noCash}</Copy>
          <Copy muted>No additional payment or Driver payout is being posted by this screen.</Copy>
        </Card>
      ) : null}
      {there || ended ? <Button title="Done" secondary disabled={busy} final onPress={ride.done} /> : null}

      {group && !journey ? (
        <Card>
          <Heading>{ride.reserved ? 'Recovering your shared ride' : 'Finding your shared Driver'}</Heading>
          {ride.reserved ? (
            <Copy>
              Your Driver reservation exists. VURO is recovering the shared journey without creating a new
              Driver offer.
            </Copy>
          ) : (
            <Search group={group} />
          )}
          <Button
            title={ride.reserved ? 'Recover shared journey' : 'Retry Driver search'}
            secondary
            disabled={busy}
            onPress={ride.findDriver}
          />
        </Card>
      ) : null}
      {journey ? <Journey journey={journey} owner={owner} /> : null}
      {request && !there && !ended ? <Request request={request} record={record} /> : null}
      {(group || journey) && !there && !ended ? (
        <Card>
          <Copy>
            {own?.member_status === 'ON_BOARD'
              ? 'Your driver can’t go on? VURO can end this ride, and you pay nothing for it.'
              : 'You can’t wait so long, or can’t come? VURO can take you out of this shared ride, and you pay nothing for it.'}
          </Copy>
          <Button title="Write to VURO" secondary onPress={onHelp} />
        </Card>
      ) : null}

      {request?.status === 'WAITING' ? (
        <Card>
          <Heading>Need to change plans?</Heading>
          <Copy muted>
            Converting to Solo cancels this waiting Ride Share request and returns you to booking to review a
            fresh full solo price before requesting.
          </Copy>
          <Button title="Convert to Solo" secondary disabled={busy} final onPress={ride.convert} />
        </Card>
      ) : null}
      <Button title="Refresh Ride Share" secondary disabled={ride.refreshing} onPress={ride.refresh} />
    </Page>
  );
}

const noCash = collectionInstructions('RIDE_SHARE', 'rider');

const headings: Record<string, string> = {
  WAITING: 'Finding a compatible Rider',
  MATCHED: 'Shared match found',
  EXPIRED: 'No active shared match',
  CANCELLED: 'No active shared match',
};

function Request({ request, record }: { request: RideShareRequest['request']; record: RideShareStored }) {
  const { status, match_deadline_at: deadline, passenger_count: count } = request;
  const { pickup, destination } = record.plan;
  const matching = useClockValue((now) => matchingLine(deadline, now));
  return (
    <Card>
      <Heading>{headings[status] ?? status}</Heading>
      <Pill text={status} />
      <Copy>{`${rideTierLabel(request.vehicle_tier_code)} · ${passengers(count ?? 1)}`}</Copy>
      <Copy muted>
        {`${request.pickup_address || pickup.address} → ${request.dropoff_address || destination.address}`}
      </Copy>
      {status === 'WAITING' ? <Copy muted>{matching}</Copy> : null}
      <Copy muted>Your passenger count, tier and route are never changed automatically.</Copy>
    </Card>
  );
}

/** How the search for a driver goes, and when it ends. */
function Search({ group }: { group: NonNullable<RideShareRequest['group']> }) {
  const until = group.search_ends_at ? ` until ${timeZA(group.search_ends_at)}` : '';
  if (group.driver_asked === false)
    return <Copy>{`No driver is free just now. VURO looks for one${until}.`}</Copy>;
  return (
    <>
      {until ? <Copy>{`VURO looks for a driver${until}.`}</Copy> : null}
      <Copy muted>
        Compatible Riders are grouped. VURO is now offering the shared route to an eligible Driver with enough
        approved seats.
      </Copy>
    </>
  );
}

function Journey({ journey, owner }: { journey: SharedJourney; owner: string | undefined }) {
  const { journey_status: status, next_stop: next } = journey;
  const own = journey.members.find((member) => member.rider_user_id === owner);
  return (
    <Card>
      <Heading>
        {status === 'COMPLETED'
          ? 'Shared ride completed'
          : status === 'READY'
            ? 'Driver reserved'
            : 'Shared ride in progress'}
      </Heading>
      <Pill text={badge(status)} />
      <Copy>
        {`${journey.current_onboard_passengers ?? 0} onboard · ${journey.available_seats ?? 0} of ${journey.vehicle_passenger_capacity ?? 0} seats available`}
      </Copy>
      {own?.member_status ? <Copy muted>{`Your status: ${statusWords(own.member_status)}`}</Copy> : null}
      {next ? <Copy>{`Next: ${sharedPlace(next)}`}</Copy> : null}
      {journey.stops.map((stop) => {
        return (
          <View key={stop.id}>
            <Copy>{`${stop.stop_sequence}. ${sharedPlace(stop)}`}</Copy>
            <Copy muted>{`${statusWords(stop.stop_status)} · ${boarding(stop)}`}</Copy>
          </View>
        );
      })}
    </Card>
  );
}

type FareProps = { settlement: NonNullable<RideShareRequest['settlement']>; owner: string | undefined };
function Fare({ settlement, owner }: FareProps) {
  const own = settlement.members.find((member) => member.rider_user_id === owner);
  return (
    <Card>
      <Heading>Locked Ride Share fare</Heading>
      {own ? (
        <>
          <Heading>{money(own.rider_total_cents)}</Heading>
          <Copy muted>
            {`Original solo estimate ${money(own.original_standard_total_cents)} · 30% discount ${money(own.discount_cents)}`}
          </Copy>
        </>
      ) : (
        <Copy muted>Your settlement line is being checked.</Copy>
      )}
      <Copy>{noCash}</Copy>
      <Copy muted>
        This is an immutable fare snapshot. Payment collection and Driver payout posting are handled
        separately.
      </Copy>
    </Card>
  );
}
