/*
 * Draws one ride: its map, a line about the car's position, the details, and the buttons that lead
 * to sharing or stopping. The car passes one test of freshness, and the result feeds both the map
 * and the line under it, so the two can't disagree. Trip and monitor may both be missing for a
 * moment, and then the frame does the talking. The buttons change nothing themselves: they open
 * the review page, where the rider confirms.
 */
import { View } from 'react-native';
import { useClockValue } from '../../../core/useClock';
import type { MapMarker } from '../../../maps/mapPoint';
import { RideMap } from '../../../maps/RideMap';
import { steadyNow } from '../../../platform/steadyClock';
import { rideTierLabel } from '../../../trip/rideCatalogue';
import { Box } from '../../../ui/base/Box';
import { Notice } from '../../../ui/base/Notice';
import { Txt } from '../../../ui/base/Txt';
import { tones } from '../../../ui/base/tokens';
import { FundingButton } from '../../../ui/kits/FundingButton';
import { Pill } from '../../../ui/Pill';
import { timeOf } from '../timeOf';
import { MonitorFrame, type MonitorHub } from './MonitorFrame';
import { freshPosition, type MonitoredTrip } from './monitor';
import { statusOf, TripRoute, travellerOf } from './monitorKit';

/** One ride, with the car on the map for as long as its position is fresh. */
export function MonitoredRide({ hub }: { hub: MonitorHub }) {
  const { monitor, trip } = hub;
  // Judged by the clock and not only when an answer comes, so an old position also goes when no
  // news arrives. It uses steadyNow, the clock by which createCurrentRides measures the lease.
  const isFresh = useClockValue(() => Boolean(monitor && trip && freshPosition(trip, monitor, steadyNow())));
  // Null when the position is old as well as when there is none. The line under the map then tells
  // a ride still searching for a car from one whose position is missing.
  const car = (isFresh && trip?.location) || null;
  // The footer is null when there is nothing to share or stop. With sharing paused, the map is
  // hidden and the position line left out, even though the trip is known.
  return (
    <MonitorFrame
      hub={hub}
      footer={trip && (trip.can_stop || mayShare(trip)) ? <NextStep hub={hub} trip={trip} /> : null}
    >
      {/* Through a moment without news the map is only hidden: loading it again would take far longer. */}
      <View style={{ display: trip && monitor?.sharingEnabled ? 'flex' : 'none' }}>
        <RideMap markers={trip ? markersOf(trip, car) : []} height={240} homeStyle />
      </View>
      {trip && monitor?.sharingEnabled ? (
        <Txt as="small" muted live>
          {car
            ? `Assigned vehicle location · updated ${timeOf(car.recorded_at)}`
            : trip.status === 'SEARCHING'
              ? 'Vehicle location appears after assignment when a fresh update is available.'
              : 'Vehicle location is temporarily unavailable. Old positions are hidden.'}
        </Txt>
      ) : null}
      {trip ? <Details trip={trip} isOwners={trip.is_yours && monitor?.role === 'OWNER'} /> : null}
    </MonitorFrame>
  );
}

/** This page decides when an old position goes from the map. The map itself would judge that by the phone's clock. */
function markersOf({ pickup, destination }: MonitoredTrip, car: MonitoredTrip['location']): MapMarker[] {
  // Copies the two coordinates and nothing else, so that recorded_at doesn't reach the map along
  // with the car.
  const at = ({ lat, lng }: { lat: number; lng: number }) => ({ lat, lng });
  return [
    { ...at(pickup), label: 'Pickup', kind: 'pickup' },
    { ...at(destination), label: 'Destination', kind: 'destination' },
    ...(car
      ? [
          {
            ...at(car),
            heading_degrees: car.heading_degrees,
            label: 'Assigned vehicle',
            kind: 'driver' as const,
          },
        ]
      : []),
  ];
}

/**
 * A ride with an ACTIVE permission is not offered again, even if can_share is true. One that is
 * paused, expired or not shared is offered as long as can_share allows it.
 */
const mayShare = ({ can_share, permission }: MonitoredTrip) => can_share && permission !== 'ACTIVE';

function NextStep({ hub, trip }: { hub: MonitorHub; trip: MonitoredTrip }) {
  // Sharing needs more than stopping: any hold on the membership blocks a new permission, while a
  // stop only waits until the hub is free. Both buttons can show at once, as for a paused
  // permission with can_share and can_stop set.
  return (
    <>
      {mayShare(trip) ? (
        <FundingButton
          title={trip.permission === 'EXPIRED' ? 'Review sharing again' : 'Review sharing this ride'}
          disabled={!hub.free || hub.membershipBlocked !== false}
          onPress={() => hub.onReview('grant', trip)}
        />
      ) : null}
      {trip.can_stop ? (
        <FundingButton
          danger
          title="Stop sharing"
          disabled={!hub.free}
          onPress={() => hub.onReview('revoke', trip)}
        />
      ) : null}
    </>
  );
}

/**
 * isOwners is true only for the owner's own ride, not for a member's ride that the owner follows.
 * The texts about permission would make no sense there, as the owner has nobody to share it with.
 */
function Details({ trip, isOwners }: { trip: MonitoredTrip; isOwners: boolean }) {
  // An end time is given only where a permission exists or existed, so NOT_SHARED hides it even if
  // expires_at is filled.
  const { permission, expires_at } = trip;
  return (
    <>
      <Box border={tones.menu.line}>
        <Txt as="heading" header>
          {travellerOf(trip)}
        </Txt>
        <Pill text={statusOf(trip)} />
        <TripRoute trip={trip} />
        <Txt as="small" muted>
          {`${rideTierLabel(trip.category)} · Trip reference: ${trip.job_id}`}
        </Txt>
      </Box>
      <Notice icon="info" text={isOwners ? ownRide : explanations[permission]} />
      {expires_at && permission !== 'NOT_SHARED' ? (
        <Txt as="small" muted>
          {`Permission expires by ${timeOf(expires_at)}, or sooner when the trip ends or access changes.`}
        </Txt>
      ) : null}
    </>
  );
}

const ownRide = 'This is your own Family ride. No member receives your trip through this screen.';
const explanations: Readonly<Record<MonitoredTrip['permission'], string>> = {
  ACTIVE:
    'The Family owner can see this ride’s route, status and fresh assigned-vehicle location. This is not continuous phone tracking.',
  PAUSED: 'The sharing service is paused. You can stop the saved permission below.',
  EXPIRED:
    'The previous sharing permission expired. No other traveller can open this ride here unless you share it again.',
  NOT_SHARED:
    'This ride is not shared with the Family owner. Its history-sharing agreement does not enable live monitoring.',
};
